/*
 * Prices, chances and displayed effects of raising or resetting badges. The functions by level
 * look up the config's lists through stepAt, so price and chance always speak of the same step.
 */
#include "rules/badge_growth.h"

#include <algorithm>

#include "core/CurrentGameConfig.h"
#include "core/enums/items.h"
#include "rules/growth.h"
#include "state/GameInfo.h"

static std::vector<const GameTable::Item::Param*> materialsOf(int32_t subType) {
  return Rows().FindAllItem([subType](const auto& item) {
    return item.Type == toNumber(eITEMTYPE::MATERIAL) && item.SubType == subType;
  });
}

// The lists by level have nothing for badges that can't rise any more: they show the last step.
static int32_t stepAt(int32_t level) {
  // With a BadgeLvCnt of 10, levels 9 and 10 both use step 9. The inner max keeps the upper bound
  // from falling below 0, which std::clamp doesn't allow.
  return std::clamp(level, 0, std::max(CurrentGameConfig().BadgeLvCnt - 1, 0));
}

namespace GameSupport {

BadgePrice GetBadgeLevelUpPrice(int32_t level) {
  const GameConfig& config = CurrentGameConfig();
  return {materialsOf(toNumber(eITEMSUBTYPE::MATERIAL_BADGE_LEVELUP)),
          valueAt(config.BadgeLvUpMatCntByLv, stepAt(level), "BadgeLvUpMatCntByLv"),
          valueAt(config.BadgeLvUpCostByLv, stepAt(level), "BadgeLvUpCostByLv")};
}

int32_t GetBadgeLevelUpRate(int32_t level) {
  return valueAt(CurrentGameConfig().BadgeLvUpRateByLv, stepAt(level), "BadgeLvUpRateByLv");
}

BadgePrice GetBadgeResetPrice() {
  constexpr int32_t kResetMaterials = 18;
  const GameConfig& config = CurrentGameConfig();
  return {materialsOf(kResetMaterials), config.BadgeLvInitMatCnt, config.BadgeLvInitCost};
}

float GetBadgeOptionRate(const GameTable::BadgeOpt::Param& option, int32_t value, int32_t level) {
  // In percent: an effect of 5 with value 8 and level 2 gives 5 * 10 / 1000 * 100 = 5, where
  // GetEquipBadgeTotalValue counts 0.05.
  return static_cast<float>(option.IncEffectValue * (value + level)) / 1000 * 100;
}

}  // namespace GameSupport
