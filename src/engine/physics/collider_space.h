#pragma once
// ColliderSpace: where the shown colliders lie, for this folder alone. It follows every change of a place or
// a size by the next time that it is asked.

#include <cstdint>
#include <span>

#include "engine/physics/collider.h"
#include "engine/physics/rigid_body.h"

struct btDbvtNode;

namespace engine {

// A shown collider as it lies in the world.
class Placed final : public PlaceWatcher {
 public:
  explicit Placed(Collider& collider) : collider(collider), number(collider.number_) {}
  void placeChanged() override;

  Collider& collider;
  const int64_t number;  // grows with each collider that is made
  Shape shape;
  Ref<RigidBody> body;  // none for one of the level

  int32_t layer() const { return collider.object()->layer(); }

 private:
  friend class ColliderSpace;
  btDbvtNode* leaf_ = nullptr;
  bool isMoved_ = false;  // waits for the next question
};

class ColliderSpace {
 public:
  static void add(Collider& collider);
  static void remove(Collider& collider);
  static void changed(Collider& collider);
  static void changed(RigidBody& body);  // it comes or goes
  static const std::vector<Placed*>& carriedBy(const RigidBody& body);

  // Those whose surroundings touch the box or the way, in no order that means anything. The list holds until
  // the next question.
  static std::span<Placed* const> near(Bounds box);
  static std::span<Placed* const> along(const Vec3& from, const Vec3& way, float length);

 private:
  static void update();
  static void update(Placed& placed);
};

}  // namespace engine
