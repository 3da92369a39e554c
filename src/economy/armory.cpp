/*
 * Looks up what the next hook costs and checks what may hang; it changes nothing itself, and the
 * caller carries out the deal.
 */
#include "economy/armory.h"

#include <set>

#include "core/CurrentGameConfig.h"

namespace economy {

const Price* FindHook(const GameTable& tables, int32_t number) {
  return tables.FindItemReqList([number, group = CurrentGameConfig().WpnDepotItemReqGroup](const Price& row) {
    return row.Group == group && row.Level == number;
  });
}

std::optional<Deal> OpenNextHook(const GameTable& tables, int32_t hooks, int32_t seenWeapons) {
  // With 3 hooks open this asks for number 4; no row means that all are open.
  const Price* price = FindHook(tables, hooks + 1);
  if (!price || seenWeapons < price->LimitLevel) return std::nullopt;
  return Deal{.price = *price, .gains = {}};
}

bool CanHang(int32_t hooks, std::span<const int32_t> weapons) {
  // A set drops doubles, so {5, 5} shrinks to one and is refused.
  return std::ssize(weapons) <= hooks &&
         std::set<int32_t>(weapons.begin(), weapons.end()).size() == weapons.size();
}

}  // namespace economy
