/*
 * Shows the kept best time of a stage, or the sign that there is none, and returns the score so
 * the caller can use it too.
 */
#include "lobby/stages/TimeAttackRecord.h"

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "rules/time_texts.h"
#include "state/GameInfo.h"
#include "state/times.h"

REGISTER_CLASS(TimeAttackRecord)

int32_t TimeAttackRecord::Show(int32_t stageId) {
  constexpr int32_t kBestOfDays = 1044, kSetOn = 1058;
  const auto record = account().GetTimeAttackClearData(stageId);
  // HighestScoreRemainTime is the moment the record runs out, not a duration. A missing record and
  // an expired one are treated alike.
  const bool isKept = record && record->HighestScoreRemainTime >= GameSupport::GetCurrentServerTime();
  Utility::SetActive(kRecordObj, isKept);
  Utility::SetActive(kNoRecordObj, !isKept);
  if (!isKept) return 0;
  const int32_t days = CurrentGameConfig().TimeAttackModeRecordDay;
  if (kCharListSlot) kCharListSlot->UpdateSlot(*record);
  FLocalizeString::SetLabel(kDayLabel, kBestOfDays, days);
  FLocalizeString::SetLabel(kScoreLabel, GameSupport::GetTimeHighestScore(record->HighestScore));
  // The day it was set is found by going back from its end: with 7 days kept and an end on the
  // 20th, the label says the 13th.
  FLocalizeString::SetLabel(
      kDateLabel, kSetOn, GameSupport::GetDateTimeFullString(record->HighestScoreRemainTime.addDays(-days)));
  return record->HighestScore;
}
