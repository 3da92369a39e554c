#pragma once
// Operations: heroes go out together for a time and bring things home, the more the more of them go.

#include "economy/deals.h"

namespace economy {

using Operation = GameTable::FacilityOperationRoom::Param;

const Operation* FindOperation(const GameTable& tables, int32_t group, int32_t participants);  // or none
// Only so many may be on the way at once, over all rooms.
int32_t PlacesOnTheWay(int32_t away);
Gain BringHome(const Operation& operation);  // drawn anew each time

}  // namespace economy
