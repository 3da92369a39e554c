#pragma once
// Where a thing can be found, by the group that its row names.

#include <vector>

#include "assets/tables/game_client_table.h"

using WayToGet = GameClientTable::Acquisition::Param;

std::vector<const WayToGet*> WaysToGet(int32_t acquisitionId);
void FollowWay(const WayToGet& way);  // closes the popups; who may not go there yet stays on the panel
