#pragma once
// Requests on gems.

#include "state/requests/GameInfoWeapons.h"

class GameInfoGems : public GameInfoWeapons {
 public:
};
