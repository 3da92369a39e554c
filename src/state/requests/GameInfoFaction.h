#pragma once
// Requests on the faction event.

#include "state/requests/GameInfoFriends.h"

class GameInfoFaction : public GameInfoFriends {
 public:
};
