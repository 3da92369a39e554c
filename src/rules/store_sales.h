#pragma once
// What the store offers now: discounts, how often something can still be bought, and which rows are shown.
//
// A sale is the server's (StoreSaleData), a purchase the player's (StoreData); both are found by the store
// id. Screens pass GameInfo::GetNetworkTime() as the present time.

#include <cstdint>

#include "assets/tables/game_client_table.h"
#include "core/enums/items.h"
#include "state/records/store.h"

namespace GameSupport {

// --- Sales
Shared<StoreSaleData> SaleOf(int32_t storeId);  // none without one
int32_t GetStoreDiscountRate(int32_t storeid);  // percent
int32_t GetLimitedCnt(int32_t storeID);         // purchases left; 0 without a sale
bool IsStoreSaleApply(int32_t storeid);         // there is one, and it can be bought now
bool IsStoreCountFlag(int32_t storeID);         // false for what is sold in a sale only and has none now
inline bool IsExclusiveSaleOrSeason(int32_t saleType) { return saleType == 1; }
bool IsHaveStoreData(int32_t storeid);  // bought at least once

// --- Rows of the store's screens
using StoreDisplay = GameClientTable::StoreDisplayGoods::Param;
bool IsShowStoreDisplay(const StoreDisplay& displaydata);
// What is paid with the help of other people has another price without a server, and so two rows. False for
// the one that doesn't count now.
bool IsForThisConnection(const StoreDisplay& displaydata);
// Whether the row is still inside its time; in spite of the name, true means that it didn't expire.
bool IsStoreGoodsTimeExpire(const StoreDisplay& param, engine::DateTime curTime);
bool IsStoreGoodsTimeExpireByGachaCategoryData(const StoreDisplay& param, engine::DateTime curTime);
eREWARDTYPE IsRewardTypeWithStoreDisplayTable(const StoreDisplay& data);  // of no kind without a store row

Shared<GachaCategoryData> GetGachaCategoryData(int32_t StoreID);  // the first that sells it, running or not

// Whether the player owns that character or costume already; then a message says so.
bool HasStoreProduct(eREWARDTYPE productType, int32_t productIndex);

}  // namespace GameSupport
