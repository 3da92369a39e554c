/*
 * Throws enemies up with a blow and then hurries them to the ground. Begin lists the enemies and
 * strikes the first time; Run puts those who reacted as needed into mHeld, and ForEachHeld then
 * watches them step by step, for FastFall among others. Whoever is in mHeld is freed by a cancel,
 * or by a cut-scene that begins during such a pass. Both set m_endUpdate, which stops the pass and
 * keeps a further one from starting.
 */
#include "battle/actions/supporters/tornadoes.h"

#include "battle/actions/ActionSystem.h"
#include "battle/unit/movement.h"
#include "screens/Director.h"

REGISTER_CLASS(ActionSupporterTornado)
REGISTER_CLASS(ActionSupporterPadreaTornado)
REGISTER_CLASS(ActionSupporterImbrelStunTornado)

// --- What both do

// Some never leave the ground, and the supporter could do nothing else as long as they live.
Routine ActionSupporterTornado::ForEachHeld(std::function<bool(Unit&)> isDone) {
  constexpr float kLongest = 5;
  // A copy, since isDone may take units out of mHeld on the way. When the five seconds are over,
  // the rest are simply left.
  Unit::Units left = mHeld;
  for (float passed = 0; !reached(passed, kLongest); passed += time::kPhysicsStep) {
    if (Director::IsPlaying()) {
      LetGo();
      m_endUpdate = true;
    }
    if (m_endUpdate) co_return;
    std::erase_if(left, [&](Unit* unit) { return !unit || !unit->IsActivate() || isDone(*unit); });
    if (left.empty()) co_return;
    co_await nextPhysicsStep();
  }
}

Routine ActionSupporterTornado::FastFall() {
  return ForEachHeld([](Unit& unit) {
    // Whoever can't be thrown up won't fall either, so it counts as done; the dead are hurried
    // down without waiting for their fall.
    if (!unit.isFalling && unit.curHp > 0) return unit.IsImmuneFloat();
    if (unit.cmptJump) unit.cmptJump->SetFastFall();
    return true;
  });
}

bool ActionSupporterTornado::IsHit(const Unit& unit, ActionHit::eState state) {
  const auto* hit = unit.actionSystem ? unit.actionSystem->GetCurrentAction<ActionHit>() : nullptr;
  return hit && hit->State == state;
}

// --- Up, down, and held there

void ActionSupporterPadreaTornado::Begin() {
  mListTarget = m_owner->GetEnemyList(true);
  Hit(eBehaviour::UpperAttack, m_owner->GetEnemyColliderList(), SkillPower());
}

Routine ActionSupporterPadreaTornado::Run() {
  for (Unit* target : mListTarget) {
    if (!IsInPlay(target)) continue;
    PlayOn(target, option().effId1);
    if (IsHit(*target, ActionHit::eState::Float)) mHeld.push_back(target);
  }
  co_await FastFall();
  if (!m_endUpdate) co_await ForEachHeld([this](Unit& target) { return SlamWhenLanded(target); });
}

bool ActionSupporterPadreaTornado::SlamWhenLanded(Unit& target) {
  if (target.curHp <= 0) return true;
  if (!target.isGrounded) return false;
  // Out of mHeld before the blow, or a later cancel would break off its lying there.
  std::erase(mHeld, &target);
  target.DownDuration = option().value3;
  target.floatingJumpPowerRatio = Unit::FLOATING_JUMP_POWER_RATIO;
  Hit(eBehaviour::DownAttack, {target.MainCollider}, 0);
  return true;
}

// --- Stunned, then up and down

void ActionSupporterImbrelStunTornado::Begin() {
  mListTarget = m_owner->GetEnemyList(true);
  // Without enemies Run doesn't follow, and its three seconds aren't spent.
  m_endUpdate = mListTarget.empty();
  Unit::Colliders colliders;
  for (Unit* target : mListTarget) {
    if (!target) continue;
    PlayOn(target, option().effId1);
    colliders.push_back(target->MainCollider);
  }
  Hit(eBehaviour::StunAttack, colliders, SkillPower());
}

Routine ActionSupporterImbrelStunTornado::Run() {
  constexpr float mTornadoInterval = 3;
  co_await seconds(mTornadoInterval);
  if (Director::IsPlaying()) co_return;
  StartTornado();
  co_await endOfFrame();
  for (Unit* target : mHeld)
    if (target && target->IsActivate()) PlayOn(target, option().effId2);
  co_await FastFall();
}

void ActionSupporterImbrelStunTornado::StartTornado() {
  constexpr float kJumpPowerRatio = 1.4f;
  Unit::Colliders colliders;
  for (Unit* target : mListTarget) {
    // Those who have shaken off the stun by now are spared.
    if (!IsInPlay(target) || !IsHit(*target, ActionHit::eState::Stun)) continue;
    target->floatingJumpPowerRatio = kJumpPowerRatio;
    mHeld.push_back(target);
    colliders.push_back(target->MainCollider);
  }
  // Worked out anew, so the owner's attack power of this moment counts: a skill power of 100 with
  // `value2` 0.5 gives 150.
  Hit(eBehaviour::UpperAttack, colliders, SkillPower() + SkillPower() * option().value2);
}
