#pragma once
// UIFacilityItemUnit: a work place of a facility's room: what is made or trained there, who helps, and how
// long it still takes. It opens with the level of the room.
//
// Operations are work of another kind, for heroes instead of things: UIFacilityOperationUnit shows them in
// its place.

#include "core/widgets/FSlot.h"
#include "core/widgets/UIGaugeUnit.h"
#include "engine/ui/button.h"
#include "lobby/facility/FacilityJob.h"
#include "lobby/facility/workshop/UIFacilityOperationUnit.h"
#include "lobby/inventory/UIItemListSlot.h"

class UIFacilityItemUnit : public FUnit {
  CLASS(UIFacilityItemUnit, FUnit)

  Ref<SceneObject> kInfo, kLock;
  Ref<Label> kLockLevelLabel;
  Ref<Label> kTitleLabel, kDescLabel;  // how the time is meant, and the time
  Ref<UIGaugeUnit> kTimeGaugeUnit;
  Ref<UIItemListSlot> kItemListSlot;  // what is worked on
  Ref<Picture> kIconTex;              // who helps
  Ref<Sprite> kIconBgSpr;
  Ref<Button> kConfirmBtn, kChangeBtn, kSpeedBtn, kStopBtn;
  Ref<Button> kWorkBtn, kHelperBtn;  // what and who it is; neither changes while work goes on
  Ref<UIFacilityOperationUnit> kOperationInfo;
  FIELDS(kInfo, kLock, kLockLevelLabel, kTitleLabel, kDescLabel, kTimeGaugeUnit, kItemListSlot, kIconTex,
         kIconBgSpr, kConfirmBtn, kChangeBtn, kSpeedBtn, kStopBtn, kWorkBtn, kHelperBtn, kOperationInfo)

  void UpdateSlot(int32_t tableid);

  void OnClick_ConfirmBtn();  // collects, stops or begins again, as the work stands
  void OnClick_ItemChanegeBtn();
  void OnClick_SuppoterChanegeBtn() { Job().ChooseHelper(); }
  void OnClick_SpeedBtn() { Job().SpeedUp(); }
  OPERATIONS(OnClick_ConfirmBtn, OnClick_ItemChanegeBtn, OnClick_SuppoterChanegeBtn, OnClick_SpeedBtn)

  void onPhysicsStep() override;

 private:
  FacilityJob Job() const { return FacilityJob(facilitydata_); }
  void ShowHelper();
  void ShowWork();
  void ShowTime();

  Shared<FacilityData> facilitydata_;
};
