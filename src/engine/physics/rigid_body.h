#pragma once
// RigidBody: moves its object by the forces on it. Units are meters, seconds and kilograms.
//
// Nothing stands in its way yet: there are no collisions.

#include "engine/math/math.h"
#include "engine/object/component.h"

namespace engine {

class RigidBody : public Component {
  CLASS(RigidBody, Component)

  float mass = 1;
  float drag = 0;  // the share of its speed that it loses each second
  bool useGravity = true;
  FIELDS(mass, drag, useGravity)

  Vec3 velocity;

  void addForce(const Vec3& force) { force_ = force_ + force; }  // for the next physics step

  void onPhysicsStep() override;

 private:
  Vec3 force_;
};

}  // namespace engine
