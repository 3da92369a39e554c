#pragma once
// The way from the lobby into a stage that the server has let begin.

#include <string>

#include "assets/tables/game_table.h"

void EnterStage(const GameTable::Stage::Param& stage, const std::string& scene);
