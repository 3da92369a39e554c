#pragma once
// What rewards are called, and what kind of item one is.

#include <string>

#include "assets/tables/game_table.h"
#include "state/records/server.h"

namespace GameSupport {

Shared<RewardData> MakeReward(const GameTable::Random::Param& row);
// What the rows of `Random` with that GroupID bring: all of them, or the first one; null without any.
SharedList<RewardData> GetRewardsOfGroup(int32_t group);
Shared<RewardData> GetFirstReward(int32_t group);
std::string GetProductName(const RewardData& data);  // with its amount; empty for what has no name

bool IsPackageInfoPopupItem(const GameTable::Item::Param& item);  // it holds other things
bool IsAbleSellItem(const GameTable::Item::Param& item);

}  // namespace GameSupport
