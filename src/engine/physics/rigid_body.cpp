/*
 * Turns pushes into velocity, and enters the body with the Solver or takes it out as it is shown
 * or hidden.
 */
#include "engine/physics/rigid_body.h"

#include "engine/physics/collider_space.h"
#include "engine/physics/solver.h"

namespace engine {

REGISTER_CLASS(RigidBody)

void RigidBody::addImpulse(const Vec3& impulse) {
  if (mass > 0) changeVelocity(impulse * (1 / mass));
}

void RigidBody::changeVelocity(const Vec3& change) {
  if (!isKinematic) velocity += change;
}

void RigidBody::onShown() {
  // Else the next step would count the way from an older place as movement.
  before_ = position();
  Solver::add(*this);
  ColliderSpace::changed(*this);
}

void RigidBody::onHidden() {
  Solver::remove(*this);
  ColliderSpace::changed(*this);
}

}  // namespace engine
