#pragma once
// What the player sets of the account: name, marks, words, the tutorial; linked accounts and transfers.

#include "state/GameInfoNotices.h"

class GameInfoAccount : public GameInfoNotices {
 public:
};
