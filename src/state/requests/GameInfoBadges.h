#pragma once
// Requests on badges.

#include "state/requests/GameInfoCards.h"

class GameInfoBadges : public GameInfoCards {
 public:
};
