#pragma once
// Who stands in the teams of the arena and its tower. A team has three places, and 0 stands for an empty one.
// Its fights begin with the first place that is filled, so a small team stands at the end.

#include <cstdint>
#include <optional>
#include <vector>

#include "core/prelude.h"
#include "state/records/teams.h"

ENUM(eArenaTeamSlotPos, int32_t, START_POS = 0, MID_POS = 1, LAST_POS = 2)

namespace GameSupport {

inline constexpr size_t kArenaTeamSize = 3;

std::vector<int64_t> GetArenaTowerTeamCharList();    // with the characters that friends lent
SharedList<AllyPlayerData> GetAllyPlayerDataList();  // who stands in the tower's slots, with empty entries

// Who climbs the tower: one of the account's characters for each place, and over one of them somebody whom a
// friend lends. For that a fight costs these items.
struct TowerTeam {
  std::vector<int64_t> own;
  ArenaTowerFriendContainer lent;
};
inline constexpr int32_t kFriendsBell = 10052;

// A team after somebody was chosen for a place of it: comes, goes, or changes places. It isn't stored.
std::vector<int64_t> ArenaCharChange(int64_t characterUid, int32_t place);
// Nothing when somebody else is lent already.
std::optional<TowerTeam> ArenaTowerCharChange(TowerTeam team, int64_t characterUid, int32_t place,
                                              bool isLent);
bool IsFriend(int64_t characterUid);  // somebody, but nobody of the account

// Whether the team may fight. If not, the player is told why.
bool ArenaTeamCheckFlag();
bool ArenaTowerTeamCheckFlag();

bool HasOpponent();  // somebody stands in GameInfo.MatchTeam

}  // namespace GameSupport
