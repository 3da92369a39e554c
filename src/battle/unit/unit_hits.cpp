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
void UnitCombat::PlayHitEffect() {}
void UnitCombat::PlayShieldEffect(ParticleSystem* ps) {}
Routine UnitCombat::PauseFrame() { co_return; }
Routine UnitCombat::CheckRestoreShild() { co_return; }
Routine UnitCombat::DelayedGiveHp(std::shared_ptr<BaseEvent> evt, float delay) { co_return; }
void UnitCombat::Flash(Callback<void()> callbackOnEnd) {}

// --- Super armour

static bool isUpTo2(UnitState::eSuperArmor level) {
  return toNumber(level) <= toNumber(UnitState::eSuperArmor::Lv2);
}

void UnitCombat::ForceSetSuperArmor(eSuperArmor superArmor) {
  CurrentSuperArmor = superArmor;
  BeforeSuperArmor = eSuperArmor::None;
  mCreatedSuperArmorId_ = 0;
}

uint32_t UnitCombat::SetSuperArmor(eSuperArmor newSuperArmor) {
  if (curShield > 0 && isUpTo2(newSuperArmor)) {
    ForceSetSuperArmor(eSuperArmor::Lv2);
    return 0;
  }
  if (toNumber(newSuperArmor) < toNumber(CurrentSuperArmor)) return 0;
  BeforeSuperArmor = std::exchange(CurrentSuperArmor, newSuperArmor);
  return ++mCreatedSuperArmorId_;
}

void UnitCombat::RestoreSuperArmor(uint32_t changedSuperArmorId) {
  if (curShield > 0 && isUpTo2(CurrentSuperArmor)) return ForceSetSuperArmor(eSuperArmor::Lv2);
  if (changedSuperArmorId == mCreatedSuperArmorId_) {
    CurrentSuperArmor = BeforeSuperArmor;
    if (changedSuperArmorId != 0) mCreatedSuperArmorId_ = changedSuperArmorId - 1;
  }
  BeforeSuperArmor = eSuperArmor::None;
}
