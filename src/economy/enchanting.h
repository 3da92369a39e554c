#pragma once
// Enchanting: step by step a weapon or a card gets better stats. Each step uses up materials and gold, and
// may fail. Whether it does, who keeps the account decides alone.

#include "economy/deals.h"

namespace economy {

struct EnchantStep {  // from one level to the next
  static EnchantStep From(const GameTable& tables, int32_t group, int32_t level);

  bool isKnown = false;              // the level has a row; without one the rest is unknown, too
  bool isPossible = false;           // there is a next level, and what it costs is known
  int32_t chance = 0;                // percent
  int32_t bonus = 0, nextBonus = 0;  // percent
  bool hasCost = false;
  int32_t gold = 0;
  std::vector<Material> materials;
};

struct EnchantTry : Deal {  // costs the same whether it succeeds or not
  bool succeeds = false;
};
std::optional<EnchantTry> TryEnchanting(const GameTable& tables, int32_t group, int32_t level);

}  // namespace economy
