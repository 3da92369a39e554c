#pragma once
// What the teams of the arena and its tower are worth: their characters' combat power, raised by badges.
// Badges that share the main option, the first one's first, raise each other.

#include <array>
#include <cstdint>
#include <vector>

#include "core/enums/items.h"
#include "state/records/teams.h"

namespace GameSupport {

SharedList<BadgeData> GetEquipBadgeList(eContentsPosKind posKind);  // by place, null for an empty one
int32_t GetMainOptEquipCnt(const SharedList<BadgeData>& badges, int32_t mainOptID);

std::vector<int64_t> GetArenaTowerTeamCharList();    // with the characters that friends lent
SharedList<AllyPlayerData> GetAllyPlayerDataList();  // who stands in the tower's slots, with empty entries

// The team after somebody was chosen for a place of it: comes, goes, or changes places. It isn't stored.
std::vector<int64_t> ArenaCharChange(int64_t characterUid, int32_t place);
std::vector<int64_t> ArenaTowerCharChange(int64_t characterUid, int32_t place);
bool IsFriend(int64_t characterUid);  // somebody, but nobody of the account

int32_t GetArenaTeamPower(eContentsPosKind posKind);  // of the own team: ARENA or ARENA_TOWER, else 0
int32_t GetArenaEnemyTeamPower();                     // of GameInfo.MatchTeam; it follows the player's streak

}  // namespace GameSupport
