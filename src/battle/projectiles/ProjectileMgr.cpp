#include "battle/projectiles/ProjectileMgr.h"

#include "assets/effects/EffectManager.h"
#include "battle/unit/Unit.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

REGISTER_CLASS(ProjectileMgr)
void ProjectileMgr::AddActiveProjectile(Projectile* projectile) {}
void ProjectileMgr::RemoveActiveProjectile(Projectile* projectile) {}
auto ProjectileMgr::GetProjectile(const Vec3& comparePos, float distance) const
    -> std::vector<Ref<Projectile>> {
  return {};
}
void ProjectileMgr::DestroyAllProjectile(bool isPlayDirector) {}
