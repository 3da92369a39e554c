#pragma once
// Requests on the arena and its tower.

#include "state/requests/GameInfoStages.h"

class GameInfoMatches : public GameInfoStages {
 public:
};
