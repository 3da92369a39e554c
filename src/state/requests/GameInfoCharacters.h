#pragma once
// Requests on characters: new ones, grades, skills, costumes and their colours, weapons, presents.

#include "state/requests/GameInfoAccount.h"

class GameInfoCharacters : public GameInfoAccount {
 public:
};
