/*
 * Keeps the list of flying projectiles, which Projectile::Fire enters and Projectile::Vanish
 * leaves. An entry can turn null when its projectile is destroyed, so each walk checks for that.
 */
#include "battle/projectiles/ProjectileMgr.h"

REGISTER_CLASS(ProjectileMgr)

void ProjectileMgr::AddActiveProjectile(Projectile* projectile) {
  if (projectile && projectile->IsActivate()) mListActiveProjectile_.push_back(projectile);
}

// And those that were destroyed in flight.
void ProjectileMgr::RemoveProjectile(Projectile* projectile) {
  std::erase_if(mListActiveProjectile_, [&](Projectile* p) { return !p || p == projectile; });
}

std::vector<Ref<Projectile>> ProjectileMgr::GetProjectile(const Vec3& comparePos, float distance) const {
  std::vector<Ref<Projectile>> found;
  for (Projectile* p : mListActiveProjectile_)
    if (p && length(p->object()->worldPosition() - comparePos) <= distance) found.push_back(p);
  return found;
}

Projectile* ProjectileMgr::FindProjectileOrNull(const Projectile* pjt) const {
  for (Projectile* p : mListActiveProjectile_)
    if (p && p == pjt) return p;
  return nullptr;
}

void ProjectileMgr::DestroyAllProjectile(bool checkDontDestroyOnPlayDirector) {
  // Walks a copy, because RemoveProjectile changes the list, and End may hide a projectile at
  // once, which removes it as well.
  for (const std::vector<Ref<Projectile>> flying = mListActiveProjectile_; Projectile * p : flying) {
    if (!p || (checkDontDestroyOnPlayDirector && p->DontDestroyOnPlayDirector)) continue;
    // Off the list right away, so GetProjectile no longer finds one that has yet to take its last
    // step.
    RemoveProjectile(p);
    p->End();
  }
}
