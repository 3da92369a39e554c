#pragma once
// Requests on facilities and dispatches.

#include "state/requests/GameInfoRooms.h"

class GameInfoFacilities : public GameInfoRooms {
 public:
};
