#pragma once
// Finding records of the account, and what is equipped where.

#include "state/GameInfoState.h"

class GameInfoLookups : public GameInfoState {
 public:
};
