#pragma once
// CostumeUnit: the dress of a character's model and what hangs on its bones.

#include "core/prelude.h"

class CharData;
class WeaponData;

class CostumeUnit : public Component {
  CLASS(CostumeUnit, Component)

  const CharData* charData = nullptr;  // whose dress it is
  virtual void InitCostumeChar(const CharData* chardata, bool /*bweaponshow*/) { charData = chardata; }
  virtual void SetCostume(const CharData* chardata, const WeaponData* /*mainWeaponData*/ = nullptr,
                          const WeaponData* /*subWeaponData*/ = nullptr) {
    charData = chardata;
  }
  virtual void ShowAttachedObject(bool /*show*/) {}
  virtual void ShowWeaponByIndex(int32_t /*weaponIndex*/, const std::string& /*changeWeaponName*/) {}
  virtual void ShowWeaponByWeaponUID(int64_t /*weaponUID*/) {}
  virtual bool HasPartsColor() const { return false; }  // a mask for its dye
};
