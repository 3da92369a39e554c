#pragma once
// Requests on missions, passes, events and login bonuses.

#include "state/requests/GameInfoMails.h"

class GameInfoMissions : public GameInfoMails {
 public:
};
