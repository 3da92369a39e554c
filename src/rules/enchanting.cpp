/*
 * Looks up the enchant row of a level and the one after it, then turns them and the linked cost
 * rows into one step. An unknown level gives back the untouched defaults.
 */
#include "rules/enchanting.h"

#include "rules/requirements.h"
#include "state/GameInfo.h"

namespace GameSupport {

EnchantStep EnchantStep::From(int32_t group, int32_t level) {
  constexpr float kPercent = 0.001f;
  EnchantStep step;
  const auto* now = enchantAt(group, level);
  if (!now) return step;
  const auto* next = enchantAt(group, level + 1);
  step.isKnown = true;
  step.isPossible = next != nullptr;
  // Prob counts thousandths of a percent, and the fraction is cut off: 45500 gives 45.
  step.chance = static_cast<int32_t>(static_cast<float>(now->Prob) * kPercent);
  step.bonus = now->IncreaseValue;
  step.nextBonus = next ? next->IncreaseValue : 0;

  const auto costs = Rows().FindAllItemReqList(
      [now](const GameTable::ItemReqList::Param& row) { return row.Group == now->ItemReqListID; });
  step.hasCost = !costs.empty();
  if (step.hasCost) step.gold = costs.front()->Gold;
  // Materials come from all cost rows, gold from the first alone. Ids without an item row are
  // skipped.
  for (const auto* cost : costs) {
    std::vector<int32_t> items, counts;
    SetMatList(*cost, items, counts);
    for (size_t i = 0; i < items.size(); ++i)
      if (Rows().FindItem(items[i])) step.materials.push_back({items[i], counts[i]});
  }
  return step;
}

}  // namespace GameSupport
