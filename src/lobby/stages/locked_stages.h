#pragma once
// What players are told who touch a stage, an hour or a chapter that is still locked.

#include "assets/tables/game_table.h"

// The stage that opens this one, which may be the first of a list. Null for a list without stages.
void SayWhatOpens(const GameTable::Stage::Param* locked);
