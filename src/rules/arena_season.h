#pragma once
// The arena's season. It ends once a week, is settled for some hours, and then its result waits until the
// player begins the next one. All times are local.

#include <cstdint>
#include <vector>

#include "assets/tables/game_table.h"
#include "core/prelude.h"

ENUM(eArenaState, int32_t, NONE = 0, PLAYING = 1, COMBINE = 2 /*it is settled*/, REWARD = 3)
ENUM(eArenaGradeFlag, int32_t, GRADE = 0, GRADE_ID = 1, NONE = 2)
ENUM(eArenaGradeUpFlag, int32_t, NONE = -1, LOSE = 0, WIN = 1)
ENUM(eArenaRewardType, int32_t, NONE = 0, RANK = 1, GRADE = 2)

namespace GameSupport {

DateTime GetCurrentWeekArenaEndTime();  // also while that season is settled
DateTime GetCuttentWeekEndTime();       // of the weekly missions
eArenaState ArenaPlayFlag();
inline bool IsArenaPlaying() { return ArenaPlayFlag() == eArenaState::PLAYING; }

// The highest grade that the score reaches, by its number or its id; 0 below the first one.
int32_t GetArenaGradeWithNowPoint(int64_t score, eArenaGradeFlag flag);
// The games of a promotion series: those that were played, and those to come.
std::vector<eArenaGradeUpFlag> IsArenaGradeUpWinLoseFlags();

// What a rank or a grade brings at the season's end; null for none. Rows of ranks tell the last one they are
// for, the best first.
const GameTable::ArenaReward::Param* FindArenaReward(eArenaRewardType type, int32_t rankOrGrade);
const GameTable::ArenaReward::Param* GetSeasonReward();  // of the season that the account's record is about
std::vector<const GameTable::Random::Param*> GetArenaRewardThings(
    const GameTable::ArenaReward::Param* reward);

}  // namespace GameSupport
