#pragma once
// How badges grow. Each level adds a step to all their options; every attempt costs materials and gold and
// may fail, and a badge has only so many. Going back to level 0 gives the attempts back.

#include <cstdint>
#include <vector>

#include "assets/tables/game_table.h"

namespace GameSupport {

struct BadgePrice {
  std::vector<const GameTable::Item::Param*> materials;
  int32_t count = 0;  // of each of them
  int32_t gold = 0;
};
BadgePrice GetBadgeLevelUpPrice(int32_t level);  // from this level to the next
int32_t GetBadgeLevelUpRate(int32_t level);      // how likely that succeeds, in percent
BadgePrice GetBadgeResetPrice();

float GetBadgeOptionRate(const GameTable::BadgeOpt::Param& option, int32_t value, int32_t level);  // percent

}  // namespace GameSupport
