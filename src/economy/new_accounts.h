#pragma once
// What a player begins with, before he has chosen his first hero.

#include "economy/gifts.h"

struct GameConfig;

namespace economy {

struct NewAccount {
  std::vector<Gain> gains;
  std::vector<Letter> letters;
};
NewAccount BeginAccount(const GameTable& tables, const GameConfig& config);

}  // namespace economy
