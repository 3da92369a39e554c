#pragma once
// Vectors, rotations, colours and single-precision helpers.
//
// The world is left-handed: x right, y up, z forward. Euler angles are degrees and turn about z, then x,
// then y. Results in single precision are visible to players (prices, stats), so nothing here may be
// computed in a wider type behind the caller's back.

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <limits>

namespace engine {

constexpr float kPi = 3.14159265f;

struct Vec2 {
  float x = 0, y = 0;
  friend bool operator==(const Vec2&, const Vec2&) = default;
  Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
  Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
  Vec2 operator-() const { return {-x, -y}; }
  Vec2 operator*(float f) const { return {x * f, y * f}; }
  Vec2& operator+=(Vec2 o) { return *this = *this + o; }
  Vec2& operator-=(Vec2 o) { return *this = *this - o; }
};

struct Vec3 {
  float x = 0, y = 0, z = 0;
  Vec3() = default;
  constexpr Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
  constexpr Vec3(Vec2 v, float z = 0) : x(v.x), y(v.y), z(z) {}
  friend bool operator==(const Vec3&, const Vec3&) = default;
  Vec3 operator+(const Vec3& o) const { return {x + o.x, y + o.y, z + o.z}; }
  Vec3 operator-(const Vec3& o) const { return {x - o.x, y - o.y, z - o.z}; }
  Vec3 operator-() const { return {-x, -y, -z}; }
  Vec3 operator*(float f) const { return {x * f, y * f, z * f}; }
  Vec3& operator+=(const Vec3& o) { return *this = *this + o; }
  Vec3& operator-=(const Vec3& o) { return *this = *this - o; }
  Vec2 xy() const { return {x, y}; }
};

struct Vec4 {
  float x = 0, y = 0, z = 0, w = 0;
  friend bool operator==(const Vec4&, const Vec4&) = default;
  Vec4 operator+(const Vec4& o) const { return {x + o.x, y + o.y, z + o.z, w + o.w}; }
  Vec4 operator-(const Vec4& o) const { return {x - o.x, y - o.y, z - o.z, w - o.w}; }
  Vec4 operator*(float f) const { return {x * f, y * f, z * f, w * f}; }
};

// Red, green, blue and opacity from 0 to 1.
struct Color {
  float r = 1, g = 1, b = 1, a = 1;
  friend bool operator==(const Color&, const Color&) = default;
  Color withAlpha(float alpha) const { return {r, g, b, alpha}; }
  Color operator*(const Color& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
};

// An upright rectangle; (x, y) is its lower left corner.
struct Rect {
  float x = 0, y = 0, width = 0, height = 0;
  friend bool operator==(const Rect&, const Rect&) = default;
  Vec2 center() const { return {x + width * 0.5f, y + height * 0.5f}; }
  bool contains(Vec2 p) const { return p.x >= x && p.x < x + width && p.y >= y && p.y < y + height; }
};

struct Quat {
  float x = 0, y = 0, z = 0, w = 1;
  friend bool operator==(const Quat&, const Quat&) = default;
  static Quat euler(Vec3 degrees);
  static Quat angleAxis(float degrees, Vec3 axis);
  // Turns z toward `forward` with y as close to `up` as that leaves; identity for a zero direction.
  static Quat lookRotation(Vec3 forward, Vec3 up = {0, 1, 0});
  Vec3 toEuler() const;  // each angle in [0, 360)
  Quat inverse() const { return {-x, -y, -z, w}; }
  Quat operator*(const Quat& o) const;  // o first, then this
  Vec3 operator*(const Vec3& v) const;
};
Quat slerp(Quat a, Quat b, float t);  // t clamped to 0..1
// Unchanged when its length is 1 already, so that setting a rotation to itself changes nothing; one without
// any length turns nothing.
Quat normalized(const Quat& q);

// Rotation, scale and shift: the place of an object in its parent or in the world.
struct Affine {
  Vec3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1};  // where the three axes go
  Vec3 shift;
  static Affine of(Vec3 position, Quat rotation, Vec3 scale);
  Vec3 direction(const Vec3& v) const { return x * v.x + y * v.y + z * v.z; }
  Vec3 operator*(const Vec3& p) const { return direction(p) + shift; }
  Affine operator*(const Affine& inner) const;
  Affine inverse() const;  // a flattened axis maps to zero
};

// A box that grows around points; empty until the first.
struct Bounds {
  Vec3 min{std::numeric_limits<float>::max(), std::numeric_limits<float>::max(),
           std::numeric_limits<float>::max()};
  Vec3 max{std::numeric_limits<float>::lowest(), std::numeric_limits<float>::lowest(),
           std::numeric_limits<float>::lowest()};
  bool empty() const { return min.x > max.x; }
  void add(const Vec3& p);
  void add(const Bounds& b);
  Vec3 size() const { return empty() ? Vec3{} : max - min; }
  Vec3 center() const { return empty() ? Vec3{} : (min + max) * 0.5f; }
};

inline float clamp(float v, float low, float high) { return v < low ? low : v > high ? high : v; }
// Not-a-number counts as 0, so that a division by a missing maximum can feed a bar.
inline float clamp01(float v) { return v > 0 ? (v < 1 ? v : 1.0f) : 0.0f; }
inline float lerp(float a, float b, float t) { return a + (b - a) * clamp01(t); }
inline Vec2 lerp(Vec2 a, Vec2 b, float t) { return a + (b - a) * clamp01(t); }
inline Vec3 lerp(const Vec3& a, const Vec3& b, float t) { return a + (b - a) * clamp01(t); }
inline Vec4 lerp(const Vec4& a, const Vec4& b, float t) { return a + (b - a) * clamp01(t); }
Color lerp(const Color& a, const Color& b, float t);
float smoothStep(float from, float to, float t);

inline float dot(const Vec2& a, const Vec2& b) { return a.x * b.x + a.y * b.y; }
inline float dot(const Vec3& a, const Vec3& b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
inline Vec3 cross(const Vec3& a, const Vec3& b) {
  return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
inline float length(const Vec2& v) { return std::sqrt(dot(v, v)); }
inline float length(const Vec3& v) { return std::sqrt(dot(v, v)); }
Vec2 normalized(Vec2 v);         // zero stays zero
Vec3 normalized(const Vec3& v);  // zero stays zero

// Toward zero, saturating at the ends of int32; not-a-number gives 0.
int32_t toInt(float v);
int32_t toInt(double v);
int32_t roundHalfEven(float v);

}  // namespace engine
