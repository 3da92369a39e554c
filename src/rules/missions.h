#pragma once
// Weekly missions, login bonuses, and where the events of the tables stand.

#include <cstdint>
#include <string_view>

#include "assets/tables/game_table.h"
#include "core/enums/campaigns.h"

namespace GameSupport {

// --- Weekly missions
// Whether that reward was taken; also of faction and welcome missions.
bool IsComplateMissionRecive(uint32_t ComplateFlag, int32_t rewardCount);
int32_t GetPossibleReciveMissionRewardCount();        // rewards that wait, of missions and of their number
int32_t CompareMissionString(std::string_view desc);  // eMISSIONTYPE by name in any case; 0 for none

// --- Logins, by the server's own clock
bool IsPossibleLoginBonus();  // the server's day of the last one is over
bool HasLoginEvent();         // one still runs

// --- Events
// 0: none such; -1: not begun; 2: its stages can be played; 1: only its rewards are left; -2: over.
int32_t GetJoinEventState(int32_t eventid);

// The faction event of now, or the one whose rewards can still be taken; null when there is none.
const GameTable::InfluenceMissionSet::Param* GetCurrentInfluenceMissionSet(bool isRewardTime = false);
int32_t GetCurrentInfluenceEventItemID();  // 0 without an event

}  // namespace GameSupport
