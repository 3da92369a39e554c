#pragma once
// TimeAttackRecord: the player's own best time in a stage, which is kept for some days.

#include "core/widgets/FSlot.h"
#include "engine/ui/label.h"
#include "lobby/characters/pickers/UIUserCharListSlot.h"

class TimeAttackRecord : public FUnit {
  CLASS(TimeAttackRecord, FUnit)

  Ref<SceneObject> kRecordObj, kNoRecordObj;  // one of them is shown
  Ref<UIUserCharListSlot> kCharListSlot;
  Ref<Label> kDayLabel, kScoreLabel, kDateLabel;
  FIELDS(kRecordObj, kNoRecordObj, kCharListSlot, kDayLabel, kScoreLabel, kDateLabel)

  int32_t Show(int32_t stageId);  // gives its milliseconds, 0 without one
};
