/*
 * Measures and limits turns and ways, follows moving goals, and gives chance and noise. Angles go
 * in and out as degrees, while the trigonometry runs in radians, with `kDegrees` between the two.
 * Most steps take either a share, held to 0 to 1, or a greatest amount, beyond which the goal
 * itself comes back. A Follower must be kept between steps, because its speed is half of the
 * spring's state.
 */
#include "engine/math/space.h"

#include <array>
#include <numeric>

#include "engine/math/random.h"

namespace engine {

namespace {

constexpr float kDegrees = 180 / kPi;

float dot(const Quat& a, const Quat& b) { return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w; }

}  // namespace

float angleBetween(const Vec3& a, const Vec3& b) {
  const float sides = length(a) * length(b);
  // Rounding can lift the cosine just above 1, where acos gives not-a-number, hence the clamp. A
  // zero vector makes `sides` 0 and the angle 0.
  return sides > 0 ? std::acos(clamp(dot(a, b) / sides, -1, 1)) * kDegrees : 0;
}

float angleBetween(const Quat& a, const Quat& b) {
  // The dot product is the cosine of half the angle, so it is doubled. q and -q are the same turn,
  // which is why its sign is dropped.
  return 2 * std::acos(std::min(std::abs(dot(normalized(a), normalized(b))), 1.0f)) * kDegrees;
}

float signedAngle(const Vec3& from, const Vec3& to, const Vec3& axis) {
  const float angle = angleBetween(from, to);
  return dot(cross(from, to), axis) < 0 ? -angle : angle;
}

float lerpAngle(float from, float to, float t) {
  // The remainder lies within -180 to 180: from 350 to 10 it is 20, not -340. Halfway is then 360,
  // as the result isn't wrapped.
  const float way = std::remainder(to - from, 360.0f);
  return from + way * clamp01(t);
}

Quat lerpTurn(const Quat& from, const Quat& to, float t) {
  t = clamp01(t);
  // A negative dot product means that the two lie on opposite sides though the turns may be close;
  // turning the sign of `to` takes the short way.
  const float near = 1 - t, far = dot(from, to) < 0 ? -t : t;
  return normalized({from.x * near + to.x * far, from.y * near + to.y * far, from.z * near + to.z * far,
                     from.w * near + to.w * far});
}

Quat turnToward(const Quat& from, const Quat& to, float mostDegrees) {
  const float angle = angleBetween(from, to);
  return angle > mostDegrees ? slerp(from, to, mostDegrees / angle) : to;
}

Vec3 moveToward(const Vec3& from, const Vec3& to, float most) {
  const Vec3 way = to - from;
  const float distance = length(way);
  return distance > most ? from + way * (most / distance) : to;
}

Quat turnFromTo(const Vec3& from, const Vec3& to) {
  const Vec3 a = normalized(from), b = normalized(to);
  if (a == Vec3{} || b == Vec3{}) return {};
  if (const float cosine = dot(a, b); cosine > -0.99999f) {
    const Vec3 axis = cross(a, b);
    // The axis is as long as the sine, and sine to 1 + cosine is the tangent of half the angle. At
    // 90 degrees both parts are 1, which normalises to a half angle of 45.
    return normalized(Quat{axis.x, axis.y, axis.z, 1 + cosine});
  }
  // For opposite directions the cross product vanishes, so any axis square to `a` will do. The
  // choice avoids crossing `a` with an axis almost parallel to it.
  const Vec3 side = cross(a, std::abs(a.x) < 0.9f ? Vec3{1, 0, 0} : Vec3{0, 1, 0});
  return Quat::angleAxis(180, side);
}

Vec3 lerpOnArc(const Vec3& from, const Vec3& to, float t) {
  t = clamp01(t);
  const float angle = angleBetween(from, to) / kDegrees, sine = std::sin(angle);
  // Near 0 and 180 degrees the division by the sine below would blow up.
  if (sine < 1e-4f) return lerp(from, to, t);
  const Vec3 direction =
      normalized(from) * (std::sin((1 - t) * angle) / sine) + normalized(to) * (std::sin(t * angle) / sine);
  return direction * lerp(length(from), length(to), t);
}

// --- Following

// The exact way of a damped spring that is neither too hard nor too soft to swing.
float Follower::step(float at, float goal, float& speed, float time, float seconds) {
  if (seconds <= 0) return at;
  if (time <= 0) {
    speed = 0;
    return goal;
  }
  // From 0 to 10 at rest, with time 1 and a step of 0.5: pull is 2, left 0.368, behind -10 and
  // moved -10. That gives 10 - 20 * 0.368 = 2.64 and a speed of 7.36.
  const float pull = 2 / time, left = std::exp(-pull * seconds), behind = at - goal;
  const float moved = (speed + pull * behind) * seconds;
  const float next = goal + (behind + moved) * left;
  if (behind != 0 && (next - goal) * behind < 0) {  // it came too fast: it stops there
    speed = 0;
    return goal;
  }
  speed = (speed - pull * moved) * left;
  return next;
}

Vec3 Follower::next(const Vec3& at, const Vec3& goal, float time, float seconds) {
  // Each axis is a spring of its own. The next() for single numbers uses the x speed as well, so
  // one Follower can't serve both.
  return {step(at.x, goal.x, speed_.x, time, seconds), step(at.y, goal.y, speed_.y, time, seconds),
          step(at.z, goal.z, speed_.z, time, seconds)};
}

// --- Chance

Vec3 randomInSphere() {
  for (;;) {
    const Vec3 p{random::inclusive(-1.0f, 1.0f), random::inclusive(-1.0f, 1.0f),
                 random::inclusive(-1.0f, 1.0f)};
    // Throwing away the corners of the cube keeps the spread even; about half of the draws pass.
    if (dot(p, p) <= 1) return p;
  }
}

float perlinNoise(float x, float y) {
  // The same everywhere and for ever, whatever the random source has given.
  static const std::array<uint8_t, 256> order = [] {
    std::array<uint8_t, 256> all;
    std::iota(all.begin(), all.end(), uint8_t{0});
    uint32_t state = 12345;
    for (size_t i = all.size() - 1; i > 0; --i) {
      state = state * 1664525u + 1013904223u;
      // The upper bits are used because the low ones of such a generator repeat after few steps.
      std::swap(all[i], all[(state >> 16) % (i + 1)]);
    }
    return all;
  }();
  const float left = std::floor(x), low = std::floor(y), inX = x - left, inY = y - low;
  const auto pull = [&](int32_t cornerX, int32_t cornerY) {
    // Going through a whole number wraps negative cells too: -1 becomes 255. The pattern repeats
    // every 256 units.
    const auto column = static_cast<uint8_t>(static_cast<int64_t>(left) + cornerX);
    const auto row = static_cast<uint8_t>(static_cast<int64_t>(low) + cornerY);
    const float angle = order[static_cast<uint8_t>(order[column] + row)] * (2 * kPi / 256);
    return std::cos(angle) * (inX - static_cast<float>(cornerX)) +
           std::sin(angle) * (inY - static_cast<float>(cornerY));
  };
  // Its slope is 0 at both ends, so neighbouring cells join without a crease.
  const auto soft = [](float t) { return t * t * t * (t * (t * 6 - 15) + 10); };
  const float below = lerp(pull(0, 0), pull(1, 0), soft(inX));
  const float above = lerp(pull(0, 1), pull(1, 1), soft(inX));
  // The mix reaches about 0.707 either way, which the factor brings to 0.5 around the middle.
  return clamp01(0.5f + lerp(below, above, soft(inY)) * 0.70710678f);
}

}  // namespace engine
