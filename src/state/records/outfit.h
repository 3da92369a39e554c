#pragma once
// What a character of another player wears and can, as the server describes it. None of these things are the
// account's: their unique ids are 0, those of cards their slot.

#include <array>
#include <cstdint>

#include "net/records/arena.h"
#include "state/records/characters.h"
#include "state/records/equipment.h"

namespace outfit {

void SetLook(CharData& character, const PktInfoConPosCharDetail& detail);
void SetSkills(CharData& character, const std::array<uint32_t, 4>& skills);  // their levels aren't known: 1

// Nothing changes when the slot is empty. There are always four gems, some with table id 0.
void SetWeapon(Shared<WeaponData>& weapon, SharedList<GemData>& gems,
               const PktInfoConPosCharDetail::WpnInfo& info);

// By slot, null for an empty one.
void SetCards(CharData& character, SharedList<CardData>& cards,
              const std::array<PktInfoConPosCharDetail::CardInfo, 3>& infos);

}  // namespace outfit
