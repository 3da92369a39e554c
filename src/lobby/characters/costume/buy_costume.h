#pragma once
// Buying a costume for goods, from wherever one is shown.

#include "assets/tables/game_table.h"
#include "core/prelude.h"

// Asks the player, pays what the costume costs now, and says what came of it; then `onBought` follows. It
// ends with the screen that asks.
void BuyCostume(Component& screen, const GameTable::Costume::Param& costume, Callback<void()> onBought);
