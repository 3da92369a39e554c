/*
 * Draws one mission in one of four states that exclude each other: not begun, running, waiting to
 * be taken, or taken. The state switches the row's parts on and off first, and texts and gauge
 * follow.
 */
#include "lobby/missions/passes/UIPassMissionListSlot.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "rules/passes.h"
#include "rules/time_texts.h"
#include "state/times.h"

REGISTER_CLASS(UIPassMissionListSlot)

void UIPassMissionListSlot::UpdateSlot(const PassMissionData& data) {
  missionId_ = data.PassMissionID;
  const auto* row = data.PassMissionTableData;
  const bool hasBegun = GameSupport::HasPassMissionBegun(data);
  // PassMissionValue counts down what is left, so 0 or less means done.
  const bool isTaken = data.PassMissionState != 0, isDone = data.PassMissionValue <= 0;
  const bool isRunning = hasBegun && !isTaken && !isDone, isWaiting = hasBegun && !isTaken && isDone;

  setActive(kDisbgSpr, !hasBegun);
  Utility::SetActive(kLockObj, !hasBegun);
  setActive(kDescLabel, hasBegun);
  Utility::SetActive(kPointObj, hasBegun);
  Utility::SetActive(kCompleteObj, hasBegun && isTaken);
  setActive(kDefaultbgSpr, isRunning);
  setActive(kGaugeUnit, isRunning);
  setActive(kGetbgSpr, isWaiting);
  setActive(kGetBtn, isWaiting);
  // Without a table row the parts are still switched, but the texts stay as they were.
  if (!row) return;
  if (!hasBegun)
    return FLocalizeString::SetLabel(
        kLockLabel, GameSupport::GetStartTime(GameSupport::GetTimeWithString(row->ActiveTime)));
  FLocalizeString::SetLabel(kDescLabel, row->Desc, row->MissionValue);
  FLocalizeString::SetLabel(kPointLabel, toText(row->RewardPoint));
  if (isRunning) ShowProgress(data.PassMissionValue, row->MissionValue);
}

void UIPassMissionListSlot::ShowProgress(int32_t left, int32_t total) {
  if (!kGaugeUnit) return;
  // With 3 left of 10 this gives 7 and a gauge of 0.7. More left than the total is held at 0, and
  // a total of 0 shows an empty gauge instead of dividing.
  const int32_t done = std::max(total - left, 0);
  kGaugeUnit->InitGaugeUnit(total > 0 ? static_cast<float>(done) / static_cast<float>(total) : 0, 0);
  kGaugeUnit->SetText(FLocalizeString::Instance()->GetText(eTEXTID::DONE_OF_TEXT, done, total));
}
