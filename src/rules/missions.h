#pragma once
// Weekly missions, login bonuses, and where the events of the tables stand.

#include <array>
#include <cstdint>
#include <string_view>
#include <vector>

#include "assets/tables/game_table.h"
#include "core/enums/campaigns.h"

namespace GameSupport {

// --- Weekly missions. Rewards 0 to 6 are theirs; 7, 8 and 9 wait for those who have taken some of them.
constexpr std::array<int32_t, 3> kMissionsForCountRewards = {2, 5, 7};

struct WeeklyMission {
  eMISSIONTYPE type;
  int32_t count;  // to do
};
// Whether that reward was taken; also of faction and welcome missions.
bool IsComplateMissionRecive(uint32_t ComplateFlag, int32_t rewardCount);
std::array<WeeklyMission, 7> GetWeeklyMissions(const GameTable::WeeklyMissionSet::Param& week);
std::vector<int32_t> GetPossibleWeeklyRewards();  // their numbers
int32_t GetPossibleReciveMissionRewardCount();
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
