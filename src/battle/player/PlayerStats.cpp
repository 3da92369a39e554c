/*
 * Answers questions about a character's life with the stored maxHp, and leaves ultimate attack
 * power and buffed speed to the base class.
 */
#include "battle/player/Player.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

REGISTER_CLASS(PlayerStats)

void PlayerStats::SetStats() {}
float PlayerStats::GetMaxHp() { return maxHp; }
float PlayerStats::GetMaxHp(const TeamCharData& gear, float teamHp) const { return maxHp; }
void PlayerStats::SetSkillStats() {}
float PlayerStats::GetUltimateSkillDefaultAtkPower() { return Super::GetUltimateSkillDefaultAtkPower(); }
// Hands its three arguments on in the same order, so how a buff changes speed is decided in the
// base class, and a change of that rule belongs there.
void PlayerStats::SetSpeedRateByBuff(float rate, bool withAniSpeed, bool changeEffectSpeed) {
  Super::SetSpeedRateByBuff(rate, withAniSpeed, changeEffectSpeed);
}
void PlayerStats::SetStatsForPVPPlayer(int32_t orderIndex) {}
void PlayerStats::Set2ndStatsForPVPPlayer() {}
void PlayerStats::SetStatsForPVPOpponent(const TeamCharData& gear, int32_t orderIndex, float teamHp,
                                         float teamAtk) {}
void PlayerStats::Set2ndStatsForPVPOpponent(const SharedList<GemData>& listGem) {}
void PlayerStats::AddMaxHp(float addRate) {}
void PlayerStats::AddMaxHp(float original, float addRate) {}
