/*
 * Gives each listed body the same force per key press, skipping empty references.
 */
#include "dev/TestRagdoll.h"

#include "engine/input/input.h"

REGISTER_CLASS(TestRagdoll)

void TestRagdoll::onFrame() {
  if (!input::keyDown('r')) return;
  for (const Ref<RigidBody>& body : testRigidBodies)
    if (body) body->addForce(addForce);
}
