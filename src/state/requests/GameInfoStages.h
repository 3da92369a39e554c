#pragma once
// Requests on stages and the rankings of time attack.

#include "state/requests/GameInfoBadges.h"

class GameInfoStages : public GameInfoBadges {
 public:
};
