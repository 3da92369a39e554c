#pragma once
// What the groups of the sheet Random give, and letters that bring a gift.

#include "economy/deals.h"

namespace economy {

std::vector<Gain> Draw(const GameTable& tables, int32_t group, int32_t times);  // a row each time, by weights
std::vector<Gain> AllOf(const GameTable& tables, int32_t group);  // packages; draws in them are made
std::optional<Gain> FirstOf(const GameTable& tables, int32_t group);

struct Letter {
  eMailType kind{};
  int32_t value = 0;  // that its text names: a rank, a day, a step
  Gain gift;
};

// For every rank since `before`.
std::vector<Letter> RankLetters(const GameTable& tables, int32_t before, int32_t now);

}  // namespace economy
