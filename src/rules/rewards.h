#pragma once
// What rewards are called, and what kind of item one is.

#include <string>

#include "assets/tables/game_table.h"
#include "state/records/server.h"

namespace GameSupport {

std::string GetProductName(const RewardData& data);  // with its amount; empty for what has no name

bool IsPackageInfoPopupItem(const GameTable::Item::Param& item);  // it holds other things
bool IsAbleSellItem(const GameTable::Item::Param& item);

}  // namespace GameSupport
