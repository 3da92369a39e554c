#pragma once
// UIPassMissionListSlot: a mission that brings points for the pass: when it begins, how far it is, or its
// points to take.

#include "core/widgets/FSlot.h"
#include "core/widgets/UIGaugeUnit.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "state/records/missions.h"

class UIPassMissionListSlot : public FSlot {
  CLASS(UIPassMissionListSlot, FSlot)

  Ref<UIGaugeUnit> kGaugeUnit;
  Ref<Sprite> kDefaultbgSpr;  // in progress
  Ref<Sprite> kGetbgSpr;      // done
  Ref<Sprite> kDisbgSpr;      // not begun
  Ref<Label> kDescLabel;
  Ref<SceneObject> kPointObj;
  Ref<Sprite> kPointicoSpr;
  Ref<Label> kPointLabel;
  Ref<Button> kGetBtn;
  Ref<SceneObject> kCompleteObj;  // its points were taken
  Ref<SceneObject> kLockObj;
  Ref<Sprite> kLockIcoSpr;
  Ref<Label> kLockLabel;  // when it begins
  FIELDS(kGaugeUnit, kDefaultbgSpr, kGetbgSpr, kDisbgSpr, kDescLabel, kPointObj, kPointicoSpr, kPointLabel,
         kGetBtn, kCompleteObj, kLockObj, kLockIcoSpr, kLockLabel)

  Callback<void(int32_t mission)> OnTake;
  void UpdateSlot(const PassMissionData& data);

  void OnClick_GetBtn() { OnTake(missionId_); }
  OPERATIONS(OnClick_GetBtn)

 private:
  void ShowProgress(int32_t left, int32_t total);

  int32_t missionId_ = 0;
};
