#pragma once
// What the teams of the arena and its tower are worth: their characters' combat power, raised by badges.
// Badges that share the main option, the first one's first, raise each other.

#include "assets/tables/game_table.h"
#include "core/enums/items.h"
#include "rules/arena_teams.h"

// What a badge's option raises; the last part of its row's EffectType.
ENUM(eBadgeOptType, int32_t, None = 0, CoinCostdown = 1, CoinEffUp = 2, CheerAddRate = 3, CheerRegenRate = 4,
     CheerEffUp = 5, WinRecoveryHP = 6, CriResistUp = 7, CriDefUp = 8, StartCharUp = 9, MidCharUp = 10,
     LastCharUp = 11, CharHPUp = 12, CharATKUp = 13, CharDEFUp = 14, CharCRIUp = 15)

namespace GameSupport {

// Those that are placed there, by place, with null for an empty one; the account's, or somebody else's.
SharedList<BadgeData> GetEquipBadgeList(eContentsPosKind posKind);
SharedList<BadgeData> GetEquipBadgeList(const SharedList<BadgeData>& owned, eContentsPosKind posKind);
int32_t GetMainOptEquipCnt(const SharedList<BadgeData>& badges, int32_t mainOptID);
eBadgeOptType GetBadgeOptType(const GameTable::BadgeOpt::Param& option);
// What one kind of option adds up to on the badges that are placed there; 0.05 for 5 %.
float GetEquipBadgeTotalValue(const SharedList<BadgeData>& badges, eBadgeOptType type,
                              eContentsPosKind posKind);
int32_t GetArenaCoinBuffPrice();  // gold, for more coins from the next match

int32_t GetArenaTeamPower(eContentsPosKind posKind);  // of the own team: ARENA or ARENA_TOWER, else 0
int32_t GetArenaEnemyTeamPower();                     // of GameInfo.MatchTeam; it follows the player's streak

}  // namespace GameSupport
