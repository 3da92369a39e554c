#pragma once
// What the player gains and spends: reward packs, used materials, results of stages.

#include "state/GameInfoAppliers.h"

class GameInfoProducts : public GameInfoAppliers {
 public:
};
