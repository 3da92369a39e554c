/*
 * Ties a capsule to its unit and passes changes of size, state and trigger on to it. Init fills
 * both references, and without a capsule the setters do nothing.
 */
#include "battle/unit/UnitCollider.h"

#include "battle/unit/Unit.h"
#include "core/util/geometry.h"

REGISTER_CLASS(UnitCollider)

void UnitCollider::onCreated() {
  // A capsule that is already set keeps its Owner and HitCount.
  if (!HitCollider) Init();
}

void UnitCollider::Init() {
  HitCollider = get<CapsuleCollider>();
  // Leaving here keeps the former Owner and HitCount.
  if (!HitCollider) return;
  Owner = Utility::GetUnitByCollider(HitCollider.get());
  HitCount = 0;
}

void UnitCollider::Enable(bool enable) {
  if (HitCollider) HitCollider->setEnabled(enable);
}
void UnitCollider::SetRadius(float radius) {
  if (HitCollider) HitCollider->setRadius(radius);
}
void UnitCollider::SetHeight(float height) {
  if (HitCollider) HitCollider->setHeight(height);
}
void UnitCollider::SetTrigger(bool isTrigger) {
  if (HitCollider) HitCollider->trigger = isTrigger;
}

void UnitCollider::SetZeroVelocity(const Contact& contact) {
  if (auto* own = get<RigidBody>()) own->velocity = {};
  // No unit may stand behind the other collider; then only this object's own body stops.
  const Unit* other = Utility::GetUnitByCollider(&contact.other);
  if (RigidBody* body = other ? other->get<RigidBody>() : nullptr) body->velocity = {};
}
