/*
 * Works out the terms for buying missing items, taking things apart and changing a card's type.
 * Nothing is paid or handed over here: callers get a deal or a list of gains to carry out, and
 * nullopt is a refusal.
 */
#include "economy/things.h"

#include <cmath>

#include "assets/config/game_config.h"
#include "core/util/numbers.h"

namespace economy {

int32_t CashPriceOf(const GameTable::Item::Param& item, int32_t count) {
  if (item.CashExchange <= 0 || count < 1) return 0;
  // Rounded up for the whole count, not for each item: at 0.25 apiece, five cost 2, not 5.
  return toInt(std::ceil(item.CashExchange * static_cast<float>(count)));
}

std::optional<Deal> BuyMissing(const GameTable::Item::Param& item, int32_t count) {
  const int32_t cash = CashPriceOf(item, count);
  // A price of 0 means not for sale, so it must not become a free deal.
  if (cash < 1) return std::nullopt;
  return Deal{.gains = {{eREWARDTYPE::ITEM, item.ID, count}}, .cash = cash};
}

std::vector<Gain> PartsOf(const GameTable& tables, int32_t group) {
  std::vector<Gain> parts;
  for (const auto& row : tables.Randoms)
    if (row.GroupID == group) parts.push_back(GainOf(row));
  return parts;
}

std::optional<Deal> ChangeType(const GameConfig& config, const GameTable::Card::Param& card, int32_t now,
                               int32_t type, eGOODSTYPE goods) {
  constexpr int32_t kTypes = 3;
  // Asking for the type that the card already has is refused, so nobody pays for no change.
  if (card.Changeable < 1 || type < 1 || type > kTypes || type == now) return std::nullopt;
  if (goods == eGOODSTYPE::GOLD) return Deal{.price = {.Gold = config.CardChangeGold}};
  if (goods == eGOODSTYPE::CASH) return Deal{.cash = config.CardChangeCash};
  return std::nullopt;
}

}  // namespace economy
