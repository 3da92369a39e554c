#pragma once
// A world of boxes and capsules for tests, with steps one by one.

#include <gtest/gtest.h>

#include "engine/object/scenes.h"
#include "engine/physics/layers.h"
#include "engine/physics/physics.h"
#include "engine/physics/rigid_body.h"
#include "engine/time/time.h"
#include "engine/time/time_control.h"
#include "support/frames.h"
#include "support/near.h"

namespace engine {

class PhysicsWorld : public testing::Test {
 protected:
  void SetUp() override {
    Lifecycle::reset();
    time::reset();
    physics::resetLayers();
    physics::setSimulating(true);
  }
  void TearDown() override { Lifecycle::reset(); }

  static void steps(int32_t count = 1) {
    for (; count > 0; --count) playFrame(time::kPhysicsStep);
  }

  static BoxCollider& box(std::string_view name, const Vec3& center, const Vec3& size) {
    SceneObject* object = create(name);
    object->setPosition(center);
    auto* collider = object->add<BoxCollider>();
    collider->setSize(size);
    return *collider;
  }
  // Its top lies at y = 0.
  static BoxCollider& floor(float x = 0, float width = 40) {
    return box("Floor", {x, -1, 0}, {width, 2, 40});
  }

  // 1.5 m high and 0.6 m wide, with its feet at the place; never tumbles.
  static RigidBody& figure(std::string_view name, const Vec3& feet) {
    SceneObject* object = create(name);
    object->setPosition(feet);
    auto* body = object->add<RigidBody>();
    body->frozen = RigidBody::Rotation;
    auto* capsule = object->add<CapsuleCollider>();
    capsule->setCenter({0, 0.75f, 0});
    capsule->setHeight(1.5f);
    capsule->setRadius(0.3f);
    return *body;
  }
};

}  // namespace engine
