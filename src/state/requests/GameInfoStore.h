#pragma once
// Requests on the store and gachas.

#include "state/requests/GameInfoMatches.h"

class GameInfoStore : public GameInfoMatches {
 public:
};
