/*
 * Draws the options of new badges and works out the price and outcome of raising or resetting
 * them. Nothing is paid or stored here: a BadgeDeal carries the price together with the badge's
 * growth afterwards. Steps by level come from lists in the game config, all read through StepAt.
 */
#include "economy/badges.h"

#include <algorithm>

#include "core/CurrentGameConfig.h"
#include "engine/math/random.h"

namespace economy {
namespace {

// The lists by level have nothing for badges that can't rise any more: they show the last step.
int32_t StepAt(const std::vector<int32_t>& byLevel, int32_t level) {
  // The shorter of the level count and the list sets the end: with 5 levels and 5 entries, level 5
  // reads entry 4. An empty list gives 0.
  const int32_t last = std::min(CurrentGameConfig().BadgeLvCnt, static_cast<int32_t>(byLevel.size())) - 1;
  return last < 0 ? 0 : byLevel[static_cast<size_t>(std::clamp(level, 0, last))];
}

Price PriceOf(const GameTable& tables, int32_t materials, int32_t count, int32_t gold) {
  Price price{.Gold = gold};
  // Every material of this subtype is asked for, each in the full count.
  for (const auto& item : tables.Items)
    if (item.Type == toNumber(eITEMTYPE::MATERIAL) && item.SubType == materials)
      AddMaterial(price, {item.ID, count});
  return price;
}

}  // namespace

BadgeOptions DrawBadge(const GameTable& tables, int32_t mainOption) {
  const ::GameConfig& config = CurrentGameConfig();
  std::vector<int32_t> ids;
  for (const auto& option : tables.BadgeOpts) ids.push_back(option.OptionID);
  BadgeOptions options;
  for (BadgeOption& option : options) {
    if (ids.empty()) break;
    // Only the first option can be the wished one; if the table doesn't have it, that one is drawn
    // like the rest.
    const auto wished = std::ranges::find(ids, mainOption);
    const bool isMain = &option == options.data() && wished != ids.end();
    const auto drawn = isMain ? wished : ids.begin() + random::below(0, static_cast<int32_t>(ids.size()));
    option = {*drawn, random::inclusive(config.BadgeMinOptVal, config.BadgeMaxOptVal)};
    // Keeps the options different from each other. When the ids run out, the remaining options
    // stay as they were created.
    ids.erase(drawn);
  }
  return options;
}

float BadgeOptionPercent(const GameTable::BadgeOpt::Param& option, int32_t value, int32_t level) {
  // An increase of 20 with value 3 at level 2 gives 20 * 5 = 100 thousandths, so 10 percent.
  return static_cast<float>(option.IncEffectValue * (value + level)) / 1000 * 100;
}

int32_t BadgeChance(int32_t level) { return StepAt(CurrentGameConfig().BadgeLvUpRateByLv, level); }

Price BadgeRaisePrice(const GameTable& tables, int32_t level) {
  const ::GameConfig& config = CurrentGameConfig();
  return PriceOf(tables, toNumber(eITEMSUBTYPE::MATERIAL_BADGE_LEVELUP),
                 StepAt(config.BadgeLvUpMatCntByLv, level), StepAt(config.BadgeLvUpCostByLv, level));
}

Price BadgeResetPrice(const GameTable& tables) {
  constexpr int32_t kResetMaterials = 18;
  const ::GameConfig& config = CurrentGameConfig();
  return PriceOf(tables, kResetMaterials, config.BadgeLvInitMatCnt, config.BadgeLvInitCost);
}

std::optional<BadgeDeal> RaiseBadge(const GameTable& tables, const BadgeGrowth& badge) {
  if (badge.attempts < 1 || badge.level >= CurrentGameConfig().BadgeLvCnt) return std::nullopt;
  // The draw gives 0 to 99, so a chance of 100 never fails and 0 never succeeds. The attempt and
  // the price are used up either way.
  const bool isRaised = random::below(0, 100) < BadgeChance(badge.level);
  return BadgeDeal{{.price = BadgeRaisePrice(tables, badge.level), .gains = {}},
                   {badge.level + (isRaised ? 1 : 0), badge.attempts - 1}};
}

std::optional<BadgeDeal> ResetBadge(const GameTable& tables, const BadgeGrowth& badge) {
  const int32_t attempts = CurrentGameConfig().BadgeLvCnt;
  // With all attempts left there is nothing to reset. A failed attempt is enough to allow it, even
  // at level 0.
  if (badge.attempts >= attempts) return std::nullopt;
  return BadgeDeal{{.price = BadgeResetPrice(tables), .gains = {}}, {0, attempts}};
}

}  // namespace economy
