#pragma once
// UIMainNoticeFacilityListSlot: a job that runs, on the home panel's notice board: a facility's, or cards
// that were sent on a mission. It counts down by itself; a tap leads there.

#include "core/widgets/FSlot.h"
#include "core/widgets/UIGaugeUnit.h"
#include "state/records/places.h"

class UIMainNoticeFacilityListSlot : public FSlot {
  CLASS(UIMainNoticeFacilityListSlot, FSlot)

  Ref<Sprite> kBGSpr, kSelSpr;  // hidden here
  Ref<Sprite> kFacilityIconSpr;
  Ref<Label> kNameLabel;   // the facility, or the errand
  Ref<Label> kTitleLabel;  // the time left
  Ref<UIGaugeUnit> kGaugeUnit;
  FIELDS(kBGSpr, kSelSpr, kFacilityIconSpr, kNameLabel, kTitleLabel, kGaugeUnit)

  void UpdateSlot(int32_t index, const NoticeFacilityData& data);
  void UpdateSlot(int32_t index, const NoticeDispatchData& data);
  void OnClick_Slot();
  OPERATIONS(OnClick_Slot)

  void onFrame() override { ShowProgress(); }

 private:
  void Begin(int32_t index);
  void ShowProgress();
  void ShowProgress(DateTime end, float minutes, const std::string& timeFormat);

  int32_t index_ = 0;
  Shared<FacilityData> facility_;  // one of the two
  Shared<Dispatch> dispatch_;
};
