#pragma once
// Requests on weapons and the weapon depot.

#include "state/requests/GameInfoItems.h"

class GameInfoWeapons : public GameInfoItems {
 public:
};
