#pragma once
// GameSupport: makes what a battle needs from its templates. What lacks its template gives none.

#include <cstdint>
#include <string_view>

class PlayerMinion;
class Projectile;
class Unit;

namespace engine {
class ParticleSystem;
class SceneObject;
}  // namespace engine

namespace GameSupport {

Projectile* CreateProjectile(std::string_view path);             // not in flight yet
Unit* CreateUnitWeapon(std::string_view path, bool bautoinit);   // a weapon that is a unit; not in play yet
PlayerMinion* CreatePlayerMinion(int32_t tableId, Unit* owner);  // of a monster; not in play yet
engine::ParticleSystem* CreateParticle(std::string_view path, engine::SceneObject* parent);  // hidden

}  // namespace GameSupport
