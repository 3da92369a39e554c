#include "engine/physics/rigid_body.h"

#include <algorithm>

#include "engine/object/scene_object.h"
#include "engine/time/time.h"

namespace engine {

REGISTER_CLASS(RigidBody)

void RigidBody::onPhysicsStep() {
  constexpr Vec3 kGravity{0, -9.81f, 0};
  constexpr float kStep = time::kPhysicsStep;
  if (mass > 0) velocity = velocity + force_ * (kStep / mass);
  if (useGravity) velocity = velocity + kGravity * kStep;
  velocity = velocity * std::max(0.0f, 1 - drag * kStep);
  force_ = {};
  object()->setWorldPosition(object()->worldPosition() + velocity * kStep);
}

}  // namespace engine
