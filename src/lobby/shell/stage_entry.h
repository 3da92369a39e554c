#pragma once
// Stages as the lobby sees them.

#include <string>

#include "assets/tables/game_table.h"

// From the lobby into a stage that the server has let begin.
void EnterStage(const GameTable::Stage::Param& stage, const std::string& scene);

namespace GameSupport {

bool IsShowGameStroyUI();  // a story is told over the battle

}  // namespace GameSupport
