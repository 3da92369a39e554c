// The weapon skills that strike: an animation whose frames do the damage, with the power that the option
// says.

#include "battle/actions/ActionSystem.h"
#include "battle/actions/skills/ActionWeaponSkillBase.h"
#include "battle/buffs/CmptBuffDebuff.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/unit_stats.h"
#include "engine/physics/physics.h"

namespace {

// What Begin does about the facing: Nobody leaves it as it is, Enemies calls TurnToTarget(true)
// and Anybody TurnToTarget(false).
enum class Faces { Nobody, Enemies, Anybody };

// The STRIKE lines fill this with designated initializers, which have to follow the order of the
// members here: clip, faces, stacked.
struct Strike {
  eAnimation clip = eAnimation::None;
  Faces faces = Faces::Enemies;
  bool stacked = false;  // the stacks of the change that the option names make it stronger, and are used up
};

class WeaponStrike : public ActionWeaponSkillBase {
  CLASS(WeaponStrike, ActionWeaponSkillBase)
  explicit WeaponStrike(const Strike& strike = {}) : strike_(strike) { mCurAni = strike.clip; }

  // The power is set before the clip starts, because the frames of the clip do the damage.
  void Begin() override {
    strike_.stacked ? ScaleByStacks() : ScaleAttacks();
    if (strike_.faces != Faces::Nobody) TurnToTarget(strike_.faces == Faces::Enemies);
    aniLength = m_owner->PlayAniImmediate(mCurAni);
  }

 private:
  void ScaleByStacks();
  const Strike strike_;
};
REGISTER_CLASS(WeaponStrike)

void WeaponStrike::ScaleByStacks() {
  const int32_t id = option().referenceBattleOptionSetId;
  const UnitBuffStats::sInfo* stacks = m_owner->unitBuffStats->GetBuffStat(id);
  // Each stack adds value2 to a factor of 1: three stacks at 0.5 give 1 + 3 * 0.5 = 2.5. No stacks
  // leave it at 1.
  ScaleAttacks(stacks ? 1 + static_cast<float>(stacks->stackCount) * option().value2 : 1);
  // Stacks are used up only by a clip that has an attack event; otherwise they stay.
  if (!stacks || !m_owner->aniEvent->GetFirstAttackEvent(mCurAni)) return;
  // The count has been read by now; `stacks` must not be used after this line, since its entry is
  // removed. The id is then taken out of cmptBuffDebuff too, if the unit has one.
  m_owner->unitBuffStats->RemoveBuffStat(id);
  if (m_owner->cmptBuffDebuff) m_owner->cmptBuffDebuff->RemoveExecute(id, false, false);
}

// --- Those that are nothing more

#define STRIKE(Class, ...)                   \
  class Class : public WeaponStrike {        \
    CLASS(Class, WeaponStrike)               \
    Class() : WeaponStrike({__VA_ARGS__}) {} \
  };                                         \
  REGISTER_CLASS(Class)

// Each line defines and registers one class. What it doesn't name keeps the default of Strike:
// turned to enemies, no stacks. The macro is variadic because the initializers contain commas.
STRIKE(ActionWpnVelsaDemonSword, .clip = eAnimation::DemonSwordSkill, .faces = Faces::Nobody, .stacked = true)
STRIKE(ActionWpnVelsaEgergencyWhirlWind, .clip = eAnimation::Whirlwind)
STRIKE(ActionWpnMirenneWhirlwind, .clip = eAnimation::Whirlwind)
STRIKE(ActionWpnMirennePhantomKnife, .clip = eAnimation::MirennePhantomKnife, .stacked = true)
STRIKE(ActionWpnDorvaneFireBall, .clip = eAnimation::DorvaneFireBall)
STRIKE(ActionWpnVireskaSword, .clip = eAnimation::VireskaSword, .faces = Faces::Anybody)
STRIKE(ActionWpnBlackDragonSword, .clip = eAnimation::BlackDragonSword, .stacked = true)
STRIKE(ActionWpnSwimSuitSword, .clip = eAnimation::SwimSuitSword)
STRIKE(ActionWpnHalloween, .clip = eAnimation::WSkillHalloween, .faces = Faces::Anybody)

// --- Whirls untouched

class ActionWpnWhirlWind : public WeaponStrike {
  CLASS(ActionWpnWhirlWind, WeaponStrike)
  ActionWpnWhirlWind() : WeaponStrike({.clip = eAnimation::Whirlwind, .faces = Faces::Anybody}) {
    superArmor = Unit::eSuperArmor::None;
  }
  void Begin() override {
    // Set before the clip starts, so that no frame of it finds the owner vulnerable. OnEnd and
    // OnCancel both take it back; a new way out of this action has to do the same, or the owner
    // stays invincible.
    m_owner->TemporaryInvincible = true;
    Super::Begin();
  }
  void OnEnd() override {
    Super::OnEnd();
    m_owner->TemporaryInvincible = false;
    // Belongs to the normal end, after the owner can be hurt again; OnCancel below doesn't ask for
    // it.
    CallFollowUp(option(), eBOAddCallTiming::OnEnd);
  }
  void OnCancel() override {
    Super::OnCancel();
    m_owner->TemporaryInvincible = false;
  }
};
REGISTER_CLASS(ActionWpnWhirlWind)

// --- Passes through enemies

class ActionWpnBrandish : public WeaponStrike {
  CLASS(ActionWpnBrandish, WeaponStrike)
  ActionWpnBrandish() : WeaponStrike({.clip = eAnimation::Brandish}) {}
  void OnEnd() override {
    Super::OnEnd();
    // Takes back the PassEnemies(true) that the subclass below sets in UpdateAction.
    PassEnemies(false);
  }
  void OnCancel() override {
    Super::OnCancel();
    // A cancel can come in the middle of a step, so the step is stopped before enemies block the
    // way again.
    m_owner->StopStepForward();
    PassEnemies(false);
  }
};
REGISTER_CLASS(ActionWpnBrandish)

// Three times, each time at somebody else and beyond him, and then comes to a stand.
class ActionWpnBrivetBrandish : public ActionWpnBrandish {
  CLASS(ActionWpnBrivetBrandish, ActionWpnBrandish)
  void Begin() override {
    // Doesn't call the Begin of WeaponStrike: no clip starts here, as PrepareAttack plays one for
    // each strike.
    ScaleAttacks();
    AimAtTarget();
  }
  Routine UpdateAction() override;

 private:
  static constexpr int32_t kStrikes = 3;
  bool PrepareAttack();
  float distance_ = 0;  // of the step
};
REGISTER_CLASS(ActionWpnBrivetBrandish)

Routine ActionWpnBrivetBrandish::UpdateAction() {
  if (m_endUpdate) co_return;
  // With nobody to strike the action cancels itself, on ActionSystem3 if it runs independently and
  // on the usual system otherwise. The co_return keeps the strikes from starting after that.
  if (!m_owner->GetMainTargetCollider(true)) {
    (IndependentActionSystem ? m_owner->ActionSystem3 : m_owner->actionSystem)->CancelCurrentAction();
    co_return;
  }
  // Stays on over all strikes, until OnEnd or OnCancel.
  PassEnemies(true);
  for (int32_t i = 0; i < kStrikes; ++i) {
    // PrepareAttack has set the length and time of the step. The length can be 0, when a wall is
    // right ahead.
    if (PrepareAttack()) m_owner->OnStepForward(m_aniCutFrameLength, distance_, true, 0, false);
    for (; !reached(m_checkTime, aniLength); m_checkTime += m_owner->fixedDeltaTime())
      co_await nextPhysicsStep();
  }
  co_await seconds(m_owner->PlayAni(eAnimation::BrandishEnd));
}

// False when it strikes where it stands.
bool ActionWpnBrivetBrandish::PrepareAttack() {
  constexpr float kBeyond = 2, kTooNear = 1;
  constexpr uint32_t kWalls = 1u << toNumber(eLayer::Wall) | 1u << toNumber(eLayer::EnvObject);
  const UnitCollider* target = m_owner->GetRandomTargetCollider(false);
  if (target) {
    const Vec3 here = m_owner->object()->worldPosition(), there = target->Owner->object()->worldPosition();
    const Vec3 way = normalized(there - here);
    const Vec3 goal = there + way * kBeyond;
    // With a target 5 away the goal is 2 beyond it, so the step is 7. A wall at 4 shortens it to
    // 4; one at 0.8 is within kTooNear and makes it 0, so he strikes without moving.
    distance_ = length(goal - here);
    const auto wall = physics::ray(here, way, distance_, kWalls);
    if (wall) distance_ = wall->distance <= kTooNear ? 0 : wall->distance;
    // Turned to the goal, which lies on the same line as the target but behind it.
    m_owner->LookAtTarget(goal);
    m_aniCutFrameLength = m_owner->aniEvent->GetCutFrameLength(mCurAni);
    m_checkTime = 0;
  }
  aniLength = m_owner->PlayAniImmediate(mCurAni);
  // The pointer becomes the bool: true if there was a target, even if a wall has cut the step to
  // 0.
  return target;
}

}  // namespace
