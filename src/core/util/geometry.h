#pragma once
// Utility: points and directions. The ground is the plane with y at 0; "flat" means lying in it.

#include "core/LayerHook.h"
#include "core/enums/battle.h"
#include "core/prelude.h"

class Unit;

namespace Utility {

float GetDistanceWithoutY(const Vec3& lhs, const Vec3& rhs);
Vec3 GetDirWithoutY(const Vec3& target, const Vec3& mine);  // from mine to the target
// 1 when the target lies to the right of `fwd`, -1 to the left, 0 straight ahead or behind.
int32_t AngleDir(const Vec3& fwd, const Vec3& targetDir, const Vec3& up);
Vec3 Bezier(const Vec3& p1, const Vec3& p2, const Vec3& p3, float t);
float EulerAngleToSignedAngle(float angle);  // 270 is -90

// Between the directions of a stick and of the world.
Vec3 Get3DDirFrom2DDir(const Vec2& inputDir, bool withCameraRotate);
inline Vec3 Get2DDirFrom3DDir(const Vec3& dir) { return {dir.x, dir.z, dir.y}; }
inline HOOK(Quat(), BattleCameraRotation);  // the battle camera's local rotation, set by the battle

// Where a direction code leads for a unit; flat. Zero without a unit and for codes that lead nowhere.
template <class U>
Vec3 GetDirectionVector(U* unit, eDirection direction);

// The unit that a collider belongs to: on its object or the nearest above.
template <class U = Unit>
U* GetUnitByCollider(const Component* collider) {
  return collider ? collider->getInParents<U>() : nullptr;
}

namespace detail {
eDirection randomDirection();
Vec3 directionOf(const SceneObject& unit, eDirection direction, const SceneObject* target);
}  // namespace detail

template <class U>
Vec3 GetDirectionVector(U* unit, eDirection direction) {
  if (!unit) return {};
  if (direction == eDirection::Random) direction = detail::randomDirection();
  U* target = nullptr;
  if (direction == eDirection::ToTarget || direction == eDirection::FromTarget) {
    target = unit->mainTarget;
    if (!target)
      if (auto* collider = unit->GetMainTargetCollider(true, 0, false, false)) target = collider->Owner;
  }
  return detail::directionOf(*unit->object(), direction, target ? target->object() : nullptr);
}

}  // namespace Utility
