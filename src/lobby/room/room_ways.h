#pragma once
// Ways from one furnished room to the next, home, and to what is sold for them.

#include "assets/tables/game_table.h"
#include "core/FComponent.h"
#include "core/enums/items.h"

namespace RoomWays {

void Enter(int32_t theme);  // an empty room of that theme; what became of this one is lost
void GoHome();              // likewise, through the door
void Furnish(bool isHome);  // back to the screen that furnishes this one; home from there, if that is meant

// The shop's box. `screen` is renewed after the purchase, and then `bought` follows. Nothing without an
// offer.
using Offer = GameTable::StoreRoom::Param;
const Offer* OfferOf(eREWARDTYPE type, int32_t id);
void ShowOffer(FComponent& screen, const Offer* offer, Callback<void()> bought = {});

}  // namespace RoomWays
