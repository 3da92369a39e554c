#pragma once
// The account's level, and the tickets that battles cost: AP for stages, BP for the arena.

#include <cstdint>

namespace GameSupport {

bool IsMaxAccountLevel(int32_t level);
void GetAccountLevelExpMinMax(int32_t level, int32_t& min, int32_t& max);
float GetAccountLevelExpGauge(int32_t level, int32_t exp);
int32_t GetAccountExpLevel(int32_t exp);
int32_t GetRemainAccountExpToMaxLevel(int32_t userexp);

// How much AP recovers by itself: as the level says and, when asked, with what characters and buffs add.
// For a given rank the favour buffs don't count.
int32_t GetMaxAP(bool isCharAddCK);
int32_t GetMaxAPByRank(int32_t nRank, bool isCharAddCK);

// Whether there are enough tickets. If not, the player is told so and offered more.
bool IsCheckTicketAP(int32_t ticket);
bool IsCheckTicketBP(int32_t ticket);

}  // namespace GameSupport
