/*
 * Works out directions, distances and curves, dropping y through `flat` where only the ground
 * counts. GetDirectionVector in the header settles a random code and the target first; directionOf
 * then builds the vector from the unit's own axes. Whether `flat` comes before or after
 * `normalized` decides how long a result is.
 */
#include "core/util/geometry.h"

#include "engine/math/random.h"

namespace Utility {

namespace {
Vec3 flat(const Vec3& v) { return {v.x, 0, v.z}; }
}  // namespace

float GetDistanceWithoutY(const Vec3& lhs, const Vec3& rhs) { return length(flat(lhs - rhs)); }

Vec3 GetDirWithoutY(const Vec3& target, const Vec3& mine) { return normalized(flat(target - mine)); }

int32_t AngleDir(const Vec3& fwd, const Vec3& targetDir, const Vec3& up) {
  // With fwd (0, 0, 1), target (1, 0, 0) and up (0, 1, 0) the cross product is (0, 1, 0), so side
  // is 1: right.
  const float side = dot(cross(fwd, targetDir), up);
  return side > 0 ? 1 : side < 0 ? -1 : 0;
}

Vec3 Bezier(const Vec3& p1, const Vec3& p2, const Vec3& p3, float t) {
  const float rest = 1 - t;
  return p1 * (rest * rest) + p2 * (2 * rest * t) + p3 * (t * t);
}

float EulerAngleToSignedAngle(float angle) { return angle > 180 ? angle - 360 : angle; }

Vec3 Get3DDirFrom2DDir(const Vec2& inputDir, bool withCameraRotate) {
  const Vec3 dir(inputDir.x, 0, inputDir.y);
  // Flattening comes before normalizing, or the camera's tilt would shorten the result.
  return normalized(withCameraRotate ? flat(BattleCameraRotation() * dir) : dir);
}

eDirection detail::randomDirection() {
  return static_cast<eDirection>(random::inclusive(toNumber(eDirection::Left), toNumber(eDirection::Random)));
}

Vec3 detail::directionOf(const SceneObject& unit, eDirection direction, const SceneObject* target) {
  const Vec3 r = unit.right();
  const Vec3 f = unit.forward();
  // Flattened only at the end, so a target 3 ahead and 4 above gives a vector 0.6 long. Without a
  // target, ToTarget is forward and FromTarget backward.
  const Vec3 toTarget = target ? normalized(target->worldPosition() - unit.worldPosition()) : f;
  switch (direction) {
    case eDirection::Left: return flat(-r);
    case eDirection::Right: return flat(r);
    case eDirection::LeftForward: return flat(normalized(f - r));
    case eDirection::RightForward: return flat(normalized(f + r));
    case eDirection::Back: return flat(-f);
    case eDirection::LeftBack: return flat(normalized(-f - r));
    case eDirection::RightBack: return flat(normalized(-f + r));
    case eDirection::Forward: return flat(f);
    case eDirection::ToTarget: return flat(toTarget);
    case eDirection::FromTarget: return flat(-toTarget);
    default: return {};
  }
}

}  // namespace Utility
