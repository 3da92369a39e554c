#pragma once
// Small facts about a stage, and whether new players are still shown the way to them.

#include "assets/tables/game_table.h"

namespace GameSupport {

int32_t GetStageMissionCount(const GameTable::Stage::Param& stage);  // 0 to 3
bool ShowLobbyStageHand();  // until the stage that GameConfig.ShowStageHand names is cleared

}  // namespace GameSupport
