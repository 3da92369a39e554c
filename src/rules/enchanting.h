#pragma once
// Enchanting: step by step a weapon or a card gets better stats. Each step uses up materials and gold, and
// may fail. Whether it does, the server alone decides.

#include <cstdint>
#include <vector>

namespace GameSupport {

struct EnchantStep {  // from one level to the next
  static EnchantStep From(int32_t group, int32_t level);

  bool isKnown = false;              // the level has a row; without one the rest is unknown, too
  bool isPossible = false;           // there is a next level, and what it costs is known
  int32_t chance = 0;                // percent
  int32_t bonus = 0, nextBonus = 0;  // percent
  bool hasCost = false;
  int32_t gold = 0;
  struct Material {
    int32_t item, count;
  };
  std::vector<Material> materials;
};

}  // namespace GameSupport
