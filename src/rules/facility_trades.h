#pragma once
// Trades of cards or weapons for others. What is given away lies in the account's places for it
// (TradeMaterialUIDList) and is all of one grade; with its number that decides the chance to get something
// better. An add-on is an item that goes along and changes the trade.

#include <cstdint>

#include "assets/tables/game_table.h"
#include "state/records/places.h"

using TradeFormula = GameTable::FacilityTrade::Param;
using TradeAddOn = GameTable::FacilityTradeAddon::Param;

namespace GameSupport {

// --- What add-ons do, their AddFuncType
enum : int32_t { kTradeMoreLuck = 1, kTradeExtra = 2, kTradeCardType = 3, kTradeForCharacter = 4 };

int32_t GetTradeGrade(int64_t uid, eFacilityTradeType kind);  // 0 for what isn't owned
const TradeFormula* FindTrade(int32_t grade, int32_t count);
int32_t GetTradeChance(const TradeFormula& formula);                       // in percent
int32_t GetTradeChance(eFacilityTradeType kind, const TradeAddOn* addOn);  // of what lies there
bool IsTradeAllowed(const TradeAddOn& addOn, int32_t grade);               // with such things
bool IsTradeAllowed(const TradeAddOn& addOn, eFacilityTradeType kind);     // with what lies there

}  // namespace GameSupport
