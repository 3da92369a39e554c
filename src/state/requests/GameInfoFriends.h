#pragma once
// Requests on friends and the community.

#include "state/requests/GameInfoMissions.h"

class GameInfoFriends : public GameInfoMissions {
 public:
};
