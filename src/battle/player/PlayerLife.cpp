/*
 * Hands changes of life, spending of points and blows, given or taken, to the base class with
 * their arguments unchanged. The shield gauge, gaining points, the regeneration rate, clearing the
 * combo and the end of a hit have empty bodies, so calling them changes nothing.
 */
#include "battle/player/Player.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

REGISTER_CLASS(PlayerLife)

void PlayerLife::AddHp(eToExecuteType type, float add) { Super::AddHp(type, add); }
void PlayerLife::AddHpPercentage(eToExecuteType type, float add) { Super::AddHpPercentage(type, add); }
void PlayerLife::AddHpPerCost(eToExecuteType type, float add) { Super::AddHpPerCost(type, add); }
void PlayerLife::SubHp(float damage, bool isCritical) { Super::SubHp(damage, isCritical); }
void PlayerLife::UpdateShieldGauge() {}
void PlayerLife::AddSp(float add) {}
void PlayerLife::UseSp(float sp, bool decrease) { Super::UseSp(sp, decrease); }
void PlayerLife::SpRegenIncRate(float value) {}
void PlayerLife::OnSuccessAttack(AniEventPtr atkEvt, bool notAniEventAtk, int32_t actionTableId,
                                 bool isProjectile, bool isCritical, Projectile* projectile) {
  Super::OnSuccessAttack(atkEvt, notAniEventAtk, actionTableId, isProjectile, isCritical, projectile);
}
void PlayerLife::OnOnlyDamageAttack(AniEventPtr atkEvt, bool notAniEventAtk, int32_t actionTableId,
                                    bool isProjectile, bool isCritical, Projectile* projectile) {
  Super::OnOnlyDamageAttack(atkEvt, notAniEventAtk, actionTableId, isProjectile, isCritical, projectile);
}
void PlayerLife::ClearCombo() {}
// isCritical and hitState are references handed straight through, so whatever the base class
// writes into them reaches the caller along with the returned bool. Code added after the base call
// would see the changed values, not those passed in.
bool PlayerLife::OnHit(Unit* attacker, eToExecuteType toExecuteType, AniEventPtr attackerAniEvt, float damage,
                       bool& isCritical, eHitState& hitState, Projectile* projectile, bool isUltimateSkill) {
  return Super::OnHit(attacker, toExecuteType, attackerAniEvt, damage, isCritical, hitState, projectile,
                      isUltimateSkill);
}
void PlayerLife::OnEndHit() {}
