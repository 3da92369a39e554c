#pragma once
// UIItemStateUnit: the small picture on a cell that tells where the thing is in use.

#include "core/widgets/FSlot.h"
#include "engine/ui/sprite.h"
#include "state/records/characters.h"
#include "state/records/places.h"

class UIItemStateUnit : public FUnit {
  CLASS(UIItemStateUnit, FUnit)

  Ref<Picture> kIconTex;
  FIELDS(kIconTex)

  // Without a place the last picture stays.
  void InitItemStateUnit(const CharData* character);
  void InitItemStateUnit(const GameTable::Character::Param* character);
  void InitItemStateUnit(const WeaponData* weapon);  // that holds the gem
  void InitItemStateUnit(const FacilityData& facility);
  void InitItemStateUnit(const BadgeData& badge);
  void InitItemStateUnit(const Dispatch* dispatch);
  void InitArmoryStateUnit();

 private:
  void Show(const std::string& set);
};
