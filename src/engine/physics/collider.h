#pragma once
// Collider: the solid or sensitive space that an object takes in the world: a capsule or a box. Lengths are
// metres in the object's own scale.
//
// A collider belongs to the nearest RigidBody on its object or above it and moves with that; without one it
// belongs to the level and stands still until its object is placed elsewhere. Solid ones hold each other off;
// a trigger lets everything through and reports it. Which layers meet is the matter of physics/layers.h.
//
// What a collider meets is told to the components of the object with the body and to those of the collider's
// own object, once per meeting: onContactBegin, onContactStay once a step, onContactEnd, or the same three
// for triggers. A meeting goes on whatever moves or changes within it, and ends when the two part, one of
// them is switched off, hidden or destroyed, or their layers no longer meet. Only the side that is still
// there is told.

#include <vector>

#include "engine/asset/asset.h"
#include "engine/math/math.h"
#include "engine/object/component.h"

namespace engine {

class RigidBody;
class Solver;

// How a collider's surface feels: {"friction": 0.6}
class Surface final : public Asset {
 public:
  static constexpr std::string_view kAssetKind = "surface";
  static std::unique_ptr<Asset> open(const AssetData& data);
  float friction = 0.6f;
};

class Collider : public Component {
  CLASS(Collider, Component)

  bool trigger = false;
  Ref<Surface> surface;
  FIELDS(trigger, surface)

  RigidBody* body() const;  // null for one of the level

  // --- In the world, as of now; also for one that is switched off
  virtual Bounds bounds() const = 0;
  virtual Vec3 worldCenter() const = 0;

  void onShown() override;
  void onHidden() override;

 protected:
  friend class Solver;
  // The shape in the world, for the solver alone.
  struct Shape {
    bool isCapsule = false;
    Vec3 center;
    Quat rotation;
    Vec3 halfSize;       // of a box
    float radius = 0;    // of a capsule, which stands along its own y
    float halfLine = 0;  // from its middle to the middle of either end
  };
  virtual Shape worldShape() const = 0;
};

class BoxCollider final : public Collider {
  CLASS(BoxCollider, Collider)

  Vec3 center;
  Vec3 size{1, 1, 1};
  FIELDS(center, size)

  Bounds bounds() const override;
  Vec3 worldCenter() const override;
  bool contains(const Vec3& point) const;  // the border included, turned as the box is

 protected:
  Shape worldShape() const override;
};

class CapsuleCollider final : public Collider {
  CLASS(CapsuleCollider, Collider)

  NESTED_ENUM(Axis, int32_t, X = 0, Y = 1, Z = 2)

  Vec3 center;
  float radius = 0.5f;
  float height = 2;  // with both round ends; never less than they take
  Axis direction = Axis::Y;
  FIELDS(center, radius, height, direction)

  Bounds bounds() const override;
  Vec3 worldCenter() const override;

 protected:
  Shape worldShape() const override;
};

// What a solid collider met. Points and normals lie in the world; normals point toward the one who is told.
// Both are there while the two touch, none at the end.
struct Contact {
  struct Point {
    Vec3 position;
    Vec3 normal;
  };
  Collider& own;
  Collider& other;
  std::vector<Point> points;
};

}  // namespace engine
