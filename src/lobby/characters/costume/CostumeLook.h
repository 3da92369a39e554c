#pragma once
// CostumeLook: what the player can change about a costume: its colour, and three switches, which are bits of
// a character's CostumeStateFlag.

#include "state/records/characters.h"

struct CostumeLook {
  int32_t color = 0;          // behind the costume's own colours comes the player's dye
  bool showsOwnHair = false;  // not the costume's
  bool hidesAccessories = false;
  bool showsOtherParts = false;

  static CostumeLook WornBy(const CharData& character);
  static CostumeLook First(const GameTable::Costume::Param& costume);  // as a new one is shown
  int32_t Flags() const;
  bool operator==(const CostumeLook&) const = default;
};
