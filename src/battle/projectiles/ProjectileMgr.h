#pragma once
// ProjectileMgr: the projectiles that are in flight, in the order in which they were fired.

#include "battle/projectiles/Projectile.h"

class ProjectileMgr : public Component {
  CLASS(ProjectileMgr, Component)

  void AddActiveProjectile(Projectile* projectile);  // when it flies
  void RemoveProjectile(Projectile* projectile);
  std::vector<Ref<Projectile>> GetProjectile(const Vec3& comparePos, float distance) const;  // so near
  Projectile* FindProjectileOrNull(const Projectile* pjt) const;                             // itself
  // Ends them in their next step. A cut-scene spares some.
  void DestroyAllProjectile(bool checkDontDestroyOnPlayDirector);

 private:
  std::vector<Ref<Projectile>> mListActiveProjectile_;
};
