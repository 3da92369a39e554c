/*
 * Carries a unit along a level line to a spot just behind its main target, unharmed on the way.
 * OnStart picks the target and has Aim work out mDir and mDistance_, which UpdateAction then uses
 * up in physics steps. With no target OnStart queues the Defence command instead, and UpdateAction
 * leaves at once.
 */
#include "battle/actions/move/ActionTeleport.h"

#include "battle/actions/ActionSystem.h"
#include "battle/actions/move/ActionDash.h"
#include "battle/unit/UnitCollider.h"
#include "core/util/layers.h"
#include "engine/physics/physics.h"

REGISTER_CLASS(ActionTeleport)

void ActionTeleport::Init(int32_t tableId, const SkillRows& listAddCharSkillParam) {
  Super::Init(tableId, listAddCharSkillParam);
  actionCommand = eActionCommand::Teleport;
  conditionActionCommand = {eActionCommand::Defence};
  cancelActionCommand = {eActionCommand::Defence};
}

void ActionTeleport::OnStart(ActionParamPtr param) {
  Super::OnStart(std::move(param));
  PassEnemies(true);
  const bool inAir = !m_owner->isGrounded;
  if (inAir) m_owner->SetFallingRigidBody(true);
  mTargetCollider_ = m_owner->GetMainTargetCollider(true);
  if (!mTargetCollider_) return SetNextAction(eActionCommand::Defence);

  SetNextAction(eActionCommand::None);  // it may have been called off without a target
  ShowSkillNames({m_data});
  m_owner->LookAtTarget(mTargetCollider_->GetCenterPos());
  Aim();
  m_owner->PlayAniImmediate(inAir ? eAnimation::AirDash : eAnimation::Dash);
}

void ActionTeleport::Aim() {
  constexpr uint32_t kWalls = 1u << toNumber(eLayer::Wall) | 1u << toNumber(eLayer::EnvObject);
  const SceneObject* target = mTargetCollider_->Owner->object();
  const Vec3 here = m_owner->object()->worldPosition();
  // One unit behind the target: one at z 5 that faces +z gives a goal at z 4. The height is then
  // set to the owner's own.
  Vec3 goal = target->worldPosition() - target->forward();
  goal.y = here.y;
  mDistance_ = length(goal - here);
  mDir = normalized(goal - here);
  const auto wall = physics::ray(here, mDir, mDistance_, kWalls);
  // A wall within 1 unit leaves no way to go, and UpdateAction only waits until Duration has
  // passed.
  if (wall) mDistance_ = wall->distance <= 1 ? 0 : wall->distance;
}

Routine ActionTeleport::UpdateAction() {
  if (!mTargetCollider_) co_return;
  m_owner->TemporaryInvincible = true;
  // A distance of 6 in 0.15 s at steps of 0.02 s gives 0.8 a step: seven full ones and a last one
  // of 0.4. The max keeps a Duration of zero from dividing by zero.
  const float step = mDistance_ * time::kPhysicsStep / std::max(Duration, time::kPhysicsStep);
  for (float left = mDistance_; left > 0 || !reached(m_checkTime, Duration); co_await nextPhysicsStep()) {
    m_checkTime += time::kPhysicsStep;
    m_owner->MoveTo(m_owner->rigidBody->position() + mDir * std::min(left, step));
    left = std::max(0.0f, left - step);
  }
  m_owner->TemporaryInvincible = false;
}

void ActionTeleport::EndChain() {
  if (auto* dash = m_owner->actionSystem->GetAction<ActionDash>(eActionCommand::Defence))
    dash->InitChainCount();
}

void ActionTeleport::OnEnd() {
  Super::OnEnd();
  EndChain();
  if (mTargetCollider_) m_owner->LookAtTarget(mTargetCollider_->GetCenterPos());
}

void ActionTeleport::OnCancel() {
  Super::OnCancel();
  EndChain();
  // A cancelled UpdateAction doesn't get to its own last line, so this is switched off here too.
  m_owner->TemporaryInvincible = false;
}
