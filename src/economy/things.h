#pragma once
// What can be done with things beside making them grow: more of them are bought with crystals, weapons and
// cards are taken apart, and cards change their type.

#include "economy/deals.h"

struct GameConfig;

namespace economy {

// So many of an item that the player lacks; 0 where it isn't sold in this way.
int32_t CashPriceOf(const GameTable::Item::Param& item, int32_t count);
std::optional<Deal> BuyMissing(const GameTable::Item::Param& item, int32_t count);

// What comes of a thing that is taken apart: all rows of the group that its row names.
std::vector<Gain> PartsOf(const GameTable& tables, int32_t group);
inline bool CanTakeApart(const GameTable::Weapon::Param& weapon) { return weapon.Decomposable == 1; }
inline bool CanTakeApart(const GameTable::Card::Param&) { return true; }

// Paid in gold or crystals. `type` is the new one, an eCARDTYPE, `now` the one it has.
std::optional<Deal> ChangeType(const GameConfig& config, const GameTable::Card::Param& card, int32_t now,
                               int32_t type, eGOODSTYPE goods);

}  // namespace economy
