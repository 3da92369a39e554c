/*
 * Reads from the tables what one step of enchanting takes and gives, then rolls for it.
 * TryEnchanting builds on EnchantStep::From, puts its materials into a price and rolls; taking the
 * price and raising the level are left to the caller.
 */
#include "economy/enchanting.h"

#include "engine/math/random.h"

namespace economy {

EnchantStep EnchantStep::From(const GameTable& tables, int32_t group, int32_t level) {
  constexpr float kPercent = 0.001f;
  const auto rowAt = [&](int32_t at) {
    return tables.FindEnchant([=](const auto& row) { return row.GroupID == group && row.Level == at; });
  };
  EnchantStep step;
  const auto *now = rowAt(level), *next = rowAt(level + 1);
  if (!now) return step;
  step.isKnown = true;
  step.isPossible = next != nullptr;
  // Prob counts thousandths of a percent: 25000 makes 25, and what is less than a whole percent is
  // cut off.
  step.chance = static_cast<int32_t>(static_cast<float>(now->Prob) * kPercent);
  step.bonus = now->IncreaseValue;
  step.nextBonus = next ? next->IncreaseValue : 0;

  const auto costs =
      tables.FindAllItemReqList([now](const Price& row) { return row.Group == now->ItemReqListID; });
  step.hasCost = !costs.empty();
  if (step.hasCost) step.gold = costs.front()->Gold;
  for (const Price* cost : costs)
    for (const Material& material : MaterialsOf(*cost))
      if (tables.FindItem(material.item)) step.materials.push_back(material);
  return step;
}

std::optional<EnchantTry> TryEnchanting(const GameTable& tables, int32_t group, int32_t level) {
  const EnchantStep step = EnchantStep::From(tables, group, level);
  Price price{.Gold = step.gold};
  if (!step.isPossible) return std::nullopt;
  // A price has four places. A step that needs a fifth is refused rather than made cheaper.
  for (const Material& material : step.materials)
    if (!AddMaterial(price, material)) return std::nullopt;
  // The roll is 0 to 99, so a chance of 100 can't fail and 0 can't succeed.
  return EnchantTry{{.price = price}, random::below(0, 100) < step.chance};
}

}  // namespace economy
