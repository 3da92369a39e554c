/*
 * Moves a unit step by step: walking and being pulled go through MoveTo, a jump adds its height to
 * the rigid body, and turning blends towards a direction. UpdateJump adds up speed_ from
 * gravityAcc_, which slow and fast falling change and a delayed routine sets back to 1. A jump
 * begins with one of the Start methods and is over when UpdateJump finds the unit on the ground.
 */
#include "battle/unit/movement.h"

#include "assets/config/battle_config.h"
#include "battle/unit/Unit.h"
#include "core/enums/stages.h"
#include "core/util/geometry.h"
#include "engine/math/space.h"
#include "engine/physics/physics.h"
#include "state/GameInfo.h"

REGISTER_CLASS(CmptBase)
REGISTER_CLASS(CmptMovement)
REGISTER_CLASS(CmptJump)
REGISTER_CLASS(CmptRotateByDirection)

void CmptBase::ResetOwner() { m_owner = get<Unit>(); }

// --- Walking

void CmptMovement::UpdatePosition(const Vec3& dir, float speed, bool freezeYPos) {
  if (!m_owner || m_owner->holdPositionRef > 0) return;
  // Only the heading of dir counts, not its length: speed 6 in a step of 0.02 seconds is 0.12
  // metres.
  Vec3 way = normalized(dir) * (speed * m_owner->fixedDeltaTime());
  const RigidBody* body = m_owner->rigidBody;
  const bool isFree = body && !body->isKinematic;
  if (isFree && freezeYPos) way.y = 0;
  m_owner->MoveTo((isFree ? body->position() : object()->worldPosition()) + way);
}

void CmptMovement::PullTo(const Vec3& center) {
  if (!m_owner) return;
  m_owner->StopStepForward();
  const Vec3 place = object()->worldPosition();
  const float speed = std::max(battleConfig().BlackholeMinSpeed, m_owner->speed * 1.2f);
  const float way = Utility::GetDistanceWithoutY(center, place);
  // The cap keeps the pull from overshooting the centre: from 0.1 metres away with a step of 0.02
  // seconds the speed is at most 5.
  UpdatePosition(Utility::GetDirWithoutY(center, place), std::min(speed, way / time::kPhysicsStep), false);
}

// --- Jumping

void CmptJump::onCreated() {
  Super::onCreated();
  originalJumpPower = m_jumpPower;
  originalSlowFallingDuration_ = m_slowFallingDuration;
}

void CmptJump::Init(bool enableSlowFalling, float slowFallingDuration) {
  isHolding = false;
  jumping_ = true;
  slowFalling_ = enableSlowFalling;
  m_slowFallingDuration = slowFallingDuration != 0 ? slowFallingDuration : originalSlowFallingDuration_;
  // Waiting routines of an earlier jump are stopped, here and below, or they would change this
  // one's hold or gravity midway.
  stop("StopHolding");
  InitPos();
  if (m_owner) m_owner->SetFloatingRigidBody();
  stop("RestoreGravity");
}

void CmptJump::InitPos() {
  gravityAcc_ = 1;
  speed_ = 0;
}

void CmptJump::StartJump(bool enableSlowFalling, float slowFallingDuration) {
  Init(enableSlowFalling, slowFallingDuration);
  speed_ += m_jumpPower;
}

void CmptJump::StartJump(float jumpPower, bool enableSlowFalling, float slowFallingDuration) {
  m_jumpPower = jumpPower;
  StartJump(enableSlowFalling, slowFallingDuration);
}

void CmptJump::StartShortJump(float shortJumpPowerRatio, bool enableSlowFalling, float slowFallingDuration) {
  Init(enableSlowFalling, slowFallingDuration);
  speed_ += m_jumpPower * shortJumpPowerRatio;
}

void CmptJump::StartBounding(float shortJumpPowerRatio) {
  if (jumping_) return Holding(0);
  Init(false, 0);
  speed_ += m_jumpPower * (shortJumpPowerRatio > 0 ? shortJumpPowerRatio : m_shortJumpPowerRatio);
}

void CmptJump::UpdateJump() {
  if (!m_owner) return;
  if (m_owner->isGrounded) {
    jumping_ = false;
    // A power given to StartJump counts for one jump; landing brings back the one kept in
    // onCreated.
    m_jumpPower = originalJumpPower;
    return;
  }
  if (isHolding) return;

  const float step = m_owner->fixedDeltaTime();
  speed_ += physics::kGravity.y * gravityAcc_ * step;
  if (speed_ < 0 && !m_owner->isFalling) {
    m_owner->SetFallingRigidBody(false);
    if (slowFalling_) StartSlowFalling();
  } else if (speed_ >= 0 && m_jumpPower != 0) {
    // With power 15 and speed 6 this is 0.6; at speed 0 it is 1.
    highest = 1 - speed_ / m_jumpPower;
  }
  if (RigidBody* body = m_owner->rigidBody) body->moveTo(body->position() + Vec3{0, speed_ * step, 0});
}

void CmptJump::SetFastFall() {
  slowFalling_ = false;
  gravityAcc_ = m_fastFallGravityRatio;
  // Or a slow fall begun earlier would set gravity back to 1 in the middle of the fast one.
  stop("RestoreGravity");
}

void CmptJump::EnableSlowFalling(bool enable, float slowFallingDuration) {
  slowFalling_ = enable;
  m_slowFallingDuration = slowFallingDuration != 0 ? slowFallingDuration : originalSlowFallingDuration_;
  StartSlowFalling();
}

void CmptJump::StartSlowFalling() {
  gravityAcc_ = m_slowFallingRatio;
  restart("RestoreGravity", RestoreGravity());
  // The slow fall starts from rest, so the unit hangs almost still until RestoreGravity ends it.
  speed_ = 0;
}

Routine CmptJump::RestoreGravity() {
  co_await seconds(m_slowFallingDuration);
  gravityAcc_ = 1;
}

void CmptJump::Holding(float duration) {
  isHolding = true;
  restart("StopHolding", StopHolding(duration));
}

Routine CmptJump::StopHolding(float duration) {
  co_await seconds(duration);
  isHolding = false;
}

// --- Turning

void CmptRotateByDirection::Init(const Vec3& rot) { before_ = Quat::euler(rot); }

void CmptRotateByDirection::UpdateRotation(const Vec3& dir, bool rotImmediate, float lerpSpeed) {
  if (dir == Vec3{} || !m_owner) return;
  Quat goal = Quat::lookRotation(normalized(dir));
  if (object()->layer() == toNumber(eLayer::Player)) {  // players never look up or down
    // Without x and z only the turn about the upright axis is left, and the quaternion must be
    // brought back to length 1.
    goal.x = goal.z = 0;
    goal = normalized(goal);
  }
  if (rotImmediate)
    t_ = 1;
  else if (angleBetween(before_, goal) <= 1)
    t_ = 0;  // it is there; the next turn begins from here
  else
    t_ += m_owner->fixedDeltaTime() * lerpSpeed;

  // before_ has already moved and t_ grows as well: at 0.1 a call the shares are 0.1, 0.2, 0.3 of
  // what is left, so a turn begins gently and is done by about the tenth call.
  before_ = lerpTurn(before_, goal, clamp01(t_));
  RigidBody* body = m_owner->rigidBody;
  body && !body->isKinematic ? body->turnTo(before_) : object()->setWorldRotation(before_);
}

void CmptRotateByDirection::LookAtTarget(const Vec3& pos, float lerpSpeed) {
  restart("UpdateLookAt", UpdateLookAt(pos, lerpSpeed));
}

Routine CmptRotateByDirection::UpdateLookAt(Vec3 pos, float lerpSpeed) {
  pos.y = object()->worldPosition().y;
  before_ = object()->worldRotation();
  t_ = 0;
  do {
    UpdateRotation(pos - object()->worldPosition(), false, lerpSpeed);
    // t_ is 0 when the goal is within one degree or the direction is zero, and 1 or more when the
    // turn is complete.
    if (t_ == 0 || t_ >= 1) co_return;
    co_await nextPhysicsStep();
  } while (true);
}

Vec3 PlaceOf(const Unit& unit) { return unit.object()->worldPosition(); }
