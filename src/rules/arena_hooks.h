#pragma once
// What the arena works out of its teams. It sets these calls; until then no team has any power.

#include "core/enums/items.h"
#include "core/prelude.h"

namespace GameSupport {

inline Callback<int32_t(eContentsPosKind)> GetArenaTeamPower;  // the own team: ARENA or ARENA_TOWER
inline Callback<int32_t()> GetArenaEnemyTeamPower;             // of GameInfo.MatchTeam

}  // namespace GameSupport
