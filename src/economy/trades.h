#pragma once
// Trades of cards or weapons for others. What lies on the scales is all of one grade; with its number that
// decides how likely something better comes back. An add-on is an item that goes along and changes the trade.

#include <span>

#include "economy/deals.h"

namespace economy {

using TradeFormula = GameTable::FacilityTrade::Param;
using TradeAddOn = GameTable::FacilityTradeAddon::Param;

// What add-ons do, their AddFuncType
enum : int32_t { kTradeMoreLuck = 1, kTradeExtra = 2, kTradeCardType = 3, kTradeForCharacter = 4 };

const TradeFormula* FindTrade(const GameTable& tables, int32_t grade, int32_t count);
int32_t TradePlaces(const GameTable::Facility::Param& post, int32_t level);  // on the scales
bool IsTradeAllowed(const TradeAddOn& addOn, int32_t grade);                 // with such things

struct TradeTerms {
  const TradeFormula& formula;
  bool isForWeapons = false;          // else for cards
  const TradeAddOn* addOn = nullptr;  // none
};
int32_t TradeChance(const TradeFormula& formula);  // in percent, wherever there is something better
int32_t TradeChance(const GameTable& tables, const TradeTerms& terms);   // 0 where nothing better comes out
bool BringsSomething(const GameTable& tables, const TradeTerms& terms);  // that the add-on asks for

struct TradeThing {
  uint64_t uid = 0;
  int32_t grade = 0;
  bool isFree = false;  // neither locked nor in use, and it may be given away
};
// The price is the add-on: the things themselves are taken by whoever keeps them.
std::optional<Deal> Trade(const GameTable& tables, const TradeTerms& terms,
                          std::span<const TradeThing> things, int32_t places);

}  // namespace economy
