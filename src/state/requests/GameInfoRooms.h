#pragma once
// Requests on rooms and the figures in them.

#include "state/requests/GameInfoStore.h"

class GameInfoRooms : public GameInfoStore {
 public:
};
