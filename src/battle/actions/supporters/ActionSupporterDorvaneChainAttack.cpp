/*
 * Strikes one target after another for as long as each strike kills. DoAttack marks the target and
 * starts DelayedDoAttack as a routine of its own; Run waits and learns the outcome through
 * mStrike.
 */
#include "battle/actions/supporters/ActionSupporterDorvaneChainAttack.h"

#include "battle/unit/UnitCollider.h"

REGISTER_CLASS(ActionSupporterDorvaneChainAttack)

static Unit* ownerOf(const UnitCollider* collider) { return collider ? collider->Owner.get() : nullptr; }

Routine ActionSupporterDorvaneChainAttack::Run() {
  const float mAttackDelay = option().value2;
  while (DoAttack()) {
    // Others may kill it first.
    while (mStrike == Strike::Coming && IsInPlay(ownerOf(mTargetCollider))) co_await nextPhysicsStep();
    // Also ends the chain when the target left play before the strike landed: DelayedDoAttack then
    // returns without a result and mStrike is still Coming.
    if (mStrike != Strike::Killed) co_return;
    m_owner->ExecuteBattleOption(eBOTimingType::ManualCall, 0, false, false, nullptr);
    for (m_checkTime = 0; !reached(m_checkTime, mAttackDelay); m_checkTime += time::kPhysicsStep)
      co_await nextPhysicsStep();
  }
}

bool ActionSupporterDorvaneChainAttack::DoAttack() {
  mTargetCollider = m_owner->GetMainTargetCollider(true);
  Unit* target = ownerOf(mTargetCollider);
  if (!target) return false;
  if (option().effId2 > 0)
    EffectManager::Instance()->Play(target, option().effId2, EffectManager::eType::Each_Monster_Normal_Hit, 0,
                                    false, /*keepOnDie=*/true);
  mStrike = Strike::Coming;
  restart("DelayedDoAttack", DelayedDoAttack(option().value2));
  return true;
}

Routine ActionSupporterDorvaneChainAttack::DelayedDoAttack(float delay) {
  co_await seconds(delay);
  const Ref<Unit> target = ownerOf(mTargetCollider);
  if (!IsInPlay(target)) co_return;
  Hit(eBehaviour::Attack, {mTargetCollider}, SkillPower());
  // A unit that is gone after the hit counts as killed.
  mStrike = target && target->curHp > 0 ? Strike::Survived : Strike::Killed;
}
