#pragma once
// Requests on items: use, sale, exchange, decomposition, and room for more of them.

#include "state/requests/GameInfoCharacters.h"

class GameInfoItems : public GameInfoCharacters {
 public:
};
