#include "battle/world/factory.h"

#include "assets/ResourceMgr.h"
#include "battle/projectiles/Projectile.h"

namespace GameSupport {

Projectile* CreateProjectile(std::string_view path) {
  auto* projectile = ResourceMgr::CreateFromAssetBundle<Projectile>("projectile", path);
  if (projectile) projectile->object()->setActive(true);
  return projectile;
}

}  // namespace GameSupport
