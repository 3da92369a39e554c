/*
 * Picks the stage to select in two steps. A stage played last comes first, if its type suits the
 * list: its successor is chosen when the player has just made that one available, else the same
 * stage again. Otherwise the cleared stage with the highest id leads to its successor. The story
 * also checks that chapters exist in the client table, so that the choice doesn't run ahead of it.
 */
#include "rules/stage_suggestions.h"

#include "rules/screen_hooks.h"
#include "rules/stage_checks.h"
#include "state/GameInfo.h"

namespace GameSupport {

using Stage = GameTable::Stage::Param;

static constexpr int32_t kNoStage = -1;
static constexpr int32_t kFirstStage = 1;

// The last one of those that the player has cleared and that fit; null for none.
template <class Fits>
static const Stage* lastCleared(Fits&& fits) {
  // The highest id wins, not the latest entry: clears of 3, 12 and 7 give 12. Entries without a
  // table row are skipped.
  const Stage* last = nullptr;
  for (const auto& stage : account().StageClearList)
    if (stage->TableData && fits(*stage->TableData) && (!last || stage->TableID > last->ID))
      last = stage->TableData;
  return last;
}

// Chapters come with updates: a stage can be in the table before its chapter is.
static bool hasChapter(const Stage* stage) {
  const auto& table = account().GameClientTable;
  return stage && table && table->FindChapter(stage->Chapter);
}

int32_t GetStorySuitableStageID(eSTAGETYPE stageType) {
  const Stage* played = Rows().FindStage(LastPlayStageID());
  if (played && played->StageType == toNumber(eSTAGETYPE::STAGE_MAIN_STORY)) {
    // Played 5, followed by 6: the answer is 6 while 5 is cleared and 6 is not. Once 6 is cleared
    // too, the player is repeating old stages and stays on 5.
    const bool goesOn = played->NextStage != kNoStage && IsStageCleared(played->ID) &&
                        !IsStageCleared(played->NextStage) && hasChapter(Rows().FindStage(played->NextStage));
    return goesOn ? played->NextStage : played->ID;
  }
  const auto& table = account().GameClientTable;
  // Without the client table the count is 0, so no stage of chapter 1 or above fits and the answer
  // falls to the first stage.
  const int32_t chapters = table ? static_cast<int32_t>(table->Chapters.size()) : 0;
  const Stage* last = lastCleared([stageType, chapters](const Stage& stage) {
    return stage.StageType == toNumber(stageType) && stage.Chapter <= chapters;
  });
  if (!last) return kFirstStage;
  const bool goesOn =
      last->NextStage != kNoStage && hasChapter(last) && hasChapter(Rows().FindStage(last->NextStage));
  return goesOn ? last->NextStage : last->ID;
}

int32_t GetEventSuitableStageID(int32_t eventid) {
  const auto event = account().GetEventSetData(eventid);
  if (!event) return kNoStage;
  const Stage* played = Rows().FindStage(LastPlayStageID());
  if (played && played->StageType != toNumber(eSTAGETYPE::STAGE_MAIN_STORY)) {
    const bool goesOn =
        played->NextStage != kNoStage && IsStageCleared(played->ID) && !IsStageCleared(played->NextStage);
    return goesOn ? played->NextStage : played->ID;
  }
  const Stage* last = lastCleared([&event](const Stage& stage) {
    return stage.StageType == toNumber(eSTAGETYPE::STAGE_EVENT) && stage.TypeValue == event->TableID;
  });
  // An event with no clears has no known start here, so the answer is -1 where the story gives
  // stage 1.
  if (!last) return kNoStage;
  return last->NextStage == kNoStage ? last->ID : last->NextStage;
}

}  // namespace GameSupport
