#pragma once
// GameSupport: makes what a battle needs from its templates. What lacks its template gives none.

#include <cstdint>
#include <string_view>

class PlayerMinion;
class Projectile;
class Unit;

namespace GameSupport {

Projectile* CreateProjectile(std::string_view path);             // not in flight yet
PlayerMinion* CreatePlayerMinion(int32_t tableId, Unit* owner);  // of a monster; not in play yet

}  // namespace GameSupport
