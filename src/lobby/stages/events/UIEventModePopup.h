#pragma once
// UIEventModePopup: the events that run now, those that last longest first. A touch leads into one.

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "state/records/store.h"

class UIEventModeList_SlotSlot : public FSlot {
  CLASS(UIEventModeList_SlotSlot, FSlot)

  Ref<Label> kstateLabel;
  Ref<Label> kday;  // until when
  Ref<Label> kNameLabel;
  Ref<Picture> kBannerTex, kLogoTex;
  Ref<Sprite> kEventOffSpr;  // its stages have closed
  FIELDS(kstateLabel, kday, kNameLabel, kBannerTex, kLogoTex, kEventOffSpr)

  void UpdateSlot(const Shared<EventSetData>& eventsetdata);

  void OnClick_Slot();
  void GoToEventPanel();
  OPERATIONS(OnClick_Slot)

 private:
  void LeaveFacility();
  Shared<EventSetData> eventsetdata_;
};

class UIEventModePopup : public FComponent {
  CLASS(UIEventModePopup, FComponent)

  Ref<FList> EventModeSetListInstance;
  Ref<SceneObject> kNoneObj;  // in place of the events
  FIELDS((EventModeSetListInstance, "_EventModeSetListInstance"), kNoneObj)

  void InitComponent() override;
  void onCreated() override;
  void onShown() override;

 private:
  void UpdateEventSetListSlot(int32_t index, SceneObject* slotObject);
  int32_t GetEventSetElementCount() { return static_cast<int32_t>(eventSetDatas_.size()); }

  SharedList<EventSetData> eventSetDatas_;
};
