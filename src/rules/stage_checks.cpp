/*
 * Answers questions about stages by joining two sources: the stage rows from Rows() and the
 * player's clear records from account(). Whether a chapter or section is open depends on its first
 * matching row alone, while the checks for events and daily stages go through all rows that match.
 * The hand for new players builds on the same clear records.
 */
#include "rules/stage_checks.h"

#include "core/CurrentGameConfig.h"
#include "rules/requirements.h"
#include "rules/tutorial.h"
#include "state/GameInfo.h"

namespace GameSupport {

using Stage = GameTable::Stage::Param;

static constexpr int32_t kNoLimit = -1;
static constexpr int32_t kDifficulties = 3;

bool IsStageCleared(int32_t stageID) { return account().GetStageClearData(stageID) != nullptr; }

// A LimitStage of -1 asks for nothing. With 12 there, the stage opens as soon as stage 12 has a
// clear record, whatever missions were done in it.
bool IsStageOpen(const Stage& stage) {
  return stage.LimitStage == kNoLimit || IsStageCleared(stage.LimitStage);
}

// --- Lists

static bool isInList(const Stage& stage, int32_t chapter, int32_t diff, eSTAGETYPE type, int32_t eventid) {
  return stage.StageType == toNumber(type) && stage.Difficulty == diff && stage.Chapter == chapter &&
         (type != eSTAGETYPE::STAGE_EVENT || stage.TypeValue == eventid);
}

// The order of the rows matters: the first match decides for its whole list, so a row put before
// it changes what opens the list.
const Stage* FindFirstStage(int32_t chapter, int32_t diff, eSTAGETYPE stagetype, int32_t eventid) {
  return Rows().FindStage(
      [&](const Stage& stage) { return isInList(stage, chapter, diff, stagetype, eventid); });
}

bool IsMainStoryChapter(int32_t chapter, int32_t diff, eSTAGETYPE stagetype, int32_t eventid) {
  const Stage* first = FindFirstStage(chapter, diff, stagetype, eventid);
  return first && IsStageOpen(*first);
}

bool IsMainStoryChapterSection(int32_t chapter, int32_t section, int32_t diff, eSTAGETYPE stagetype,
                               int32_t eventid) {
  const Stage* first = Rows().FindStage([&](const Stage& stage) {
    return stage.Section == section && isInList(stage, chapter, diff, stagetype, eventid);
  });
  return first && IsStageOpen(*first);
}

void GetIsChapterDifficultylist(int32_t chapter, std::vector<bool>& list, eSTAGETYPE stagetype,
                                int32_t eventid) {
  // Difficulties count from 1, so in a list that was empty the answer for difficulty 2 is at index
  // 1. Entries already in the list stay and shift this.
  for (int32_t diff = 1; diff <= kDifficulties; ++diff)
    list.push_back(IsMainStoryChapter(chapter, diff, stagetype, eventid));
}

void GetIsChapterSectionDifficultylist(int32_t chapter, int32_t section, std::vector<bool>& list,
                                       eSTAGETYPE stagetype, int32_t eventid) {
  for (int32_t diff = 1; diff <= kDifficulties; ++diff)
    list.push_back(IsMainStoryChapterSection(chapter, section, diff, stagetype, eventid));
}

// --- All done

template <class IsDone>
static bool areAll(const std::vector<const Stage*>& stages, IsDone&& isDone) {
  // std::all_of is true for an empty range; without the first test an event that has no stages
  // would count as done.
  return !stages.empty() && std::all_of(stages.begin(), stages.end(), isDone);
}

bool IsAllEventMissionClear(int32_t typeValue) {
  const auto stages = Rows().FindAllStage([typeValue](const Stage& stage) {
    return stage.StageType == toNumber(eSTAGETYPE::STAGE_EVENT) && stage.TypeValue == typeValue;
  });
  return areAll(stages, [](const Stage* stage) {
    const auto clear = account().GetStageClearData(stage->ID);
    // A clear record alone is not enough here, unlike for daily stages: its missions must be done
    // too.
    return clear && clear->IsClearAll();
  });
}

bool IsAllDailyStageClear(int32_t difficult) {
  const auto stages = Rows().FindAllStage([difficult](const Stage& stage) {
    return stage.StageType == toNumber(eSTAGETYPE::STAGE_DAILY) && stage.Difficulty == difficult;
  });
  return areAll(stages, [](const Stage* stage) { return IsStageCleared(stage->ID); });
}

// --- One stage

int32_t GetStageMissionCount(const Stage& stage) {
  // Each comparison adds 0 or 1, so gaps don't matter: missions 5, 0 and 7 give 2.
  return (stage.Mission_00 > 0) + (stage.Mission_01 > 0) + (stage.Mission_02 > 0);
}

bool IsShowStoryStage(const Stage& stage) {
  return !stage.ScenarioDrt_Start.empty() || !stage.ScenarioDrt_BossAppear.empty() ||
         !stage.ScenarioDrt_BossDie.empty() || !stage.ScenarioDrt_EndMission.empty() ||
         !stage.ScenarioDrt_AfterEndMission.empty();
}

bool IsOnDayOfWeek(int32_t dayFlag, int32_t dayIdx) {
  // The range is tested first, so that the bit test gets no index below 0 or above 30. A dayFlag
  // of 65 has bits 0 and 6 set, which stand for Sunday and Saturday.
  return dayIdx >= 0 && dayIdx < 31 && IsOnBitIdx(static_cast<uint32_t>(dayFlag), dayIdx);
}

// --- The hand

bool ShowLobbyStageHand() { return !IsTutorial() && !IsStageCleared(CurrentGameConfig().ShowStageHand); }

bool ShowLobbyStageHand(int32_t stageID) {
  constexpr int32_t kFirstStage = 1, kEasiest = 1;
  const auto& cleared = account().StageClearList;
  if (!ShowLobbyStageHand()) return false;
  // Without any clear there is no last stage to go on from, so the hand points to stage 1.
  if (cleared.empty()) return stageID == kFirstStage;
  if (IsStageCleared(stageID)) return false;
  // Searches from the end, so the place in the list decides and not the id. Clears of other types
  // or difficulties, and those without a table row, are passed over; the hand then shows only on
  // the stage that follows the one found.
  const auto last = std::find_if(cleared.rbegin(), cleared.rend(), [](const auto& clear) {
    const Stage* stage = clear->TableData;
    return stage && stage->StageType == toNumber(eSTAGETYPE::STAGE_MAIN_STORY) &&
           stage->Difficulty == kEasiest;
  });
  return last != cleared.rend() && (*last)->TableData->NextStage == stageID;
}

}  // namespace GameSupport
