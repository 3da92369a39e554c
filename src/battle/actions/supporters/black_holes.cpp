/*
 * Sets a point ahead of the owner, pulls light enemies towards it and strikes near ones at
 * intervals. Begin fixes the place, the power and the list of enemies, and breaks off what the
 * pullable ones are doing; Run then works on that list until time is up or a cut-scene plays.
 * Kinds differ by mHeight and mExplosion, which their constructors set where the defaults don't
 * fit.
 */
#include "battle/actions/supporters/black_holes.h"

#include "battle/actions/ActionSystem.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/movement.h"
#include "screens/Director.h"

REGISTER_CLASS(ActionSupporterBlackhole)
REGISTER_CLASS(ActionSupporterNolweBlackhole)
REGISTER_CLASS(ActionSupporterNolweBlackholeExplosion)
REGISTER_CLASS(ActionSupporterQuenraBlackholeExplosion)

void ActionSupporterBlackhole::Begin() {
  constexpr float kAhead = 1.25f;
  const SceneObject& owner = *m_owner->object();
  mBlackholePos = owner.worldPosition() + owner.forward() * kAhead;
  mBlackholePos.y = owner.worldPosition().y + mHeight;
  PlayAt(mBlackholePos, option().effId1);

  mAttackPower = SkillPower();
  mListTarget = m_owner->GetEnemyList(true);
  for (Unit* target : Unit::Units(mListTarget)) {
    if (!target || !IsPullable(*target)) continue;
    if (target->actionSystem) target->actionSystem->CancelCurrentAction();
    target->StopStepForward();
  }
}

Routine ActionSupporterBlackhole::Run() {
  constexpr float kDuration = 3, kHitInterval = 0.25f;
  const bool explodes = mExplosion != eBehaviour::None;
  if (explodes && mListTarget.empty()) co_return;

  // Its time goes on with each blow, in the time of its owner.
  for (float sinceHit = 0; m_checkTime < kDuration && !Director::IsPlaying(); co_await nextPhysicsStep()) {
    sinceHit += m_owner->fixedDeltaTime();
    const bool hits = sinceHit >= kHitInterval;
    // m_checkTime moves by whole intervals: with steps of 0.02 s a blow comes after 13 steps, or
    // 0.26 s, and the twelfth brings it to 3.12 and ends the loop.
    if (hits) m_checkTime += std::exchange(sinceHit, 0.0f);
    for (const Ref<Unit>& target : Unit::Units(mListTarget)) {
      if (!IsInPlay(target) || !target->MainCollider || !target->cmptMovement) continue;
      if (hits) HitIfNear(*target);
      // The blow may have cancelled this very action or killed the target, so both are asked
      // before pulling.
      if (!isPlaying) co_return;
      if (IsInPlay(target) && IsPullable(*target)) target->cmptMovement->PullTo(mBlackholePos);
    }
  }
  co_await nextPhysicsStep();
  if (!explodes) co_return;
  PlayAt(mBlackholePos, option().effId2);
  // Enemies are listed afresh here, so late arrivals are struck too; with `value2` 0.5 a power of
  // 100 becomes 150.
  Hit(mExplosion, m_owner->GetEnemyColliderList(), mAttackPower + mAttackPower * option().value2);
}

// Nothing draws in any more, so it isn't to be seen either.
void ActionSupporterBlackhole::OnCancel() {
  Super::OnCancel();
  if (mParamFromBO && option().effId1 > 0)
    EffectManager::Instance()->StopEffImmediate(option().effId1,
                                                static_cast<EffectManager::eType>(option().effType), nullptr);
}

void ActionSupporterBlackhole::HitIfNear(Unit& target) {
  constexpr float kHitDistance = 2;
  if (length(m_owner->GetTargetCapsuleEdgePos(&target) - mBlackholePos) <= kHitDistance)
    Hit(eBehaviour::Attack, {target.MainCollider}, mAttackPower);
}
