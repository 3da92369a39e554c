/*
 * Drives a boss made of two units, where the body is the child of the legs. For an attack the body
 * leaves its parent in the scene, and goes back to the remembered local place when the attack ends
 * or is cancelled. The legs turn towards the target in limited steps, but not while the body
 * attacks. The threat is separate: one clip, played facing the target.
 */
#include "battle/enemy/actions/pier_legs.h"

#include "battle/actions/ActionSystem.h"
#include "battle/enemy/EnemyParts.h"
#include "battle/player/Player.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/world/World.h"
#include "engine/math/space.h"

REGISTER_CLASS(ActionTBossAttack)
REGISTER_CLASS(ActionTBossLegFollowTarget)
REGISTER_CLASS(ActionThreat)

// --- The upper body

void ActionTBossAttack::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  // The command comes from a field, so one class can serve several attacks that differ in
  // actionCmd and ani.
  actionCommand = actionCmd;
}

void ActionTBossAttack::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  aniLength = m_owner->PlayAni(ani);
  if (auto* body = dynamic_cast<EnemyParts*>(m_owner.get())) body->ActiveConstraints(false);
  // Without a parent m_ownerParentTransform_ stays null, and Attach then only switches the
  // constraints back on.
  if (!m_owner->parent) return;
  m_ownerParentTransform_ = m_owner->object()->parent();
  // Place and turn are relative to the parent, so they must be read before setParent cuts the tie.
  place_ = m_owner->object()->position();
  turn_ = m_owner->object()->rotation();
  m_owner->object()->setParent(nullptr);
}

Routine ActionTBossAttack::UpdateAction() {
  for (; !reached(m_checkTime, aniLength); m_checkTime += m_owner->fixedDeltaTime())
    co_await nextPhysicsStep();
}

void ActionTBossAttack::Attach() {
  if (auto* body = dynamic_cast<EnemyParts*>(m_owner.get())) body->ActiveConstraints(true);
  // Emptying the field makes a second call harmless: it finds no bone and leaves the place alone.
  SceneObject* bone = std::exchange(m_ownerParentTransform_, nullptr);
  if (!bone) return;
  m_owner->object()->setParent(bone);
  m_owner->object()->setPlace(place_, turn_, m_owner->object()->scale());  // the legs moved meanwhile
}

void ActionTBossAttack::OnEnd() {
  Super::OnEnd();
  Attach();
}
void ActionTBossAttack::OnCancel() {
  if (m_owner->aniEvent) m_owner->aniEvent->StopEffects();
  Super::OnCancel();
  Attach();
}

// --- The legs

void ActionTBossLegFollowTarget::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = eActionCommand::TBossLegFollowTarget;
}

Routine ActionTBossLegFollowTarget::UpdateAction() {
  const UnitCollider* collider = m_owner->GetMainTargetCollider(true);
  const World* world = World::Instance();
  // The player stands in only if there is no target collider at all. A collider without an owner
  // gives no target, and the legs stay.
  const Unit* target = collider ? collider->Owner.get()
                       : world  ? static_cast<Unit*>(world->Player.get())
                                : nullptr;
  const Unit* body = m_owner->child;
  if (!target || (body && body->actionSystem && body->actionSystem->IsCurrentAnyAttackAction())) co_return;

  const Vec3 way = target->object()->worldPosition() - m_owner->object()->worldPosition();
  const float angle = signedAngle(m_owner->object()->forward(), way, {0, 1, 0});
  // With 45 degrees at most, an angle of 20 is ignored, 30 is turned in full, and 100 is cut to
  // 45, which leaves the rest for a later run.
  if (std::abs(angle) <= MaxAngle / 2) co_return;
  aniLength = m_owner->PlayAniImmediate(angle < 0 ? eAnimation::TurnLeft : eAnimation::TurnRight);
  const float yaw = m_owner->object()->worldRotation().toEuler().y + clamp(angle, -MaxAngle, MaxAngle);
  const Quat goal = Quat::euler({0, yaw, 0});
  for (; !reached(m_checkTime, aniLength); m_checkTime += m_owner->fixedDeltaTime()) {
    // A share of what is left, not a fixed angle: at steps of 0.02 seconds and a speed of 5 it is
    // a tenth. The turn slows towards its goal and stops with the clip, even if a little remains.
    const float part = clamp(RotateSpeed * m_owner->fixedDeltaTime(), 0, 1);
    m_owner->object()->setWorldRotation(slerp(m_owner->object()->worldRotation(), goal, part));
    co_await nextPhysicsStep();
  }
}

// --- A threat

void ActionThreat::Init(int32_t id, const SkillRows& skills) {
  Super::Init(id, skills);
  actionCommand = eActionCommand::Threat;
}

void ActionThreat::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  const UnitCollider* target = m_owner->GetMainTargetCollider(true);
  // Without a target no clip plays, and the length of an earlier one must not linger.
  aniLength = 0;
  if (!target || !target->Owner) return;
  LookAtTarget(target->Owner);
  Play(eAnimation::Threat);
}
