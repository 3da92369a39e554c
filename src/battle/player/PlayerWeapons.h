#pragma once
// PlayerWeapons: a character has a main weapon and may have a second one. Taking the other into hand builds
// up its numbers anew, ends what the first one's effects do, and keeps the share of life that is left.
//
// Some weapons are units themselves, and fight beside their owner.

#include "battle/player/PlayerSkills.h"

class AttachObject;
struct sWeaponItem;

class PlayerWeapons : public PlayerSkills {
  CLASS(PlayerWeapons, PlayerSkills)

  void ChangeWeapon(bool init);  // init: sets up the one in hand
  bool HasSubWeapon() const { return weapons[1].data != nullptr; }
  bool IsFirstWeapon() const { return curWeaponIndex == 0; }
  void ShowWeapon(bool show) override;
  void LoadShieldEffects() override;

  // --- Its effects and its skill
  BattleOption* boWeapon() const;  // none without a weapon
  BOWeapon* GetBOWeaponBySlot(eWeaponSlot wpnSlot) const;
  float GetWeaponUseSp() const;  // points that its skill takes
  bool HasWeaponActiveSkill() const;
  bool IsActiveWeaponSkill() const;  // there are enough points for it

  // --- The weapon in hand
  const WeaponData* GetCurrentWeaponDataOrNull() const { return weaponInHand().data.get(); }
  sWeaponItem* GetCurrentWeaponItemOrNull() const;
  AttachObject* GetCurrentLWeaponOrNull() const;
  AttachObject* GetCurrentRWeaponOrNull() const;
  Unit* GetCurrentUnitWeaponOrNull() const;  // one that fights by itself
  Unit* GetCurrentUnitWeaponCloneOrNull(int32_t index) const;
  void HideCurrentUnitWeaponClone();  // those of both weapons
  virtual void OnAfterChangeWeapon() {}

 protected:
  const WeaponSlot& weaponInHand() const { return weapons[static_cast<size_t>(curWeaponIndex)]; }

 private:
  void TakeOther();
  void EndStacks();
  void EndEffectsOf(const WeaponSlot& weapon);
};
