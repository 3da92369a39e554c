#pragma once
// Answers of the server applied to the account's lists: a login fills them, later answers add and merge.

#include "state/GameInfoArena.h"

class GameInfoAppliers : public GameInfoArena {
 public:
};
