#pragma once
// ProjectileMgr: the projectiles that are in flight.

#include "battle/projectiles/Projectile.h"

class ProjectileMgr : public Component {
  CLASS(ProjectileMgr, Component)

  void AddActiveProjectile(Projectile* projectile);
  void RemoveActiveProjectile(Projectile* projectile);
  std::vector<Ref<Projectile>> GetProjectile(const Vec3& comparePos, float distance) const;  // so near
  void DestroyAllProjectile(bool isPlayDirector);  // ends them; a cut-scene leaves some

 private:
  std::vector<Ref<Projectile>> active_;
};
