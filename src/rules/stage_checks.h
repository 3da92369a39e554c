#pragma once
// Which stages are open or done, small facts about one, and whether new players are still shown the way
// there.

#include <vector>

#include "assets/tables/game_table.h"
#include "core/enums/stages.h"

namespace GameSupport {

bool IsStageCleared(int32_t stageID);
bool IsStageOpen(const GameTable::Stage::Param& stage);  // the one that it asks for is cleared

// --- Lists. They open with their first stage; `eventid` counts for the stages of events only.
const GameTable::Stage::Param* FindFirstStage(int32_t chapter, int32_t diff, eSTAGETYPE stagetype,
                                              int32_t eventid);
bool IsMainStoryChapter(int32_t chapter, int32_t diff, eSTAGETYPE stagetype, int32_t eventid);
bool IsMainStoryChapterSection(int32_t chapter, int32_t section, int32_t diff, eSTAGETYPE stagetype,
                               int32_t eventid);
// Both append one answer for each of the three difficulties.
void GetIsChapterDifficultylist(int32_t chapter, std::vector<bool>& list, eSTAGETYPE stagetype,
                                int32_t eventid);
void GetIsChapterSectionDifficultylist(int32_t chapter, int32_t section, std::vector<bool>& list,
                                       eSTAGETYPE stagetype, int32_t eventid);

// --- All done. Without such stages the answer is no.
bool IsAllEventMissionClear(int32_t typeValue);  // every mission of an event's stages
bool IsAllDailyStageClear(int32_t difficult);

// --- One stage
inline bool IsOf(const GameTable::Stage::Param& stage, eSTAGETYPE type) {
  return stage.StageType == toNumber(type);
}
int32_t GetStageMissionCount(const GameTable::Stage::Param& stage);  // 0 to 3
bool IsShowStoryStage(const GameTable::Stage::Param& stage);         // a story is told in it
bool IsOnDayOfWeek(int32_t dayFlag, int32_t dayIdx);                 // 0 for Sunday

// --- The hand that points new players to the next stage, until the one that GameConfig.ShowStageHand names
bool ShowLobbyStageHand();
bool ShowLobbyStageHand(int32_t stageID);  // to this one

}  // namespace GameSupport
