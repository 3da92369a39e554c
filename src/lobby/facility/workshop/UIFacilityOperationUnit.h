#pragma once
// UIFacilityOperationUnit: the table of an operations room: what heroes can do there together, or who is out
// and for how long.

#include "core/widgets/FSlot.h"
#include "core/widgets/UIGaugeUnit.h"
#include "engine/ui/button.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "state/records/places.h"

class UIFacilityOperationUnit : public FUnit {
  CLASS(UIFacilityOperationUnit, FUnit)

  Ref<Label> kOperationLabel;              // what is done
  Ref<Label> kOperationInfoLabel;          // about it, or how many are out
  Ref<UIItemListSlot> kOperationItemSlot;  // what they bring
  Ref<Button> kOperationStartBtn, kOperationConfirmBtn, kOperationStopBtn;
  Ref<SceneObject> kOperationLock;
  Ref<Label> kOperationLockLevelLabel;
  Ref<SceneObject> kOperationGaugeObj;  // the time that it takes, or that is left
  Ref<UIGaugeUnit> kOperationGaugeUnit;
  Ref<Label> kOperationGaugeTitleLabel, kOperationGaugeDescLabel;
  FIELDS(kOperationLabel, kOperationInfoLabel, kOperationItemSlot, kOperationStartBtn, kOperationConfirmBtn,
         kOperationStopBtn, kOperationLock, kOperationLockLevelLabel, kOperationGaugeObj, kOperationGaugeUnit,
         kOperationGaugeTitleLabel, kOperationGaugeDescLabel)

  void UpdateSlot(const Shared<FacilityData>& facility);

  void OnClick_StartBtn();  // asks who goes
  OPERATIONS(OnClick_StartBtn)

  void onPhysicsStep() override { ShowTime(); }

 private:
  void ShowWork();
  void ShowTime();

  Shared<FacilityData> facilitydata_;
};
