/*
 * Works out bounds, ray hits and gaps for boxes and capsules, both kept as a centre, three axes
 * and half sizes, with a radius that is 0 for a box. hitBy and gapBetween choose the routine by
 * `isCapsule`, and gapBetween swaps the shapes when only the second is a capsule. Capsules are
 * treated as lines with a radius, while two boxes go to Bullet's detector. Where a box is involved
 * and the way is given, findExit looks for the side that the shape was in front of before.
 */
#include "engine/physics/shape.h"

#include <BulletCollision/CollisionDispatch/btBoxBoxDetector.h>
#include <BulletCollision/CollisionShapes/btBoxShape.h>

#include <algorithm>
#include <utility>

namespace engine {

namespace {

constexpr float kTiny = 1e-6f;

float along(const Vec3& v, int32_t axis) { return axis == 0 ? v.x : axis == 1 ? v.y : v.z; }

Shape turned(const Vec3& center, const Quat& rotation, const Vec3& half) {
  return {.center = center,
          .axes = {rotation * Vec3{1, 0, 0}, rotation * Vec3{0, 1, 0}, rotation * Vec3{0, 0, 1}},
          .half = half};
}

}  // namespace

Shape Shape::box(const Vec3& center, const Quat& rotation, const Vec3& half) {
  return turned(center, rotation, half);
}

Shape Shape::capsule(const Vec3& center, const Quat& rotation, float halfLine, float radius) {
  // With x and z at 0, sums over all three half sizes hold for capsules as well as boxes.
  Shape shape = turned(center, rotation, {0, halfLine, 0});
  shape.radius = radius;
  shape.isCapsule = true;
  return shape;
}

Bounds Shape::bounds() const {
  const auto reach = [this](int32_t axis) {
    // Each axis adds its share whatever its sign. A box with half sizes of 1, turned by 45 degrees
    // about z, reaches 0.707 + 0.707 = 1.414 along x.
    return std::abs(along(axes[0], axis)) * half.x + std::abs(along(axes[1], axis)) * half.y +
           std::abs(along(axes[2], axis)) * half.z + radius;
  };
  const Vec3 size{reach(0), reach(1), reach(2)};
  return {center - size, center + size};
}

// --- Rays

namespace {

// Cuts the ray with the pair of planes on each axis: it is in the box from the last entry to the
// first exit. From x = -3 toward a half size of 1 at speed 1, it enters at 2 and leaves at 4. A
// start inside has only entries behind it, so `in` stays below 0 and nothing is hit.
std::optional<Shape::RayHit> hitBox(const Shape& box, const Vec3& from, const Vec3& way, float length) {
  const Vec3 start = box.toLocal(from);
  float in = -1, out = length;
  Vec3 normal;
  for (int32_t axis = 0; axis < 3; ++axis) {
    const float speed = dot(way, box.axes[axis]);
    const float at = along(start, axis), half = along(box.half, axis);
    if (std::abs(speed) < kTiny) {
      // It runs along these planes, so it is between them for its whole length or not at all.
      if (std::abs(at) > half) return std::nullopt;
      continue;
    }
    const float side = speed > 0 ? -1.0f : 1.0f;  // the one that it comes from
    const float enters = (side * half - at) / speed;
    if (enters > in) {
      in = enters;
      normal = box.axes[axis] * side;
    }
    out = std::min(out, (-side * half - at) / speed);
  }
  if (in < 0 || in > out) return std::nullopt;
  return Shape::RayHit{in, normal};
}

std::optional<Shape::RayHit> hitCapsule(const Shape& capsule, const Vec3& from, const Vec3& way,
                                        float length) {
  // Counted from the place on the ray that is closest to the middle: a far start would cost precision.
  const float ahead = dot(capsule.center - from, way);
  const Vec3 start = capsule.toLocal(from + way * ahead);
  const Vec3 speed{dot(way, capsule.axes[0]), dot(way, capsule.axes[1]), dot(way, capsule.axes[2])};

  // Also counted from that closest place, so `ahead` must be added again for the result. Setting
  // it to the ray's end makes `enter` drop whatever lies beyond.
  float first = length - ahead;
  std::optional<Vec3> normal;
  // A ball around a point, or with `straight` a tube along the axis.
  const auto enter = [&](float height, bool straight) {
    Vec3 p = start - Vec3{0, height}, v = speed;
    if (straight) p.y = v.y = 0;
    const float a = dot(v, v), b = dot(p, v), c = dot(p, p) - capsule.radius * capsule.radius;
    // Either the ray doesn't move across the tube, or it passes by without touching.
    if (a < kTiny || b * b < a * c) return;
    const float at = (-b - std::sqrt(b * b - a * c)) / a;
    // Only an earlier entry replaces the one found. Where the tube is entered beyond its straight
    // part, the balls at the ends decide.
    if (at > first || (straight && std::abs(start.y + speed.y * at) > capsule.half.y)) return;
    first = at;
    // Runs from the ball's middle, or straight out from the axis, to the place that is hit.
    normal = p + v * at;
  };
  enter(0, true);
  enter(capsule.half.y, false);
  enter(-capsule.half.y, false);
  // The earliest entry lies behind the start: the ray begins inside or has already passed.
  if (!normal || first + ahead < 0) return std::nullopt;
  return Shape::RayHit{first + ahead, normalized(capsule.direction(*normal))};
}

}  // namespace

std::optional<Shape::RayHit> Shape::hitBy(const Vec3& from, const Vec3& way, float length) const {
  return isCapsule ? hitCapsule(*this, from, way, length) : hitBox(*this, from, way, length);
}

// --- Two shapes

float Gap::distance() const {
  // Without any points this stays the largest float, so look at `count` first.
  float least = std::numeric_limits<float>::max();
  for (int32_t i = 0; i < count; ++i) least = std::min(least, points[i].distance);
  return least;
}

void Gap::add(const Vec3& position, float distance) {
  if (count < static_cast<int32_t>(points.size())) points[count++] = {position, distance};
}

namespace {

// The parts of the way along two lines, from 0 to 1, where they are closest.
std::pair<float, float> closest(const Vec3& p, const Vec3& along, const Vec3& q, const Vec3& other) {
  // Solves for both lines at once, then keeps each part within 0 to 1. A line that is hardly
  // longer than a point gets part 0, which also avoids dividing by nearly nothing.
  const float a = dot(along, along), e = dot(other, other), f = dot(other, p - q);
  if (a < kTiny) return {0.0f, e < kTiny ? 0.0f : clamp01(f / e)};
  const float c = dot(along, p - q);
  if (e < kTiny) return {clamp01(-c / a), 0.0f};
  const float b = dot(along, other), slope = a * e - b * b;
  // On parallel lines many places are equally close; the start of the first is taken.
  const float s = slope > kTiny * a * e ? clamp01((b * f - c * e) / slope) : 0;
  const float t = (b * s + f) / e;
  // Once t is held at an end, the old s no longer fits and is worked out anew for that end.
  if (t < 0) return {clamp01(-c / a), 0.0f};
  if (t > 1) return {clamp01((b - c) / a), 1.0f};
  return {s, t};
}

Gap betweenCapsules(const Shape& a, const Shape& b, float reach) {
  const auto [a0, a1] = a.ends();
  const auto [b0, b1] = b.ends();
  const auto [s, t] = closest(a0, a1 - a0, b0, b1 - b0);
  const Vec3 onB = b0 + (b1 - b0) * t;
  const Vec3 apart = a0 + (a1 - a0) * s - onB;
  const float between = length(apart);
  Gap gap;
  if (between - a.radius - b.radius > reach) return gap;
  gap.normal = between > kTiny ? apart * (1 / between) : a.axes[0];  // in one place: to the side
  gap.add(onB + gap.normal * b.radius, between - a.radius - b.radius);
  return gap;
}

Vec3 inside(const Vec3& p, const Vec3& half) {
  return {clamp(p.x, -half.x, half.x), clamp(p.y, -half.y, half.y), clamp(p.z, -half.z, half.z)};
}

// The part of the way from p on which a line is closest to a box around the origin. The distance only bends
// where the line crosses a plane of the box's sides, so the lowest point lies between two of these.
float closestToBox(const Vec3& p, const Vec3& way, const Vec3& half) {
  const auto slope = [&](float t) {
    const Vec3 at = p + way * t;
    // Half the slope of the squared distance. It never falls along the line, so its sign tells on
    // which side the lowest point lies.
    return dot(at - inside(at, half), way);
  };
  if (slope(0) >= 0) return 0;
  if (slope(1) <= 0) return 1;
  float low = 0, high = 1;
  for (int32_t axis = 0; axis < 3; ++axis)
    for (const float side : {-along(half, axis), along(half, axis)}) {
      const float speed = along(way, axis);
      // A line along the plane never crosses it; the 0 is skipped by the next check, as `low` is
      // at least 0.
      const float t = std::abs(speed) > kTiny ? (side - along(p, axis)) / speed : 0;
      if (t <= low || t >= high) continue;
      (slope(t) < 0 ? low : high) = t;
    }
  const float falls = slope(low), rises = slope(high);
  // No plane is crossed between the two, so the slope is straight there and its zero is exact:
  // from -2 at 0.2 to 6 at 0.6 gives 0.3.
  return rises > falls ? low + (high - low) * -falls / (rises - falls) : low;
}

// The side of a box to leave it by: one that the shape was in front of before, else the nearest.
struct Exit {
  int32_t axis = 0;
  float side = 1;
  float depth = std::numeric_limits<float>::max();
  bool cameIn = false;
};
Exit findExit(const Shape& shape, const Shape& box, const Vec3& way) {
  constexpr float kInFront = 0.001f;
  const Vec3 center = box.toLocal(shape.center);
  Exit best;
  for (int32_t axis = 0; axis < 3; ++axis) {
    const Vec3& out = box.axes[axis];
    const float size = std::abs(dot(out, shape.axes[0])) * shape.half.x +
                       std::abs(dot(out, shape.axes[1])) * shape.half.y +
                       std::abs(dot(out, shape.axes[2])) * shape.half.z + shape.radius;
    for (const float side : {1.0f, -1.0f}) {
      // How far the shape must go to be clear of this side. With a half size of 1, a reach of 0.5
      // and the centre at 1.2, that is 0.3 on the near side and 2.7 on the far one.
      const float depth = along(box.half, axis) + size - side * along(center, axis);
      // Adding the way back gives the depth before the move. If it came 0.5 toward this side and
      // is 0.3 deep, it was at -0.2, so in front.
      const bool cameIn = depth + side * dot(way, out) <= kInFront;
      // A side that it came in by beats any other, however deep; among equals the least depth
      // wins.
      if (cameIn < best.cameIn || (cameIn == best.cameIn && depth >= best.depth)) continue;
      best = {axis, side, depth, cameIn};
    }
  }
  return best;
}

Gap betweenCapsuleAndBox(const Shape& capsule, const Shape& box, float reach, const Vec3& way) {
  const auto [p, q] = capsule.ends();
  const Vec3 start = box.toLocal(p), line = box.toLocal(q) - start;
  const float nearest = closestToBox(start, line, box.half);
  const Vec3 at = start + line * nearest;
  const Vec3 apart = at - inside(at, box.half);
  const float between = length(apart);
  Gap gap;
  if (between - capsule.radius > reach) return gap;
  // There is no direction from the surface to the line then, so a side must be chosen.
  if (between <= kTiny) {  // its middle line is in the box
    const Exit exit = findExit(capsule, box, way);
    gap.normal = box.axes[exit.axis] * exit.side;
    gap.add(box.toWorld(at), -exit.depth);
    return gap;
  }
  gap.normal = box.direction(apart * (1 / between));
  const auto add = [&](const Vec3& point) {
    const Vec3 surface = inside(point, box.half);
    // Measured along the shared normal, since all points of a gap are pushed along that one.
    const float distance = dot(point - surface, apart) / between - capsule.radius;
    if (distance <= reach) gap.add(box.toWorld(surface), distance);
  };
  add(at);
  // One that lies on a side or leans on it rests on both ends.
  if (nearest > 0) add(start);
  // At 0 or 1 the closest point is itself an end, and adding that end again would count it twice.
  if (nearest < 1) add(start + line);
  return gap;
}

class BoxGap final : public btDiscreteCollisionDetectorInterface::Result {
 public:
  BoxGap(Gap& gap, float grown) : gap_(gap), grown_(grown) {}
  void setShapeIdentifiersA(int, int) override {}
  void setShapeIdentifiersB(int, int) override {}
  void addContactPoint(const btVector3& normal, const btVector3& point, btScalar depth) override {
    gap_.normal = {normal.x(), normal.y(), normal.z()};
    gap_.add({point.x(), point.y(), point.z()}, depth + grown_);
  }

 private:
  Gap& gap_;
  float grown_;
};

btTransform placeOf(const Shape& box) {
  const auto& [x, y, z] = box.axes;
  // The matrix takes its numbers row by row, so the axes become its columns.
  return btTransform(btMatrix3x3(x.x, y.x, z.x, x.y, y.y, z.y, x.z, y.z, z.z),
                     btVector3(box.center.x, box.center.y, box.center.z));
}

// Finds nothing between boxes that lie apart, so they grow by what they may be.
Gap betweenBoxes(const Shape& a, const Shape& b, float reach, const Vec3& way) {
  // Each box takes half, so together they close a gap of `reach`.
  const float grown = reach / 2;
  const auto sized = [&](const Shape& box) {
    return btBoxShape(btVector3(box.half.x + grown, box.half.y + grown, box.half.z + grown));
  };
  const btBoxShape boxA = sized(a), boxB = sized(b);
  btDiscreteCollisionDetectorInterface::ClosestPointInput places;
  places.m_transformA = placeOf(a);
  places.m_transformB = placeOf(b);
  Gap gap;
  BoxGap result(gap, reach);
  btBoxBoxDetector(&boxA, &boxB).getClosestPoints(places, result, nullptr);
  if (gap.count == 0 || way == Vec3{}) return gap;
  const Exit exit = findExit(a, b, way);
  // Bullet prefers the side with the least overlap, which after a long move may not be the one it
  // came in by. Its points stay unless findExit knows that side and it is deeper than they say.
  if (!exit.cameIn || exit.depth <= -gap.distance()) return gap;
  gap.normal = b.axes[exit.axis] * exit.side;
  // Already the true depth, as findExit works on the boxes before they grow.
  gap.points[0].distance = -exit.depth;
  gap.count = 1;
  return gap;
}

}  // namespace

Gap gapBetween(const Shape& a, const Shape& b, float reach, const Vec3& way) {
  if (a.isCapsule && b.isCapsule) return betweenCapsules(a, b, reach);
  if (a.isCapsule) return betweenCapsuleAndBox(a, b, reach, way);
  if (!b.isCapsule) return betweenBoxes(a, b, reach, way);
  // Seen from the other shape the movement is reversed, and so is the normal that comes back.
  Gap gap = betweenCapsuleAndBox(b, a, reach, -way);
  gap.normal = -gap.normal;
  return gap;
}

}  // namespace engine
