/*
 * Turns a record's costume flags into switches, and the switches back into bits.
 */
#include "lobby/characters/costume/CostumeLook.h"

using enum eCostumeStateFlag;

CostumeLook CostumeLook::WornBy(const CharData& character) {
  return {character.CostumeColor, character.IsOnCostumeStateFlag(CSF_HAIR),
          character.IsOnCostumeStateFlag(CSF_ATTACH_1), character.IsOnCostumeStateFlag(CSF_ATTACH_2)};
}

CostumeLook CostumeLook::First(const GameTable::Costume::Param& costume) {
  return {.showsOwnHair = !costume.HairModel.empty() && costume.SubHairChange == 1};
}

// The enum values are bit positions, not masks: a switch that is on adds 1 shifted by its value.
int32_t CostumeLook::Flags() const {
  return showsOwnHair << toNumber(CSF_HAIR) | hidesAccessories << toNumber(CSF_ATTACH_1) |
         showsOtherParts << toNumber(CSF_ATTACH_2);
}
