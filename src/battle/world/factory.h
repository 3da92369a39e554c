#pragma once
// GameSupport: makes what a battle needs from its templates. What lacks its template gives none.

#include <cstdint>
#include <memory>
#include <string_view>

#include "assets/tables/characters_sheets.h"

class CharData;
class Director;
class Player;
class PlayerMinion;
class Projectile;
class Unit;

namespace engine {
class ParticleSystem;
class SceneObject;
}  // namespace engine

namespace GameSupport {

// A character, hidden from the fight until it is activated. Those of the arena, and friends' ones, still lack
// their dress: their weapons come with the team record.
Player* CreatePlayer(const std::shared_ptr<CharData>& charData, bool isFriendData, bool opponentPlayer);
Player* CreatePlayer(const sheets::Character::Param& param);  // in plain clothes

Projectile* CreateProjectile(std::string_view path);             // not in flight yet
Unit* CreateUnitWeapon(std::string_view path, bool bautoinit);   // a weapon that is a unit; not in play yet
PlayerMinion* CreatePlayerMinion(int32_t tableId, Unit* owner);  // of a monster; not in play yet
Director* CreateDirector(std::string_view path);                 // hidden
engine::ParticleSystem* CreateParticle(std::string_view path, engine::SceneObject* parent);  // hidden

// Where a weapon that is a unit hangs on its owner's model: the places are counted from 1 on.
engine::SceneObject* GetSubWeaponBoneOrNull(engine::SceneObject* parent, bool isLeft, int32_t idx);

}  // namespace GameSupport
