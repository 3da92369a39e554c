#pragma once
// Stages as the lobby sees them.

#include <string>

#include "assets/tables/game_table.h"

// Whether a run that costs so many tickets can begin: there are enough, its event is open, and what it brings
// finds room. If not, the player is told why.
bool MayEnterStage(const GameTable::Stage::Param& stage, int32_t tickets);
// From the lobby into a stage that the server has let begin.
void EnterStage(const GameTable::Stage::Param& stage, const std::string& scene);
