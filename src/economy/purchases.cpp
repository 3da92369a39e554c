/*
 * Turns a store offer into the gains that it hands out, and tells which offers may be sold, held
 * once or renewed. A wish is rolled draw by draw and a package is opened into its rows, while
 * anything else passes through as the one gain read from the offer.
 */
#include "economy/purchases.h"

#include "assets/config/game_config.h"
#include "engine/math/random.h"

namespace economy {
namespace {

void Add(std::vector<Bought>& bought, const std::vector<Gain>& gains, bool isRaised = false) {
  for (const Gain& gain : gains) bought.push_back({gain, isRaised});
}

// ProductValue is the number of draws in all. A positive Value1 takes one of them for sure, Value3
// takes one with a chance of Value2 percent, and the rest come from ProductIndex. With 10 draws,
// Value1 set and a Value2 of 5, the last group gets 9 draws, or 8 in five cases of a hundred.
std::vector<Bought> Wish(const GameTable& tables, const Offer& offer) {
  std::vector<Bought> bought;
  int32_t left = offer.ProductValue;
  if (offer.Value1 > 0) Add(bought, Draw(tables, offer.Value1, 1)), --left;
  if (offer.Value2 > 0 && random::below(0, 100) < offer.Value2)
    Add(bought, Draw(tables, offer.Value3, 1), true), --left;
  Add(bought, Draw(tables, offer.ProductIndex, left));
  return bought;
}

}  // namespace

std::vector<Bought> ContentsOf(const GameTable& tables, const Offer& offer) {
  const Gain gain = GainOf(offer);
  if (gain.type == eREWARDTYPE::GACHA) return Wish(tables, offer);
  std::vector<Bought> bought;
  Add(bought, gain.type == eREWARDTYPE::PACKAGE ? AllOf(tables, gain.index) : std::vector{gain});
  return bought;
}

bool IsOwnedOnce(const Offer& offer) {
  using enum eREWARDTYPE;
  switch (GainOf(offer).type) {
    case CHAR:
    case COSTUME:
    case USERMARK:
    case PASS:
    case MONTHLYFEE: return true;
    default: return false;
  }
}

bool IsSold(const Offer& offer) {
  using enum eREWARDTYPE;
  switch (GainOf(offer).type) {
    case GACHA:
    case GOODS:
    case WEAPON:
    case GEM:
    case CARD:
    case ITEM:
    case BADGE:
    case PACKAGE: return true;
    // What can be owned once is sold too; a type in neither list is refused.
    default: return IsOwnedOnce(offer);
  }
}

bool CanRenew(const GameConfig& config, engine::DateTime end, engine::DateTime now) {
  // With a limit of 60 minutes, a membership that ends at 12:00 can be renewed after 11:00, and
  // also once it has run out.
  return end < now.addMinutes(config.MonthlyFeeLimitMin);
}

}  // namespace economy
