#pragma once
// Buying in the store: what it costs now, whether there is any left, and what is remembered of it.
//
// Screens show this price and ask for it, and servers take it.

#include <cstdint>

#include "assets/tables/game_table.h"
#include "engine/time/date_time.h"
#include "state/records/store.h"

namespace GameSupport {

using StoreOffer = GameTable::Store::Param;

// --- For this account
int64_t GetStorePrice(const StoreOffer& offer, int32_t count);
// False for more than a limited sale still allows. Wishes can always be made: only their discount is limited.
bool IsStoreLeft(const StoreOffer& offer, int32_t count);
// When the membership that it sells ends, as long as it can't be renewed yet; none for everything else.
engine::DateTime GetRunningUntil(const StoreOffer& offer);

// --- For whoever plays the server
// `sale` is the offer's, if one applies now.
int64_t GetPriceInSale(const StoreOffer& offer, int32_t count, const StoreSaleData* sale);
// Counts a purchase in the account's record of the offer. `sale` is the offer's, whether it applies or not.
void CountPurchase(StoreData& record, const StoreSaleData* sale, int32_t count, engine::DateTime serverTime);
int32_t GetDesirePoints(const StoreOffer& offer, int32_t count);  // that its wishes bring

}  // namespace GameSupport
