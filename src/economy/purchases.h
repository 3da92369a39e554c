#pragma once
// What the offers of the store hold.

#include "economy/gifts.h"
#include "engine/time/date_time.h"

struct GameConfig;

namespace economy {

using Offer = GameTable::Store::Param;

struct Bought {
  Gain gain;
  bool isRaised = false;  // a wish that turned out better than expected, which is shown
};
// Once; wishes are drawn. Memberships and passes are what they are.
std::vector<Bought> ContentsOf(const GameTable& tables, const Offer& offer);

bool IsSold(const Offer& offer);       // nobody pays for what can't be given
bool IsOwnedOnce(const Offer& offer);  // such as a hero: whoever has it can't buy it again
// A membership can be bought anew shortly before its end, not earlier.
bool CanRenew(const GameConfig& config, engine::DateTime end, engine::DateTime now);

}  // namespace economy
