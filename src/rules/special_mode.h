#pragma once
// The special mode: games that can be played once in a while. The server says which one comes next and when;
// one item opens them again at once, another one chooses a different game.

#include <vector>

#include "assets/tables/game_table.h"

namespace GameSupport {

constexpr int32_t kChangesSpecialMode = 21, kOpensSpecialMode = 22;  // by SubType among the materials
const GameTable::Item::Param* GetSpecialModeChangeItem();
const GameTable::Item::Param* GetSpecialModeResetItem();

std::vector<const GameTable::Stage::Param*> GetSpecialModeStages();
const GameTable::Stage::Param* GetNextSpecialModeStage();  // the first one while the server names none

}  // namespace GameSupport
