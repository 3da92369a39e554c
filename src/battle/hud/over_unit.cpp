/*
 * Finds the point over a unit where something should float, and can move an object there. The
 * first function works out the point from bone or collider; the second uses it, then sets size and
 * rotation by the main camera. Without a camera the object is left untouched.
 */
#include "battle/hud/over_unit.h"

#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "engine/render/camera.h"

Vec3 PlaceOverUnit(const Unit& unit, const Vec3& add, const Vec3& addLying, const ColliderShares& heights) {
  const bool isLying = unit.aniEvent && unit.aniEvent->IsLyingAni();
  const Vec3& offset = isLying ? addLying : add;
  // The bone moves with the pose, so the shares of the collider don't count here.
  if (const SceneObject* bone = unit.GetBone("hpbar")) return bone->worldPosition() + offset;
  Vec3 place = unit.object()->worldPosition() + offset;
  if (unit.MainCollider)
    place.y += unit.MainCollider->height() * (isLying ? heights.lying : heights.standing);
  return place;
}

void PlaceOverUnit(SceneObject& what, const Unit& unit, const Vec3& add, const Vec3& addLying,
                   const ColliderShares& heights) {
  constexpr float kFullSize = 7;  // metres; nearer ones would hide the fight
  const Camera* camera = Camera::main();
  if (!camera) return;
  const Vec3 place = PlaceOverUnit(unit, add, addLying, heights);
  what.setWorldPosition(place);
  // At 3.5 m the size is 0.5, from 7 m on it is 1. Nearer than that, the shrinking makes up for
  // the closeness.
  const float size = std::min(1.0f, length(place - camera->object()->worldPosition()) / kFullSize);
  what.setScale({size, size, size});
  what.setWorldRotation(camera->object()->worldRotation());
}
