#pragma once
// Badges: three options each, the first one tells their kind. Every attempt to raise one costs materials and
// gold and may fail, and a badge has only so many. Going back to level 0 gives the attempts back.

#include <array>

#include "economy/deals.h"

namespace economy {

struct BadgeOption {
  int32_t id = 0, value = 0;
};
using BadgeOptions = std::array<BadgeOption, 3>;
// A new one, of that kind; 0 for any. Its options differ as far as there are enough.
BadgeOptions DrawBadge(const GameTable& tables, int32_t mainOption);
// What one of its options is worth: each level adds a step to all of them.
float BadgeOptionPercent(const GameTable::BadgeOpt::Param& option, int32_t value, int32_t level);

struct BadgeGrowth {
  int32_t level = 0;
  int32_t attempts = 0;  // that are left
};
int32_t BadgeChance(int32_t level);  // to rise from there, in percent
Price BadgeRaisePrice(const GameTable& tables, int32_t level);
Price BadgeResetPrice(const GameTable& tables);

struct BadgeDeal : Deal {
  BadgeGrowth after;
};
std::optional<BadgeDeal> RaiseBadge(const GameTable& tables, const BadgeGrowth& badge);
std::optional<BadgeDeal> ResetBadge(const GameTable& tables, const BadgeGrowth& badge);

// --- Places in a team. Whoever puts a badge where another one is exchanges them, if both are of that team;
// from elsewhere it pushes the other one out.
inline constexpr int32_t kBadgePlaces = 3;
inline constexpr int32_t kNoBadgePlace = 3;
constexpr int32_t PlaceOfDisplaced(bool isFromSameTeam, int32_t from) {
  return isFromSameTeam ? from : kNoBadgePlace;
}

}  // namespace economy
