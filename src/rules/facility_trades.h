#pragma once
// Trades of what lies in the account's places for it (TradeMaterialUIDList). economy/trades.h has their
// rules.

#include "economy/trades.h"
#include "state/records/places.h"

namespace GameSupport {

int32_t GetTradeGrade(int64_t uid, eFacilityTradeType kind);                        // 0 for what isn't owned
int32_t GetTradeChance(eFacilityTradeType kind, const economy::TradeAddOn* addOn);  // in percent
bool IsTradeAllowed(const economy::TradeAddOn& addOn, eFacilityTradeType kind);

}  // namespace GameSupport
