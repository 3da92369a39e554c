#pragma once
// Shape: the space that a collider takes in the world, and what can be asked of two of them. A box has half
// sizes along its axes; a capsule is a line along its y with a radius around it.

#include <array>
#include <optional>

#include "engine/math/math.h"

namespace engine {

struct Shape {
  Vec3 center;
  std::array<Vec3, 3> axes{Vec3{1, 0, 0}, Vec3{0, 1, 0}, Vec3{0, 0, 1}};
  Vec3 half;  // a capsule's reaches to the middles of its round ends
  float radius = 0;
  bool isCapsule = false;

  static Shape box(const Vec3& center, const Quat& rotation, const Vec3& half);
  static Shape capsule(const Vec3& center, const Quat& rotation, float halfLine, float radius);

  Bounds bounds() const;
  Vec3 toLocal(const Vec3& p) const {
    const Vec3 d = p - center;
    return {dot(d, axes[0]), dot(d, axes[1]), dot(d, axes[2])};
  }
  Vec3 toWorld(const Vec3& p) const { return center + direction(p); }
  Vec3 direction(const Vec3& d) const { return axes[0] * d.x + axes[1] * d.y + axes[2] * d.z; }
  std::array<Vec3, 2> ends() const { return {center - axes[1] * half.y, center + axes[1] * half.y}; }

  struct RayHit {
    float distance;
    Vec3 normal;
  };
  // The way has length 1. Nothing for a ray that begins inside.
  std::optional<RayHit> hitBy(const Vec3& from, const Vec3& way, float length) const;
};

// How two shapes lie to each other where they are closest.
struct Gap {
  struct Point {
    Vec3 position;
    float distance = 0;  // below 0 by how deep they are in each other
  };
  Vec3 normal;  // toward the first one
  std::array<Point, 4> points;
  int32_t count = 0;       // 0 for shapes that lie farther apart than was asked for
  float distance() const;  // of the closest point
  void add(const Vec3& position, float distance);
};

// `reach` is how far apart they may lie. The first one has just come the way `way`: what it was in front of
// before holds it there, however deep it is now.
Gap gapBetween(const Shape& a, const Shape& b, float reach, const Vec3& way = {});

}  // namespace engine
