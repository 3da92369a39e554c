#include "battle/hud/over_unit.h"

#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "engine/render/camera.h"

Vec3 PlaceOverUnit(const Unit& unit, const Vec3& add, const Vec3& addLying, const ColliderShares& heights) {
  const bool isLying = unit.aniEvent && unit.aniEvent->IsLyingAni();
  const Vec3& offset = isLying ? addLying : add;
  if (const SceneObject* bone = unit.GetBone("hpbar")) return bone->worldPosition() + offset;
  Vec3 place = unit.object()->worldPosition() + offset;
  if (unit.MainCollider)
    place.y += unit.MainCollider->height() * (isLying ? heights.lying : heights.standing);
  return place;
}

void PlaceOverUnit(SceneObject& what, const Unit& unit, const Vec3& add, const Vec3& addLying,
                   const ColliderShares& heights) {
  const Camera* camera = Camera::main();
  if (!camera) return;
  what.setWorldPosition(PlaceOverUnit(unit, add, addLying, heights));
  what.setWorldRotation(camera->object()->worldRotation());
}
