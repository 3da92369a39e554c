#pragma once
// Asked before something is paid with goods or put into the inventory. When it can't be done, the player is
// told why, or offered a way out.

#include "assets/tables/game_table.h"
#include "core/enums/items.h"
#include "core/prelude.h"
#include "state/records/store.h"

namespace GameSupport {

bool IsCheckGoods(eGOODSTYPE etype, int64_t value);
// So many of an offer of the store, at the price that it shows; without a sale the server's own counts.
bool IsCheckGoods(const ::GameTable::Store::Param& storeTable, const StoreSaleData* storesaledata,
                  int32_t itemCount);
bool IsCheckInven();          // there is a free slot
void OnMsg_InvenExpansion();  // offers more slots

// Offers to buy the first material that the account has too little of for so many times; nothing when all are
// there.
void ShowBuyMatItemPopup(const ::GameTable::ItemReqList::Param& reqdata, int32_t times = 1);

}  // namespace GameSupport
