#pragma once
// UIAchievementListSlot: an achievement: how far it is, what it brings, and the button that takes it.

#include "core/widgets/FSlot.h"
#include "core/widgets/UIGaugeUnit.h"
#include "engine/ui/button.h"
#include "state/records/missions.h"

class UIAchievementListSlot : public FSlot {
  CLASS(UIAchievementListSlot, FSlot)

  Ref<Label> kAcievementTitleLabel, kAcievementDescLabel;
  Ref<UIGaugeUnit> kGaugeUnit;
  Ref<Sprite> kGaugeEFFSpr;  // a glow when it is full; without one the gauge makes way
  Ref<Sprite> kRewardGoodsSpr;
  Ref<Label> kRewardCountLabel;
  Ref<Label> kAcievementLabel;  // its points
  Ref<Button> kGetBtn;
  Ref<Sprite> kCompleteSpr;  // there is no further step
  FIELDS(kAcievementTitleLabel, kAcievementDescLabel, kGaugeUnit, kGaugeEFFSpr, kRewardGoodsSpr,
         kRewardCountLabel, kAcievementLabel, kGetBtn, kCompleteSpr)

  void UpdateSlot(const Shared<AchieveData>& achievedata);  // one that has a row in its table

  void OnClick_GetBtn();
  OPERATIONS(OnClick_GetBtn)

 private:
  void ShowProgress();

  Shared<AchieveData> achievedata_;
};
