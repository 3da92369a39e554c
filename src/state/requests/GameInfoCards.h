#pragma once
// Requests on cards and the collection book.

#include "state/requests/GameInfoGems.h"

class GameInfoCards : public GameInfoGems {
 public:
};
