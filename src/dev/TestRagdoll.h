#pragma once
// Pushes the bodies of a test scene when R is pressed.

#include <vector>

#include "core/prelude.h"
#include "engine/physics/rigid_body.h"

class TestRagdoll : public Component {
  CLASS(TestRagdoll, Component)

  std::vector<Ref<RigidBody>> testRigidBodies;
  Vec3 addForce;
  FIELDS(testRigidBodies, addForce)

  void onFrame() override;
};
