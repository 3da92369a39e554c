#pragma once
// Player: a playable character in a battle.

#include "battle/player/InputController.h"
#include "battle/unit/Unit.h"

class ActionSelectSkillBase;
class BattleOption;
class WeaponData;

class Player : public Unit {
  CLASS(Player, Unit)

  NESTED_ENUM(eCharAttrType, int32_t, None = 0, Support = 1, Protect = 2, Aggressive = 3)
  eCharAttrType CharAttrType = eCharAttrType::None;  // its role in a team

  // --- What it does
  bool UsingUltimateSkill = false;
  bool ExtreamEvading = false;
  bool ContinuingDash = false;  // a dash goes on into the next
  bool IsMissionStart = false;  // before it, it doesn't move
  bool IsAutoMove = false;
  bool CancelComboAttack = true;  // a combo that ends begins at its first blow again
  bool OpponentPlayer = false;    // of the other side in the arena
  bool LockChangeFace = false;    // others
  float DecreaseSkillCoolTimeValue = 0;

  virtual bool IsActiveWeaponSkill() const { return false; }  // it has the points for it
  virtual BattleOption* boWeapon() const { return nullptr; }  // the effects of the weapon in hand
  virtual const WeaponData* GetCurrentWeaponDataOrNull() const { return nullptr; }

  // --- Hooks of the characters
  virtual void OnStartSkill(ActionSelectSkillBase* /*skill*/) {}
  virtual void OnStartUSkill() {}

  Unit* GetCurrentUnitWeaponOrNull() const { return nullptr; }  // a weapon that fights by itself
};
