/*
 * Looks up a weapon's battle options by slot; the queries for items, models and clones answer
 * null, and those about its skill zero or false, so callers have to be ready for a character
 * without a weapon.
 */
#include "battle/player/Player.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

REGISTER_CLASS(PlayerWeapons)

void PlayerWeapons::ChangeWeapon(bool init) {}
void PlayerWeapons::ShowWeapon(bool show) {}
void PlayerWeapons::LoadShieldEffects() {}
BattleOption* PlayerWeapons::boWeapon() const { return nullptr; }
BOWeapon* PlayerWeapons::GetBOWeaponBySlot(eWeaponSlot wpnSlot) const {
  // The slot's number is the index and isn't checked, so it must lie within weapons. The slot
  // keeps ownership, and the pointer is null while it has no options.
  return weapons[static_cast<size_t>(toNumber(wpnSlot))].options.get();
}
float PlayerWeapons::GetWeaponUseSp() const { return 0; }
bool PlayerWeapons::HasWeaponActiveSkill() const { return false; }
bool PlayerWeapons::IsActiveWeaponSkill() const { return false; }
sWeaponItem* PlayerWeapons::GetCurrentWeaponItemOrNull() const { return nullptr; }
AttachObject* PlayerWeapons::GetCurrentLWeaponOrNull() const { return nullptr; }
AttachObject* PlayerWeapons::GetCurrentRWeaponOrNull() const { return nullptr; }
Unit* PlayerWeapons::GetCurrentUnitWeaponOrNull() const { return nullptr; }
Unit* PlayerWeapons::GetCurrentUnitWeaponCloneOrNull(int32_t index) const { return nullptr; }
void PlayerWeapons::HideCurrentUnitWeaponClone() {}
