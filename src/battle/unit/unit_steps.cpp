// What moves a unit against its will, or a little further than it walks: steps of attacks, pulls and shakes.

#include "battle/actions/ActionSystem.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/Unit.h"
#include "battle/unit/UnitCollider.h"
#include "battle/unit/movement.h"
#include "battle/world/World.h"
#include "core/util/geometry.h"
#include "core/util/layers.h"
#include "engine/math/space.h"
#include "engine/physics/physics.h"

namespace {

using Utility::bit;

// Only the height is dropped; the length isn't restored. A way of (3, 4, 0) is normalized to (0.6,
// 0.8, 0) and leaves (0.6, 0, 0), so a step of length 5 along it covers 3, just the horizontal
// part.
Vec3 flat(const Vec3& v) { return {v.x, 0, v.z}; }

}  // namespace

// --- Steps forward

bool Unit::CanStep() const {
  // holdPositionRef is a count: as long as one holder is left, no step begins, and
  // UpdateStepForward breaks off one that is under way.
  return holdPositionRef <= 0 &&
         (AllowAction == eAllowAction::All || AllowAction == eAllowAction::MoveAndDash);
}

bool Unit::OnStepForward(float remainTime, float dist, bool ignoreTarget, float /*cutFrameLength*/,
                         bool ignoreY) {
  // A step is also refused while the current action is a QTEFromEvade. The caller learns of a
  // refusal by false.
  const ActionBase* action = actionSystem ? actionSystem->peek() : nullptr;
  if (!CanStep() || (action && action->actionCommand == eActionCommand::QTEFromEvade)) return false;
  StepForward step;
  step.IgnoreY = ignoreY;
  step.PosYOnStart = object()->worldPosition().y;
  step.dir = flat(object()->forward());
  // A positive SpeedRateByBuff shortens the time, not the way: at 0.2, half a second becomes 0.4 s
  // for the same distance. At 1 or more no time is left, and UpdateStepForward ends before its
  // first move.
  step.remainTime = remainTime - SpeedRateByBuff * remainTime;
  step.dist = dist;

  const UnitCollider* target = GetMainTargetCollider(false);
  Unit* targetUnit = target ? target->Owner.get() : nullptr;
  // Only a step that would lead past the main target needs care. It either goes through the target
  // or is cut short before it.
  if (dist > 0 && targetUnit && dist > GetDistance(targetUnit)) {
    if (ignoreTarget) {
      // The flag makes StopStepForward undo both changes below; without it the body would stay
      // kinematic and the collider off.
      step.ignoreCollision = true;
      if (rigidBody && !alwaysKinematic) rigidBody->isKinematic = true;
      if (UnitCollider* own = StepCollider()) own->Enable(false);
    } else {
      // The units may overlap a little: with radii of 0.5 and 0.7 the centres end 0.96 apart
      // instead of 1.2, so a target 3 straight ahead gives a step of 2.04.
      const float between = (GetColliderRadius() + targetUnit->GetColliderRadius()) * 0.8f;
      const Vec3 goal = targetUnit->object()->worldPosition() - object()->forward() * between;
      step.dist = length(goal - object()->worldPosition());
    }
  }
  // Step overwrites the event of a step still under way. If that one made the body kinematic, the
  // new event has to take over the duty of undoing it.
  if (rigidBody && rigidBody->isKinematic && !alwaysKinematic) step.ignoreCollision = true;
  Step(step, {});
  return true;
}

void Unit::StartStepForward(Unit* target, float remainTime, float dist) {
  if (!CanStep() || !target) return;
  const Vec3 way = target->object()->worldPosition() - object()->worldPosition();
  // A distance of 0 stands for "up to the target": what lies between both radii, and nothing if
  // they already overlap.
  if (dist == 0) dist = std::max(0.0f, length(way) - GetColliderRadius() - target->GetColliderRadius());
  Step({.dir = flat(normalized(way)), .remainTime = remainTime - SpeedRateByBuff * remainTime, .dist = dist},
       {});
}

void Unit::StartStepForward(float remainTime, const Vec3& dest, Callback<void()> callbackOnEnd) {
  if (!CanStep()) return callbackOnEnd();  // whoever steps to a place waits for it
  // The whole length, height included, goes with a direction that flat() has shortened, so
  // together they give just the horizontal distance to the place.
  const Vec3 way = dest - object()->worldPosition();
  Step({.dir = flat(normalized(way)),
        .remainTime = remainTime - SpeedRateByBuff * remainTime,
        .dist = length(way)},
       std::move(callbackOnEnd));
}

void Unit::StartStepForward(float remainTime, const Vec3& dir, float dist, Callback<void()> callbackOnEnd) {
  // Direction and time are taken as they come, neither flattened nor changed by SpeedRateByBuff.
  // When the unit can't step, the callback isn't called.
  if (CanStep()) Step({.dir = dir, .remainTime = remainTime, .dist = dist}, std::move(callbackOnEnd));
}

void Unit::SetStepForwardRatio(float distRatio, float speedRatio) {
  // Both ratios scale the way of each physics step while the duration stays, so either one at 2
  // doubles the distance. They hold until a step ends in UpdateStepForward, which sets them back
  // to 1.
  m_stepForwardDistRatio_ = distRatio;
  m_stepForwardSpeedRatio_ = speedRatio;
}

UnitCollider* Unit::StepCollider() {
  // A clone without a collider switches that of its owner.
  if (MainCollider) return MainCollider;
  const Unit* owner = cloneOwner;
  return owner ? owner->MainCollider.get() : nullptr;
}

void Unit::Step(const StepForward& step, Callback<void()> callbackOnEnd) {
  // The event must be in place before the routine starts, since the routine reads its time and
  // distance from it.
  m_stepForwardEvt = step;
  restart("UpdateStepForward", UpdateStepForward(std::move(callbackOnEnd)));
}

void Unit::StopStepForward() {
  if (m_stepForwardEvt.ignoreCollision) {
    if (rigidBody && !alwaysKinematic) rigidBody->isKinematic = false;
    if (UnitCollider* own = StepCollider()) own->Enable(true);
  }
  // With the event emptied, a second call finds no ignoreCollision and undoes nothing twice.
  m_stepForwardEvt = {};
  stop("UpdateStepForward");
}

Routine Unit::UpdateStepForward(Callback<void()> callbackOnEnd) {
  const float whole = m_stepForwardEvt.remainTime;
  // The wait stands in the loop's header, so a paused frame also waits for the next physics step
  // but adds no time.
  for (float elapsed = 0;; co_await nextPhysicsStep()) {
    // Being held ends the step early, yet the clean-up and the callback below still follow.
    if (holdPositionRef > 0) break;
    if (isPauseFrame) continue;
    elapsed += time::kPhysicsStep;
    if (elapsed >= whole - 0.0001f) break;  // steps add up to a little less
    // A distance of 2 in 0.5 s gives 0.08 for a fixedDeltaTime() of 0.02. The division is sound
    // because the check above has already left the loop for a time of 0.
    UpdateStepForwardPosition(m_stepForwardEvt.dist * m_stepForwardDistRatio_ * fixedDeltaTime() *
                              m_stepForwardSpeedRatio_ / whole);
  }
  co_await nextPhysicsStep();
  StopStepForward();  // this stretch goes on to its end
  SetStepForwardRatio(1, 1);
  if (rigidBody) rigidBody->mass = m_originalMass;
  callbackOnEnd();
}

void Unit::UpdateStepForwardPosition(float way) {
  const Vec3 start = object()->worldPosition();
  Vec3 end = OnLine(start + m_stepForwardEvt.dir * way);
  // One NaN or infinite part makes the whole product so; such a place must not reach the object.
  if (!std::isfinite(dot(end, end))) return;

  if (IsCollisionWall(start, end)) {
    const World* world = World::Instance();
    if (!world || !world->IsOpenSlopeMap) return;
    // On an open slope map, what looks like a wall may be rising ground: the unit is put on the
    // floor found straight below height 30, or stays where it is if there is none.
    if (const auto ground =
            physics::ray({end.x, 30, end.z}, {0, -1, 0}, physics::kEndless, bit(eLayer::Floor)))
      object()->setWorldPosition(ground->point);
    return;
  }
  // Physics doesn't hold back a kinematic body or an object without one, so walls have to be
  // checked here.
  if (!rigidBody || rigidBody->isKinematic) end = CheckCollisionWall(start, end);
  // Comes last, so that neither OnLine nor the wall check can change the kept height.
  if (m_stepForwardEvt.IgnoreY) end.y = m_stepForwardEvt.PosYOnStart;
  object()->setWorldPosition(end);
}

bool Unit::IsBeforeGround(float dist) const {
  constexpr uint32_t kGround = bit(eLayer::Wall) | bit(eLayer::Floor) | bit(eLayer::EnvObject);
  const Vec3 feet = object()->worldPosition();
  // The ray starts 0.1 above the feet so that it doesn't begin inside the floor, and is longer by
  // as much: for a dist of 1 it still reaches 1 below them. The sphere finds what is beside the
  // feet.
  return physics::ray(feet + Vec3{0, 0.1f, 0}, {0, -1, 0}, dist + 0.1f, kGround) ||
         !physics::inSphere(feet, dist * 0.5f, kGround).empty();
}

// --- Pulled

void Unit::Dragged(Unit* attacker, float speed) {
  if (IsImmunePulling() || curHp <= 0 || !attacker || !cmptMovement) return;
  const ActionBase* action = actionSystem ? actionSystem->peek() : nullptr;
  if (action && action->actionCommand == eActionCommand::Appear) return;
  if (actionSystem) actionSystem->CancelCurrentAction();
  SetKinematicRigidBody(true, false);
  // The goal is worked out once, at the start; an attacker who moves on doesn't take it along.
  restart("UpdateDragging", UpdateDragging(GetTargetCapsuleEdgePos(attacker), speed));
}

void Unit::EndDragged() { SetGroundedRigidBody(); }

Routine Unit::UpdateDragging(Vec3 dest, float speed) {
  while (speed > 0 && curHp > 0) {
    const Vec3 place = object()->worldPosition();
    const Vec3 goal = OnLine(dest);  // beside a line nobody arrives
    // With 0.3 left and a step of 0.02 s the speed is capped at 15, which arrives exactly.
    const float rest = Utility::GetDistanceWithoutY(place, goal), step = fixedDeltaTime();
    if (rest <= 0.2f) break;
    // No further than the rest of the way, or the fastest would swing to and fro.
    if (step > 0) cmptMovement->UpdatePosition(goal - place, std::min(speed, rest / step), false);
    co_await nextPhysicsStep();
  }
  co_await nextPhysicsStep();
  // Who died on the way isn't put back on the ground here.
  if (curHp > 0) EndDragged();
}

// --- Shaken

// A unit without animations trembles as a whole, others only their model.
void Unit::Shake() {
  if (shakeDuration <= 0) shakeDuration = 0.1f;
  // A new shake during a running one keeps the first place; otherwise a trembling position would
  // become the one to return to.
  if (!placeBeforeShake_) placeBeforeShake_ = aniEvent ? Vec3{} : object()->worldPosition();
  restart("UpdateShake", UpdateShake());
}

void Unit::ShakeTo(const Vec3& place) {
  if (aniEvent)
    aniEvent->object()->setPosition({place.x, 0, place.z});
  else
    object()->setWorldPosition(place);
}

Routine Unit::UpdateShake() {
  for (float elapsed = 0; elapsed < shakeDuration; elapsed += time::delta()) {
    // Each offset starts from the kept place, so they don't add up and the unit can't drift away.
    ShakeTo(*placeBeforeShake_ + randomInSphere() * (shakeSpeed * 0.2f));
    co_await nextFrame();
  }
  ShakeTo(*placeBeforeShake_);
  // Emptied only after the return, so that the next Shake takes the place anew.
  placeBeforeShake_.reset();
  RemoveHitTarget();
}
