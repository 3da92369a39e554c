#pragma once
// GameSupport: makes what a battle needs from its templates. What lacks its template gives none.

#include <string_view>

class Projectile;

namespace GameSupport {

Projectile* CreateProjectile(std::string_view path);  // not in flight yet

}  // namespace GameSupport
