/*
 * Checks that the key pushes the bodies once, that an empty entry is skipped, and that nothing
 * moves before the key is pressed.
 */
#include "dev/TestRagdoll.h"

#include "engine/input/input.h"
#include "support/ui_fixture.h"

class TestRagdollScene : public engine::UITest {};

TEST_F(TestRagdollScene, PushesItsBodiesOnce) {
  SceneObject* object = create("Body");
  auto& body = *object->add<RigidBody>();
  body.mass = 2;
  body.useGravity = false;
  auto& test = *create("Test")->add<TestRagdoll>();
  test.testRigidBodies = {&body, nullptr};
  test.addForce = {0, 0, 100};
  for (int i = 0; i < 10; ++i) frame();
  EXPECT_EQ(object->position().z, 0);

  inputSource::key('r', true);
  for (int i = 0; i < 60; ++i) frame();
  inputSource::key('r', false);
  // Force times one step over the mass of 2, although the key was held for 60 frames.
  EXPECT_FLOAT_EQ(body.velocity.z, 100 * time::kPhysicsStep / 2);
  EXPECT_NEAR(object->position().z, 1, 0.05f) << "after a second";
}
