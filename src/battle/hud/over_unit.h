#pragma once
// Where things float that belong to a unit: over its bone "hpbar", or over its collider when it has none.

#include "battle/unit/Unit.h"

struct ColliderShares {
  float standing = 1, lying = 0.5f;  // of its height
};

Vec3 PlaceOverUnit(const Unit& unit, const Vec3& add, const Vec3& addLying, const ColliderShares& heights);
// Moves an object there and turns it to the camera, which sees it no larger than from some metres away.
void PlaceOverUnit(SceneObject& what, const Unit& unit, const Vec3& add, const Vec3& addLying,
                   const ColliderShares& heights);
