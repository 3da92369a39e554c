#pragma once
// Marks of things that are new to the player, and checks of the player's standing.

#include "state/GameInfoLookups.h"

class GameInfoMarkers : public GameInfoLookups {
 public:
};
