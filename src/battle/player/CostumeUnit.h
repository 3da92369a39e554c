#pragma once
// CostumeUnit: the dress of a character's model and what hangs on its bones.

#include "core/prelude.h"

class CharData;
class WeaponData;

// A piece of it: a weapon, hair, a hat.
class AttachObject : public Component {
  CLASS(AttachObject, Component)
  NESTED_ENUM(eTYPE, int32_t, COSTUME = 0, HAIR = 1, FACE = 2, BACK = 3, WEAPON_R = 4, WEAPON_L = 5)
  int32_t attachedEffId = 0;  // others; the effect that plays on it
};

class CostumeUnit : public Component {
  CLASS(CostumeUnit, Component)

  const CharData* charData = nullptr;  // whose dress it is
  virtual void InitCostumeChar(const CharData* chardata, bool /*bweaponshow*/) { charData = chardata; }
  virtual void SetCostume(const CharData* chardata, const WeaponData* /*mainWeaponData*/ = nullptr,
                          const WeaponData* /*subWeaponData*/ = nullptr) {
    charData = chardata;
  }
  virtual AttachObject* GetAttachObject(AttachObject::eTYPE /*type*/) const { return nullptr; }
  virtual void ShowAttachedObject(bool /*show*/) {}
  virtual void ShowWeaponByIndex(int32_t /*weaponIndex*/, const std::string& /*changeWeaponName*/) {}
  virtual void ShowWeaponByWeaponUID(int64_t /*weaponUID*/) {}
  virtual bool HasPartsColor() const { return true; }  // a mask for its dye
};
