#pragma once
// Buffs of the account and its monthly memberships.
//
// An account buff works until its end time. A favour buff works as long as the character it belongs to stands
// in the lobby, whatever its end time.

#include <cstdint>

#include "state/records/characters.h"

namespace GameSupport {

bool UserBuffEndTimeFlag(const BuffEffectData& buffEffectData);  // whether its time still runs

// The first buff of that type, if it still runs: a later one doesn't step in for it. The condition counts for
// Buff_CharExpAll only.
Shared<BuffEffectData> GetUserBuffEffectData(eBuffEffectType buffType, int32_t condition = 0);
Shared<BuffEffectData> GetUserBuffEffectData(int32_t tableID);
bool IsActiveUserBuff(eBuffEffectType buffType, int32_t condition = 0);
eBuffEffectType GetBuffEffectType(int32_t tableID);  // NONE when it has ended

// What the characters in the lobby add; one that stands there twice adds twice.
int32_t GetFavorBuffValue(eBuffEffectType buffType);

// How many buffs work now. Account buffs that ended are removed.
int32_t GetActiveUserBuffEffect();
void RemoveTimeOverUserBuffEffect();  // of both kinds

bool IsHaveMonthlyData(int32_t tableID);
bool IsPremiumMonthlyFlag();

}  // namespace GameSupport
