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
// there is told: in the next step, or within destroy().

#include <memory>
#include <vector>

#include "engine/asset/asset.h"
#include "engine/object/component.h"
#include "engine/physics/shape.h"

namespace engine {

class Placed;
class RigidBody;

// How a collider's surface feels: {"friction": 0.6}
class Surface final : public Asset {
 public:
  static constexpr std::string_view kAssetKind = "surface";
  static std::unique_ptr<Asset> open(const AssetData& data);
  static constexpr float kUsualFriction = 0.6f;  // also where there is no surface
  float friction = kUsualFriction;
  FIELDS(friction)
};

class Collider : public Component {
  CLASS(Collider, Component)

  bool trigger = false;
  Ref<Surface> surface;
  FIELDS(trigger, surface)

  RigidBody* body() const;  // null for one of the level

  // --- In the world, as of now; also for one that is switched off
  virtual Shape shape() const = 0;
  Bounds bounds() const { return shape().bounds(); }  // upright, however it is turned
  bool boundsContain(const Vec3& point) const;        // the border included
  Vec3 worldCenter() const { return shape().center; }

  void onShown() override;
  void onHidden() override;
  void onDestroyed() override;

  Collider();
  ~Collider() override;

 protected:
  template <class T>
  void set(T& field, const T& value) {
    field = value;
    sizeChanged();
  }
  void sizeChanged();

 private:
  friend class ColliderSpace;
  friend class Contacts;
  friend class Placed;
  int64_t number_;  // grows with each that is made
  std::unique_ptr<Placed> placed_;
};

class BoxCollider final : public Collider {
  CLASS(BoxCollider, Collider)

  const Vec3& center() const { return center_; }
  const Vec3& size() const { return size_; }
  void setCenter(const Vec3& center) { set(center_, center); }
  void setSize(const Vec3& size) { set(size_, size); }

  Shape shape() const override;

 private:
  Vec3 center_;
  Vec3 size_{1, 1, 1};

 public:
  FIELDS((center_, "center"), (size_, "size"))
};

class CapsuleCollider final : public Collider {
  CLASS(CapsuleCollider, Collider)

  NESTED_ENUM(Axis, int32_t, X = 0, Y = 1, Z = 2)

  const Vec3& center() const { return center_; }
  float radius() const { return radius_; }
  float height() const { return height_; }  // with both round ends; never less than they take
  Axis direction() const { return direction_; }
  void setCenter(const Vec3& center) { set(center_, center); }
  void setRadius(float radius) { set(radius_, radius); }
  void setHeight(float height) { set(height_, height); }
  void setDirection(Axis direction) { set(direction_, direction); }

  Shape shape() const override;

 private:
  Vec3 center_;
  float radius_ = 0.5f;
  float height_ = 2;
  Axis direction_ = Axis::Y;

 public:
  FIELDS((center_, "center"), (radius_, "radius"), (height_, "height"), (direction_, "direction"))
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
