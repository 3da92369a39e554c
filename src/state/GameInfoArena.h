#pragma once
// The arena, its tower, dispatches, trades and what else a login brings besides the account's lists.

#include "state/GameInfoMarkers.h"

class GameInfoArena : public GameInfoMarkers {
 public:
};
