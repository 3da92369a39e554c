// How projectiles fly. Each kind says what its values mean.
//
// A step follows each physics step, the first one comes at once. The step that ends the flight still moves
// it, so that it arrives.

#include "battle/projectiles/projectile_flight.h"
#include "core/util/geometry.h"
#include "core/util/numbers.h"
#include "engine/math/random.h"
#include "engine/physics/physics.h"

Routine Projectile::Fly(Step step) {
  while (GoesOn()) {
    step(owner->fixedDeltaTime());
    co_await nextPhysicsStep();
  }
  const bool diesWithOwner = type == eType::Effect && !IsOwnerAlive();
  Hide(false, diesWithOwner);
}

bool Projectile::GoesOn() const {
  if (!IsOwnerAlive()) return false;
  if (type == eType::AnimationOnTarget) return flight_->time < duration;  // whatever it hits
  return !m_endUpdate && (type != eType::TargetListHoming || !flight_->targets.empty());
}

auto Projectile::BeginFlight() -> Step {
  switch (type) {
    case eType::Forward: return UpdateForward();
    case eType::Parabola: return UpdateParabola();
    case eType::Zigzag: return UpdateZigzag();
    case eType::Effect: return UpdateEffect();
    case eType::AnimationOnTarget: return UpdateAnimationOnTarget();
    case eType::Homing: return UpdateHoming();
    case eType::TargetListHoming: return UpdateTargetListHoming();
    case eType::Stay: break;
  }
  return {};
}

// --- What they share

void Projectile::PlaceAt(const Vec3& place) {
  object()->setWorldPosition(place);
  flight_->sweptTo = place;
}

void Projectile::MoveTo(const Vec3& place) {
  flight_->body->moveTo(place);
  CheckRaycastCollision();
}

void Projectile::Advance(float seconds, float wholeTime) {
  Flight& f = *flight_;
  f.time += wholeTime > 0 ? seconds / wholeTime : 1;
  f.t = smoothStep(0, 1, f.time);
}

SceneObject* Projectile::LaunchBone() const {
  return owner->aniEvent ? owner->aniEvent->GetBoneByName(flight_->info.boneName) : nullptr;
}

// Its target, or a place before its owner.
Vec3 Projectile::AimedPoint() const {
  if (const UnitCollider* target = flight_->target) return target->GetCenterPos();
  return owner->object()->worldPosition() + owner->object()->forward() * 3;
}

static Vec3 turned(const Vec3& direction, const SceneObject& axes, const Vec3& degrees) {
  return Quat::angleAxis(degrees.x, axes.right()) * (Quat::angleAxis(degrees.y, axes.up()) * direction);
}

static bool isLiving(const UnitCollider* target) {
  return target && target->Owner && target->Owner->IsActivate() && target->Owner->curHp > 0;
}

// --- Straight ahead: value1 metres in its duration

auto Projectile::UpdateForward() -> Step {
  const sProjectileInfo& info = flight_->info;
  const SceneObject& unit = *owner->object();
  const SceneObject* bone = ToTarget ? nullptr : LaunchBone();
  Vec3 direction = bone ? bone->forward() : unit.forward();
  if (info.useAddRotOnFire && !ToTarget) direction = turned(direction, unit, info.addedRotOnFire);
  if (info.ignoreYAxis) direction.y = 0;
  const Vec3 from = flight_->rootPos, way = direction * value1;
  PlaceAt(from);
  return [this, from, way](float seconds) {
    Advance(seconds, duration);
    if (flight_->t >= 1) m_endUpdate = true;
    MoveTo(from + way * onCurve(ease, flight_->t));
  };
}

// --- Thrown onto the ground, 5 times value1 away and value1 high, at 10 times value2 metres a second

auto Projectile::UpdateParabola() -> Step {
  const sProjectileInfo& info = flight_->info;
  const SceneObject* bone = LaunchBone();
  const SceneObject& axes = bone ? *bone : *owner->object();
  Vec3 direction = axes.forward();
  if (info.useAddRotOnFire) direction = turned(direction, axes, info.addedRotOnFire);
  const Vec3 from = flight_->rootPos, ground = owner->posOnGround;
  Vec3 to = ground + direction * (value1 * 5);
  to.y = ground.y;
  if (value2 == 0) value2 = 1;
  duration = Utility::GetDistanceWithoutY(owner->object()->worldPosition(), to) / (value2 * 10);
  PlaceAt(from);
  return [this, from, to](float seconds) {
    Advance(seconds, duration);
    if (flight_->t >= 1) m_endUpdate = true;
    const Vec3 top = (from + to) * 0.5f + Vec3{0, value1, 0};
    MoveTo(Utility::Bezier(from, top, to, flight_->t));
  };
}

// --- Back over its owner's shoulder, then in a bow to where the target was: value1 metres a second, in the
// end times `accel`; value2 is how wide the bow is, the duration that of the turn

auto Projectile::UpdateZigzag() -> Step {
  const SceneObject& unit = *owner->object();
  const auto side = static_cast<float>(random::inclusive(-1, 1));
  const Vec3 launch = normalized(Vec3{0, 1, 0} - unit.forward() + unit.right() * side) * value2;
  PlaceAt(flight_->rootPos);
  return [this, launch, goal = AimedPoint(), toGoal = Vec3{}, speed = value1,
          elapsed = 0.0f](float seconds) mutable {
    constexpr float kLongest = 3;
    elapsed += seconds;
    if (elapsed >= kLongest) m_endUpdate = true;
    Advance(seconds, duration);
    const float t = flight_->t;
    if (t < 1)
      toGoal = normalized(goal - position());
    else
      object()->setWorldRotation(Quat::lookRotation(toGoal));
    const Vec3 velocity = (launch * (1 - t) + toGoal * t) * speed;
    speed = value1 * (1 + (accel - 1) * onCurve(ease, t));
    MoveTo(position() + velocity * time::kPhysicsStep);
  };
}

// --- An effect of its duration, where it began or with the bone, or with its owner

auto Projectile::UpdateEffect() -> Step {
  PlaceAt(flight_->rootPos);
  return [this](float seconds) {
    Flight& f = *flight_;
    Advance(seconds > 0 ? seconds : time::kPhysicsStep, duration);
    if (f.t >= 1) m_endUpdate = true;
    if (!f.info.attach) return;
    const SceneObject& unit = *owner->object();
    const SceneObject* bone = LaunchBone();
    const Quat turn = f.info.followParentRot ? unit.worldRotation() : Quat{};
    f.parentRot = turn.toEuler();
    f.rootPos = (bone ? *bone : unit).worldPosition() + turn * f.info.addedPosition;
    f.body->moveTo(f.rootPos);
    main->setWorldRotation(Quat::euler(f.parentRot + f.info.addedRotation));
  };
}

// --- An animation on the target, which it doesn't follow

auto Projectile::UpdateAnimationOnTarget() -> Step {
  constexpr uint32_t kFloor = 1u << toNumber(eLayer::Floor);
  Vec3 place = AimedPoint();
  if (onGround)
    if (const auto floor = physics::ray(place, {0, -1, 0}, physics::kEndless, kFloor))
      place.y = floor->point.y + 0.01f;
  PlaceAt(place);
  return [this](float seconds) {
    flight_->time += seconds;
    if (flight_->animation && owner->aniEvent) flight_->animation->setSpeed(0, owner->aniEvent->aniSpeed());
  };
}

// --- After one target: value1 metres a second, aiming anew every value2 seconds, for its duration if it has
// one

auto Projectile::UpdateHoming() -> Step {
  Flight& f = *flight_;
  PlaceAt(f.rootPos);
  if (homingRandomTarget || !f.target) f.target = owner->GetRandomTargetCollider(false);
  if (!f.target) return {};

  const SceneObject& unit = *owner->object();
  Vec3 start = unit.forward();
  if (prepareHoming) {
    const auto part = [] { return static_cast<float>(random::inclusive(0, 2)) * 0.7f; };
    const float side = random::inclusive(0, 1) == 0 ? -1.0f : 1.0f;
    start += Vec3{0, part(), 0};
    start += unit.right() * (side * part());
  }
  Vec3 aim = normalized(f.target->GetCenterPos() - position());
  return [this, start, aim, elapsed = 0.0f, sinceAim = 0.0f](float seconds) mutable {
    elapsed += seconds;
    sinceAim += seconds;
    if (duration > 0 && elapsed >= duration) m_endUpdate = true;
    constexpr float kTurn = 0.5f;  // seconds from the one direction to the other
    Advance(seconds, kTurn);
    const float t = flight_->t;
    Vec3 direction = start;
    if (isLiving(flight_->target)) {
      const Vec3 toTarget = normalized(flight_->target->GetCenterPos() - position());
      if (sinceAim >= value2) {
        aim = toTarget;
        sinceAim = 0;
      }
      direction = normalized(start * (1 - t) + aim * t);
      main->setWorldRotation(Quat::lookRotation(toTarget));
    } else if (t >= 1) {
      m_endUpdate = true;
    }
    MoveTo(position() + direction * (value1 * seconds));
  };
}

// --- From target to target: value1 metres a second, for its duration if it has one

auto Projectile::UpdateTargetListHoming() -> Step {
  Flight& f = *flight_;
  Vec3 offset;
  float delay = 0;
  if (addRandomPos) {
    offset = {Utility::GetRandom(-0.5f, 0.5f, 10), Utility::GetRandom(-0.5f, 0.5f, 10)};
    delay = Utility::GetRandom(0, 0.3f, 10);
  }
  PlaceAt(f.rootPos + offset);
  f.targets = owner->GetTargetColliderList(true);
  if (f.targets.empty()) return {};
  owner->SortTargetColliderListByNearDistance(f.targets);
  f.target = f.targets.front();
  return [this, delay, elapsed = 0.0f](float seconds) mutable {
    if (delay > 0) {
      delay -= time::kPhysicsStep;
      return;
    }
    elapsed += seconds;
    if (duration > 0 && elapsed >= duration) m_endUpdate = true;
    Flight& f = *flight_;
    if (f.target) {
      const Vec3 way = f.target->GetCenterPos() - position();
      if (way.x != 0 || way.z != 0) object()->setWorldRotation(Quat::lookRotation({way.x, 0, way.z}));
      MoveTo(position() + normalized(way) * (value1 * seconds));
    }
    if (isLiving(f.target)) return;
    std::erase(f.targets, f.target);
    if (f.targets.empty()) return;
    owner->SortTargetColliderListByNearDistance(f.targets);
    f.target = f.targets.front();
  };
}
