/*
 * Builds and combines rotations, transforms and boxes, and holds the conversions to whole numbers.
 * Rotations are unit quaternions, and products apply the right-hand factor first, for Quat and
 * Affine alike. Much of it guards against degenerate input: directions without length, flattened
 * axes, empty boxes and numbers out of range get a defined result instead of a division by zero.
 */
#include "engine/math/math.h"

namespace engine {

// A quaternion holds half the angle, hence 360 and not 180: 90 degrees about y gives sin and cos
// of 45, so {0, 0.707, 0, 0.707}.
Quat Quat::angleAxis(float degrees, Vec3 axis) {
  axis = normalized(axis);
  const float half = degrees * kPi / 360.0f;
  const float s = std::sin(half);
  return {axis.x * s, axis.y * s, axis.z * s, std::cos(half)};
}

Quat Quat::euler(Vec3 degrees) {
  return angleAxis(degrees.y, {0, 1, 0}) * angleAxis(degrees.x, {1, 0, 0}) * angleAxis(degrees.z, {0, 0, 1});
}

Quat Quat::lookRotation(Vec3 forward, Vec3 up) {
  const Vec3 z = normalized(forward);
  if (z == Vec3{}) return {};
  Vec3 x = normalized(cross(up, z));
  // With `up` along the direction the cross product vanishes. Another helper axis is taken then: z
  // when looking almost straight up or down, otherwise y.
  if (x == Vec3{}) x = normalized(cross(std::abs(z.y) > 0.9f ? Vec3{0, 0, 1} : Vec3{0, 1, 0}, z));
  const Vec3 y = cross(z, x);
  // x, y and z are the columns of a rotation matrix. Each branch finds a component that is surely
  // not near zero, with s four times that component, and divides by s for the others. No turn:
  // trace 3, s = 4, w = 1. Half a turn about y: trace -1, the third branch, s = 4, y = 1.
  const float trace = x.x + y.y + z.z;
  Quat q;
  if (trace > 0) {
    const float s = std::sqrt(trace + 1.0f) * 2;
    q = {(y.z - z.y) / s, (z.x - x.z) / s, (x.y - y.x) / s, s * 0.25f};
  } else if (x.x > y.y && x.x > z.z) {
    const float s = std::sqrt(1.0f + x.x - y.y - z.z) * 2;
    q = {s * 0.25f, (y.x + x.y) / s, (z.x + x.z) / s, (y.z - z.y) / s};
  } else if (y.y > z.z) {
    const float s = std::sqrt(1.0f + y.y - x.x - z.z) * 2;
    q = {(y.x + x.y) / s, s * 0.25f, (z.y + y.z) / s, (z.x - x.z) / s};
  } else {
    const float s = std::sqrt(1.0f + z.z - x.x - y.y) * 2;
    q = {(z.x + x.z) / s, (z.y + y.z) / s, s * 0.25f, (x.y - y.x) / s};
  }
  return q;
}

// Undoes euler(). Roll, which turns about z first, leaves the forward axis alone, so that axis
// gives pitch and yaw; the heights of the right and up axes then give roll.
Vec3 Quat::toEuler() const {
  const Vec3 forward = *this * Vec3{0, 0, 1};
  // Rounding can push the value a little beyond 1, where asin gives not-a-number.
  const float pitch = std::asin(clamp(-forward.y, -1, 1));
  float yaw = 0, roll = 0;
  if (std::abs(forward.y) < 0.99999f) {
    yaw = std::atan2(forward.x, forward.z);
    const Vec3 right = *this * Vec3{1, 0, 0};
    const Vec3 up = *this * Vec3{0, 1, 0};
    roll = std::atan2(right.y, up.y);
  } else {  // looking straight up or down: the whole turn counts as yaw
    const Vec3 right = *this * Vec3{1, 0, 0};
    yaw = std::atan2(-right.z, right.x);
  }
  const auto degrees = [](float radians) {
    float d = radians * 180.0f / kPi;
    if (d < 0) d += 360.0f;
    return d < 360.0f ? d : 0.0f;  // a tiny negative angle rounds up to the full turn
  };
  return {degrees(pitch), degrees(yaw), degrees(roll)};
}

Quat Quat::operator*(const Quat& o) const {
  return {w * o.x + x * o.w + y * o.z - z * o.y, w * o.y - x * o.z + y * o.w + z * o.x,
          w * o.z + x * o.y - y * o.x + z * o.w, w * o.w - x * o.x - y * o.y - z * o.z};
}

// The short form of q * v * inverse(q), without building a matrix. It holds for unit length only.
Vec3 Quat::operator*(const Vec3& v) const {
  const Vec3 u{x, y, z};
  const Vec3 t = cross(u, v) * 2.0f;
  return v + t * w + cross(u, t);
}

Quat normalized(const Quat& q) {
  const float square = q.x * q.x + q.y * q.y + q.z * q.z + q.w * q.w;
  if (std::abs(square - 1) < 1e-5f) return q;
  // Written as a negation so that not-a-number ends here too.
  if (!(square > 0)) return {};
  const float f = 1 / std::sqrt(square);
  return {q.x * f, q.y * f, q.z * f, q.w * f};
}

Quat slerp(Quat a, Quat b, float t) {
  t = clamp01(t);
  float cosine = a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
  // q and -q are the same rotation; turning one round takes the shorter way.
  if (cosine < 0) {
    b = {-b.x, -b.y, -b.z, -b.w};
    cosine = -cosine;
  }
  float fa = 1 - t, fb = t;
  // Closer than this, about 1.8 degrees, sin(angle) nears zero, and rounding may lift the cosine
  // above 1. Plain linear weights do there, and the division by the length below makes up for
  // their shortening.
  if (cosine < 0.9995f) {
    const float angle = std::acos(cosine);
    fa = std::sin(fa * angle) / std::sin(angle);
    fb = std::sin(fb * angle) / std::sin(angle);
  }
  const Quat q{a.x * fa + b.x * fb, a.y * fa + b.y * fb, a.z * fa + b.z * fb, a.w * fa + b.w * fb};
  const float n = std::sqrt(q.x * q.x + q.y * q.y + q.z * q.z + q.w * q.w);
  return {q.x / n, q.y / n, q.z / n, q.w / n};
}

// Scales first, then turns, then shifts. Without a turn the axes stay exact.
Affine Affine::of(Vec3 position, Quat rotation, Vec3 scale) {
  if (rotation == Quat{}) return {{scale.x, 0, 0}, {0, scale.y, 0}, {0, 0, scale.z}, position};
  return {rotation * Vec3{scale.x, 0, 0}, rotation * Vec3{0, scale.y, 0}, rotation * Vec3{0, 0, scale.z},
          position};
}

Affine Affine::operator*(const Affine& inner) const {
  // The inner axes are directions and take no shift; the inner shift is a point and takes it.
  return {direction(inner.x), direction(inner.y), direction(inner.z), *this * inner.shift};
}

Affine Affine::inverse() const {
  const float det = dot(x, cross(y, z));
  if (det == 0) {  // flat things, such as a widget scaled to nothing, still need a usable answer
    // Each axis that has a length is inverted by itself: (2, 0, 0) becomes (0.5, 0, 0), and one of
    // no length stays zero.
    const auto back = [](const Vec3& axis) {
      const float n = dot(axis, axis);
      return n > 0 ? axis * (1 / n) : Vec3{};
    };
    const Vec3 rx = back(x), ry = back(y), rz = back(z);
    Affine r{{rx.x, ry.x, rz.x}, {rx.y, ry.y, rz.y}, {rx.z, ry.z, rz.z}, {}};
    r.shift = -r.direction(shift);
    return r;
  }
  const float f = 1 / det;
  // These are the rows of the inverse, so they are put in crosswise: rx gives 1 with x and 0 with
  // y and z.
  const Vec3 rx = cross(y, z) * f, ry = cross(z, x) * f, rz = cross(x, y) * f;
  Affine r{{rx.x, ry.x, rz.x}, {rx.y, ry.y, rz.y}, {rx.z, ry.z, rz.z}, {}};
  // Undoing p * A + shift means taking the shift away first, so it goes through the inverted axes.
  r.shift = -r.direction(shift);
  return r;
}

void Bounds::add(const Vec3& p) {
  min = {std::min(min.x, p.x), std::min(min.y, p.y), std::min(min.z, p.z)};
  max = {std::max(max.x, p.x), std::max(max.y, p.y), std::max(max.z, p.z)};
}

void Bounds::add(const Bounds& b) {
  // An empty box has its corners at the opposite ends of float; adding them would stretch this one
  // over everything.
  if (b.empty()) return;
  add(b.min);
  add(b.max);
}

Color lerp(const Color& a, const Color& b, float t) {
  t = clamp01(t);
  return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t};
}

float smoothStep(float from, float to, float t) {
  t = clamp01(t);
  // Flat at both ends: 0.25 becomes 0.0625 * 2.5 = 0.15625.
  t = t * t * (3.0f - 2.0f * t);
  return to * t + from * (1 - t);
}

Vec2 normalized(Vec2 v) {
  const float n = length(v);
  return n > 1e-5f ? v * (1 / n) : Vec2{};
}

Vec3 normalized(const Vec3& v) {
  const float n = length(v);
  return n > 1e-5f ? v * (1 / n) : Vec3{};
}

int32_t toInt(float v) { return toInt(double{v}); }

// Casting a double that doesn't fit into int32 is undefined, so the ends are cut off first. Double
// holds both limits exactly, which float doesn't.
int32_t toInt(double v) {
  if (std::isnan(v)) return 0;
  constexpr int32_t low = std::numeric_limits<int32_t>::min(), high = std::numeric_limits<int32_t>::max();
  if (v <= low) return low;
  if (v >= high) return high;
  return static_cast<int32_t>(v);
}

// Relies on the default rounding mode: 2.5 gives 2, 3.5 gives 4.
int32_t roundHalfEven(float v) { return toInt(std::nearbyint(double{v})); }

}  // namespace engine
