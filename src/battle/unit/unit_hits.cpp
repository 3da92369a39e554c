#include "battle/unit/UnitCombat.h"

#include "assets/effects/EffectManager.h"
#include "battle/unit/Unit.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

auto UnitCombat::OnHit(Unit* attacker, eToExecuteType toExecuteType, AniEventPtr attackerAniEvt, float damage,
                       bool& isCritical, eHitState& hitState, Projectile* projectile, bool isUltimateSkill)
    -> bool {
  return {};
}
auto UnitCombat::CalcDamage(Unit* attacker, eToExecuteType toExecuteType, float damage, bool& isCritical,
                            bool isRangeAttack, bool skipCritical, Projectile* projectile,
                            bool isUltimateSkill) -> float {
  return {};
}
auto UnitCombat::GetHitAni(eHitDirection hitDir) const -> eAnimation { return {}; }
void UnitCombat::RemoveHitTarget() {}
void UnitCombat::UpdateTargetHp(Unit* target) {}
void UnitCombat::StartPauseFrame(bool isCritical, float pauseFrame, bool isAttacker) {}
void UnitCombat::StopPauseFrame() {}
void UnitCombat::AddHp(eToExecuteType toExecuteType, float add) {}
void UnitCombat::AddHpPercentage(eToExecuteType toExecuteType, float addPercentage) {}
void UnitCombat::AddHpPerCost(eToExecuteType toExecuteType, float addPercentage) {}
void UnitCombat::SubHp(float damage, bool isCritical) {}
auto UnitCombat::SubShield(float sub) -> bool { return {}; }
void UnitCombat::UseSp(float sp, bool decrease) {}
void UnitCombat::BreakShield() {}
void UnitCombat::ChargeShield() {}
void UnitCombat::ChargeShieldImmediate() {}
auto UnitCombat::SetSuperArmor(eSuperArmor newSuperArmor) -> uint32_t { return {}; }
void UnitCombat::RestoreSuperArmor(uint32_t changedSuperArmorId) {}
void UnitCombat::ForceSetSuperArmor(eSuperArmor superArmor) {}
void UnitCombat::PlayHitEffect() {}
void UnitCombat::PlayShieldEffect(ParticleSystem* ps) {}
Routine UnitCombat::PauseFrame() { co_return; }
Routine UnitCombat::CheckRestoreShild() { co_return; }
Routine UnitCombat::DelayedGiveHp(std::shared_ptr<BaseEvent> evt, float delay) { co_return; }
void UnitCombat::Flash(Callback<void()> callbackOnEnd) {}
