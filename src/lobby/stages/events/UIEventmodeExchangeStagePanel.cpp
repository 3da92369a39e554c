/*
 * Shows the stages of an exchange event at one difficulty, with a cell for each chapter.
 * InitComponent finds the highest difficulty reached in the cells' chapters, opens the tabs up to
 * it and starts at the one of the stage noted in UIValue. Renewal then looks up the stage of each
 * chapter at the current difficulty.
 */
#include "lobby/stages/events/UIEventmodeExchangeStagePanel.h"

#include "core/FLocalizeString.h"
#include "rules/stage_checks.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIEventmodeExchangeStagePanel)
SCREEN_LAYOUT(UIEventmodeExchangeStagePanel, {.scenes = {"Lobby"},
                                              .values = {{"Type", "Panel"}},
                                              .counts = {{"kEventStageUnitList", 3}},
                                              .tabs = {{"kDifficultyTab", {.buttons = {"1", "2", "3"}}}}})

using Stage = GameTable::Stage::Param;

static const Stage* findStage(int32_t eventId, int32_t chapter, int32_t difficulty) {
  return GameSupport::FindFirstStage(chapter, difficulty, eSTAGETYPE::STAGE_EVENT, eventId);
}

int32_t UIEventmodeExchangeStagePanel::GetMaximumDifficulty(int32_t chapter, int32_t eventId) {
  constexpr int32_t kNone = -1;
  // Runs from the hardest down, so the first stage that qualifies decides. One without a limit
  // counts with its own difficulty, a cleared one with that of the stage after it, or its own if
  // none follows.
  for (int32_t difficulty = kHardest; difficulty >= kEasiest; --difficulty) {
    const Stage* stage = findStage(eventId, chapter, difficulty);
    if (!stage) continue;
    if (stage->LimitStage == kNone) return difficulty;
    if (!GameSupport::IsStageCleared(stage->ID)) continue;
    const Stage* next = Rows().FindStage(stage->NextStage);
    return next ? next->Difficulty : difficulty;
  }
  return kEasiest;
}

void UIEventmodeExchangeStagePanel::InitComponent() {
  event_ = events::Chosen();
  if (!event_) return;
  FLocalizeString::SetLabel(kStoryNameLabel, event_->Name);
  FLocalizeString::SetLabel(kChapterLabel, event_->Desc);
  events::ShowPicture(kBGTex, eBannerType::EVENT_MAINBG, event_->EventID);
  const Stage* next = Rows().FindStage(UIValue::Instance()->GetValue<EParamType::EventStageID>().value_or(0));
  // A stage that isn't an event's, or none at all, makes the panel start at the easiest
  // difficulty.
  const bool isEventStage = next && next->StageType == toNumber(eSTAGETYPE::STAGE_EVENT);
  const int32_t wanted = isEventStage ? next->Difficulty : kEasiest;
  // Starting from wanted makes sure that the difficulty to be opened isn't locked. If wanted is 2
  // and the chapters reach 1, 1 and 3, then reached is 3: all three open, and the panel starts at
  // 2.
  int32_t reached = wanted;
  for (const Ref<UIStoryUnit>& unit : kEventStageUnitList)
    if (unit) reached = std::max(reached, GetMaximumDifficulty(unit->kNum, event_->EventID));
  OpenDifficulties({true, reached >= 2, reached >= 3}, wanted);
}

const Stage* UIEventmodeExchangeStagePanel::FirstStage(int32_t difficulty) const {
  return event_ ? findStage(event_->EventID, 1, difficulty) : nullptr;
}

void UIEventmodeExchangeStagePanel::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (!event_) return;
  // The cell's kNum is its chapter. If that has no stage at this difficulty, the cell is given
  // null.
  for (const Ref<UIStoryUnit>& unit : kEventStageUnitList)
    if (unit) unit->UpdateSlot(unit->kNum, findStage(event_->EventID, unit->kNum, Difficulty()));
}
