// What a projectile touches, and what comes of it.

#include "battle/projectiles/PassedByProjectiles.h"
#include "battle/projectiles/projectile_flight.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/World.h"
#include "core/util/layers.h"
#include "engine/physics/physics.h"

using Utility::bit;

template <class T>
static bool contains(const std::vector<Ref<T>>& list, const T* one) {
  return std::find(list.begin(), list.end(), one) != list.end();
}

// --- What counts

bool Projectile::CheckLayer(uint32_t enemyLayer, int32_t colliderLayer) const {
  // Shots of the player also meet objects of the scenery, but only with enableLayerEnemy, since
  // the bit is added to the enemy's.
  if (owner->object()->tag == "Player") enemyLayer |= bit(eLayer::EnvObject);
  const uint32_t layers = (enableLayerEnemy ? enemyLayer : 0) | (enableLayerFloor ? bit(eLayer::Floor) : 0) |
                          (enableLayerWall ? bit(eLayer::Wall) : 0);
  // The shift binds tighter than the &, so this tests a single bit: layer 3 asks for the value 8.
  return layers & 1u << colliderLayer;
}

bool Projectile::Meets(const Collider& other) const {
  const int32_t layer = other.object()->layer();
  // The owner is tested first because CheckLayer reads it unasked. What lies on the projectile's
  // own layer is left out, other shots on it included.
  return owner && layer != object()->layer() &&
         CheckLayer(Utility::GetEnemyLayer(owner->object()->layer()), layer);
}

static bool isPassed(const SceneObject& object) {
  for (const auto& component : object.components())
    if (dynamic_cast<const PassedByProjectiles*>(component.get())) return true;
  return false;
}

// Where it can be damaged, else none.
UnitCollider* Projectile::Victim(const SceneObject& hitObj) const {
  if (!Utility::IsEnemyLayer(owner->object()->layer(), hitObj.layer())) return nullptr;
  auto* collider = hitObj.get<UnitCollider>();
  const Unit* unit = collider ? collider->Owner.get() : nullptr;
  return unit && unit->charType != eCharacterType::Figure ? collider : nullptr;
}

// --- On its way

// A fast one would pass by what lies between two steps. Only what ends its flight holds it, and the ground.
void Projectile::CheckRaycastCollision() {
  Flight& f = *flight_;
  const Vec3 from = f.sweptTo, to = position(), way = to - from;
  // Moved on before the returns below, so a stretch flown with the box off isn't searched later.
  f.sweptTo = to;
  if (!f.box || !f.box->enabled()) return;
  const Vec3 half = f.box->shape().half;
  const float extent = std::min({half.x, half.y, half.z});
  // Short steps are left to the trigger events. With half sizes 0.5, 0.2 and 1 the limit is 0.2: a
  // step of 0.15 returns here, one of 0.3 is searched.
  if (length(way) <= extent) return;

  uint32_t layers = 0;
  for (int32_t layer = 0; layer < SceneObject::kLayerCount; ++layer)
    if (layer != object()->layer() && CheckLayer(Utility::GetEnemyLayer(owner->object()->layer()), layer))
      layers |= 1u << layer;
  const uint32_t number = f.number;
  // A hit may fire this projectile again or switch its box off; the remaining hits then belong to
  // a flight that is over.
  const auto isOver = [&] { return f.number != number || !f.box->enabled(); };

  const auto met = physics::rayAll(from, way, length(way), layers);
  for (const physics::Hit& hit : met) {
    constexpr float kDepth = 0.1f;  // of its size; so it still touches what it hits
    // Set back from the point by nine tenths of the smallest half size: with 0.2 the centre stands
    // 0.18 before it, and the box reaches 0.02 in.
    if (!passEnemy) f.body->moveTo(hit.point - normalized(way) * (extent * (1 - kDepth)));
    const bool isGround = (bit(eLayer::Floor) | bit(eLayer::Wall)) & 1u << hit.collider->object()->layer();
    const bool counts = Touch(*hit.collider);
    if (isOver()) return;
    // Ground holds it even when the touch didn't count, for instance because it was struck before.
    // A unit holds it only if the hit ended the flight.
    if (!passEnemy && (isGround || (counts && m_endUpdate))) {
      f.sweptTo = position();
      return;
    }
  }
  // Nothing held it, so it goes to the end of its step after all, which undoes the placing at each
  // hit in the loop.
  f.body->moveTo(to);
  if (!met.empty()) return;
  // The ray is only a line through the centre. When it met nothing, the whole box is tried at the
  // end of the step for what lies beside that line.
  for (Collider* other : physics::inBox(to, half, main->worldRotation(), layers)) {
    Touch(*other);
    if (isOver()) return;
  }
}

// --- Hitting once

void Projectile::onTriggerBegin(Collider& other) { Touch(other); }

// Whether it was hit.
bool Projectile::Touch(Collider& other) {
  if (damageType != eDamageType::Once || !Meets(other)) return false;
  SceneObject* hitObj = other.object();
  const Unit* unit = hitObj->get<Unit>();
  // A dead unit doesn't stop a shot; it flies through to whoever stands behind.
  if ((unit && unit->curHp <= 0) || isPassed(*hitObj)) return false;
  OnHit(hitObj);
  return true;
}

void Projectile::OnHit(SceneObject* hitObj) {
  Flight& f = *flight_;
  auto* collider = hitObj->get<UnitCollider>();
  // The sweep and the trigger events can both report the same object, so a second report must not
  // count as a second hit.
  const bool isNew = !contains(f.struck, hitObj);
  const bool isTarget = f.target && f.target->object() == hitObj;
  // On to the next one. False when there is none, or this isn't one that goes from target to target.
  const auto goOn = [&] {
    if (type != eType::TargetListHoming) return false;
    std::erase(f.targets, collider);
    if (f.targets.empty()) return false;
    f.target = f.targets.front();
    return true;
  };
  if (!isNew) {
    // One that goes from target to target turns to the next here too, or it would keep flying at a
    // unit it has already struck.
    if (f.target && collider) goOn();
    return;
  }

  f.hasHit = true;
  PlayHitEffect();
  const uint32_t number = f.number;
  UnitCollider* victim = damageType != eDamageType::None ? Victim(*hitObj) : nullptr;
  // Such a unit takes no damage, but effect, sound and the end of the flight come as with any hit.
  if (victim && victim->Owner->ignoreHit) victim = nullptr;
  // A unit that took nothing isn't noted, so it counts as new at the next contact. Walls and the
  // like are noted, or their effect would play again at each report.
  if (victim || !collider) f.struck.push_back(hitObj);
  if (victim) {
    const Ref<Unit> unit = victim->Owner;
    owner->OnProjectileHit(this, victim, f.info.notAniEventAtk);
    // OnProjectileHit may have fired the projectile again, and the listener must not be told of a
    // hit from a flight that is over.
    if (f.number == number) OnHitFunc(unit);
    if (f.number != number) return;
    const World* world = World::Instance();
    if (ShakeDuration > 0 && world && world->InGameCamera)
      world->InGameCamera->PlayShake(ShakeDuration, ShakePower, ShakeSpeed, 0.2f);
  }
  // Cleared before the child is fired, so a flight fires it at its first hit only, also when it
  // passes through several.
  if (std::exchange(f.firesChildOnHit, false)) FireChild();
  if (f.number != number) return;
  PlaySnd(f.fxSndHit, volumeHit);
  // With another target left the flight goes on. After the last one goOn gives false, and the line
  // below may end it.
  if (isTarget && goOn()) return;
  if (!passEnemy && !f.particles) m_endUpdate = true;
}

void Projectile::PlayHitEffect() {
  Flight& f = *flight_;
  if (!psHit) return;
  SceneObject& effect = *psHit->object();
  // Let go of the projectile, so the effect stays where the hit was while the projectile flies on
  // or is hidden.
  effect.setParent(nullptr);
  effect.setWorldPosition(position());
  effect.setWorldRotation(Quat::euler(f.parentRot + f.info.addedRotation));
  effect.setActive(true);
  psHit->play();
  if (EffectManager* effects = EffectManager::Instance()) effects->RegisterStopEff(f.hitEffect, object());
}

// --- Hitting again and again: all that are inside at once

void Projectile::onTriggerStay(Collider& other) {
  Flight& f = *flight_;
  if (damageType != eDamageType::Dot || !f.box || !f.box->enabled() || !Meets(other)) return;
  SceneObject* hitObj = other.object();
  const auto* collider = hitObj->get<UnitCollider>();
  const Unit* unit = collider ? collider->Owner.get() : nullptr;
  if (unit && unit->ignoreHit && unit->charType != eCharacterType::Figure) return;

  // Until the tick is over, contacts are only gathered. With a tick of 0.5, the first contact
  // reported after more than 0.5 seconds strikes all inside together. hadFirst makes the very
  // first contact gather as well: otherwise a unit that walks in late would use up the tick on an
  // empty list and wait for another.
  if (!f.hadFirst || f.sinceTick <= tick) {
    if (contains(f.inside, hitObj)) return;
    f.inside.push_back(hitObj);
    f.hadFirst = true;
    return;
  }
  f.sinceTick = 0;
  const uint32_t number = f.number;
  // A copy, since a hit may make units leave and so change the list under the loop.
  for (const std::vector<Ref<SceneObject>> inside = f.inside; SceneObject * one : inside) {
    if (one) OnDotHit(one);
    if (f.number != number || !f.box->enabled()) return;
  }
}

void Projectile::OnDotHit(SceneObject* hitObj) {
  UnitCollider* victim = owner ? Victim(*hitObj) : nullptr;
  if (!victim) return;
  // Marks the unit before the hit is dealt; the mark stays until it leaves the box or the
  // projectile vanishes.
  victim->Owner->StayOnProjectile = this;
  owner->OnProjectileHit(this, victim, flight_->info.notAniEventAtk);
}

void Projectile::onPhysicsStep() {
  const World* world = World::Instance();
  // Ticks count the physics time of the game and stop in a pause, unlike the delays in OwnTime,
  // which follow the owner's time.
  if (flight_->isTicking && !(world && world->IsPause)) flight_->sinceTick += time::kPhysicsStep;
}

// Another one may have marked the unit meanwhile.
static void leave(const Projectile* projectile, const SceneObject* object) {
  const auto* collider = object ? object->get<UnitCollider>() : nullptr;
  Unit* unit = collider ? collider->Owner.get() : nullptr;
  if (unit && unit->StayOnProjectile == projectile) unit->StayOnProjectile = nullptr;
}

void Projectile::onTriggerEnd(Collider& other) {
  if (!contains(flight_->inside, other.object())) return;
  std::erase(flight_->inside, other.object());
  leave(this, other.object());
}

void Projectile::LeaveAll() {
  // Takes the marks off everyone at once when the projectile vanishes or is destroyed, without
  // relying on onTriggerEnd being called for each.
  for (const SceneObject* object : std::exchange(flight_->inside, {})) leave(this, object);
}
