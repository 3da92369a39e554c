/*
 * Turns each shown and active constraint's object toward the weighted mean of its sources' places.
 * Every step starts again from the recorded local rotation, blends toward the aimed one in world
 * space, and at last puts frozen angles back. Without a usable source the object stays at rest.
 */
#include "engine/model/aim_constraint.h"

#include "engine/math/space.h"

namespace engine {

REGISTER_CLASS(AimConstraint)

static std::vector<Ref<AimConstraint>> shownConstraints;

void AimConstraint::record() { atRest_ = object()->rotation(); }

void AimConstraint::onShown() { shownConstraints.push_back(this); }
void AimConstraint::onHidden() {
  std::erase_if(shownConstraints, [this](const Ref<AimConstraint>& c) { return !c || c == this; });
}

void AimConstraint::stepAll() {
  for (const Ref<AimConstraint>& c : shownConstraints)
    if (c && c->active) c->step();
}

void AimConstraint::step() {
  Vec3 goal;
  float all = 0;
  for (const Source& source : sources) {
    if (!source.object || source.weight <= 0) continue;
    goal += source.object->worldPosition() * source.weight;
    all += source.weight;
  }
  // This comes before worldRotation() is read below: otherwise the blend would start from the last
  // frame's result and creep to the full aim at any weight.
  object()->setRotation(atRest_);
  const Vec3 way = all > 0 ? goal * (1 / all) - object()->worldPosition() : Vec3{};
  if (way == Vec3{} || weight <= 0) return;

  // The axes of the object that point along the way and up come to lie on those of a look at the goal.
  const Quat ownAxes = Quat::lookRotation(aim, up);
  const Quat aimed = Quat::lookRotation(way) * ownAxes.inverse() * Quat::euler(offset);
  object()->setWorldRotation(slerp(object()->worldRotation(), aimed, weight));
  if (!freezeX && !freezeY && !freezeZ) return;
  // Freezing works on local angles, so it has to follow the world rotation.
  Vec3 angles = object()->rotation().toEuler();
  const Vec3 recorded = atRest_.toEuler();
  if (freezeX) angles.x = recorded.x;
  if (freezeY) angles.y = recorded.y;
  if (freezeZ) angles.z = recorded.z;
  object()->setRotation(Quat::euler(angles));
}

}  // namespace engine
