#pragma once
// The constants of the account and the lobby, for services that lie below both.

#include "assets/config/game_config.h"
#include "core/LayerHook.h"
#include "core/prelude.h"

// Whoever loads the tables tells where they are. Until then the constants have their first values.
inline HOOK(const GameConfig*(), FindGameConfig);

const GameConfig& CurrentGameConfig();
