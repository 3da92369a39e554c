#pragma once
// RigidBody: lets its object move as the forces on it and the things in its way allow, with the colliders on
// and below it. Units are metres, seconds and kilograms.
//
// A free body falls, is pushed out of whatever solid it is in, and shares pushes with other free bodies by
// their masses. A kinematic one goes wherever it is put, through everything, and pushes free ones away.
// Either can be placed at any time, by the body or by its object: it is there at once, for the next line, for
// every query and for the collision that the next step finds. Placing leaves the velocity alone.

#include <vector>

#include "engine/math/math.h"
#include "engine/object/component.h"

namespace engine {

class Placed;

class RigidBody : public Component {
  CLASS(RigidBody, Component)

  // Along the axes of the world; they bind forces and pushes alone, never what is placed.
  enum Freeze : int32_t {
    PositionX = 2,
    PositionY = 4,
    PositionZ = 8,
    RotationX = 16,
    RotationY = 32,
    RotationZ = 64,
    Rotation = 112
  };

  float mass = 1;
  float drag = 0;  // the share of its speed that it loses each second
  bool useGravity = true;
  bool isKinematic = false;
  int32_t frozen = 0;  // sum of Freeze
  Vec3 centerOfMass;   // in the object's own space
  FIELDS(mass, drag, useGravity, isKinematic, frozen, centerOfMass)

  Vec3 velocity;         // metres a second; 0 for one that rests on something
  Vec3 angularVelocity;  // degrees a second about the axes of the world

  // --- Placing. Several moves in one step add up, because each begins where the last one ended.
  Vec3 position() const { return object()->worldPosition(); }
  void moveTo(const Vec3& position) { object()->setWorldPosition(position); }
  void turnTo(const Quat& rotation) { object()->setWorldRotation(rotation); }

  // --- Pushing; nothing for a kinematic body
  void addForce(const Vec3& force) { force_ += force; }  // for the next physics step
  void addImpulse(const Vec3& impulse);                  // in `velocity` at once, less for more mass
  void changeVelocity(const Vec3& change);               // the same for every mass

  void onShown() override;
  void onHidden() override;

 private:
  friend class ColliderSpace;
  friend class Solver;
  Vec3 force_;
  Vec3 before_;                   // where the last step left it
  std::vector<Placed*> carried_;  // the shown colliders that move with it
  int32_t mover_ = -1;            // its number among those that the running step moves
};

}  // namespace engine
