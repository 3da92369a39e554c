/*
 * Joins the server's sales with the player's purchases to tell what can be bought, and decides
 * from that and the row's own conditions what the store shows. SaleOf and GetStoreData supply the
 * two halves by the same store id, and isReset tells whether the purchase still counts.
 * IsStoreCountFlag turns this into a yes or no for one offer, which IsShowStoreDisplay asks last,
 * after the conditions of the row. Time limits are separate checks that the caller makes with a
 * time of its own.
 */
#include "rules/store_sales.h"

#include "core/FLocalizeString.h"
#include "core/Screens.h"
#include "state/GameInfo.h"
#include "state/times.h"

namespace GameSupport {

Shared<StoreSaleData> SaleOf(int32_t storeId) {
  return firstOf(account().ServerData->StoreSaleList, &StoreSaleData::TableID, storeId);
}

namespace {

// Its count begins anew every day, week or month.
bool isPeriodic(const StoreSaleData& sale) {
  // Relies on the order of the enum: whatever lies between these two values counts as periodic, so
  // a new kind put between them would reset as well.
  return sale.LimitType >= toNumber(eStoreSaleKind::LimitDate) &&
         sale.LimitType <= toNumber(eStoreSaleKind::LimitDate_Monthly);
}

bool isReset(const StoreSaleData& sale, const StoreData& purchase) {
  // Past its reset time, the stored count belongs to an earlier period; callers then treat the
  // purchase as if there were none.
  return isPeriodic(sale) && purchase.GetResetTime() < account().GetNetworkTime();
}

bool sells(const GachaCategoryData& category, int32_t storeId) {
  return category.StoreID1 == storeId || category.StoreID2 == storeId || category.StoreID3 == storeId ||
         category.StoreID4 == storeId;
}

// Hides the row from those who don't need it, or can't have it yet.
bool isHiddenFromPlayer(const StoreDisplay& row) {
  // With a HideConValue of 10, level 9 doesn't see the row and level 10 does.
  if (row.HideConType == "HCT_RankLess") return account().UserData->Level < row.HideConValue;
  if (row.HideConType == "HCT_HaveChar") return account().GetCharDataByTableID(row.HideConValue) != nullptr;
  if (!IsForThisConnection(row)) return true;
  if (row.HideConType == "HCT_HaveUserMark") return account().IsUserMark(row.HideConValue);
  // The blank at its end belongs to the name: rows without it hide nothing.
  if (row.HideConType == "HCT_HaveCostume ") return account().HasCostume(row.HideConValue);
  return false;
}

}  // namespace

// --- Sales

int32_t GetStoreDiscountRate(int32_t storeid) {
  const Shared<StoreSaleData> sale = SaleOf(storeid);
  return sale ? sale->DiscountRate : 0;
}

int32_t GetLimitedCnt(int32_t storeID) {
  const Shared<StoreSaleData> sale = SaleOf(storeID);
  if (!sale) return 0;
  const Shared<StoreData> purchase = account().GetStoreData(storeID);
  if (!purchase || isReset(*sale, *purchase)) return sale->LimitValue;
  // A limit of 5 with 2 bought leaves 3. The subtraction is done in 64 bits so that it can't
  // overflow.
  return static_cast<int32_t>(int64_t{sale->LimitValue} - static_cast<int32_t>(purchase->TypeVal));
}

bool IsStoreSaleApply(int32_t storeid) {
  const Shared<StoreSaleData> sale = SaleOf(storeid);
  if (!sale) return false;
  const Shared<StoreData> purchase = account().GetStoreData(storeid);
  if (!purchase || isReset(*sale, *purchase)) return true;
  // This kind goes by time and not by count: the offer is open again once the time of the purchase
  // lies before the server's present time.
  if (sale->LimitType == toNumber(eStoreSaleKind::CycleMinute))
    return purchase->GetTime() < GetCurrentServerTime();
  return purchase->TypeVal < sale->LimitValue;
}

bool IsStoreCountFlag(int32_t storeID) {
  const GameTable::Store::Param* offer = Rows().FindStore(storeID);
  // Only an offer of the exclusive kind depends on a sale. An id without a store row passes, so
  // rows that sell nothing from that table aren't hidden by this.
  return !offer || !IsExclusiveSaleOrSeason(offer->SaleType) || IsStoreSaleApply(storeID);
}

bool IsHaveStoreData(int32_t storeid) {
  const Shared<StoreData> purchase = account().GetStoreData(storeid);
  return purchase && purchase->TypeVal > 0;
}

// --- Rows of the store's screens

bool IsForThisConnection(const StoreDisplay& displaydata) {
  // The condition names when to hide: with a server the rows marked HCT_Server drop out, without
  // one those marked HCT_NoServer.
  return displaydata.HideConType != (account().netFlag ? "HCT_Server" : "HCT_NoServer");
}

bool IsShowStoreDisplay(const StoreDisplay& displaydata) {
  const auto hasBought = [](int32_t storeId) { return account().GetStoreData(storeId) != nullptr; };
  if (displaydata.ShowHaveStoreID != 0 && !hasBought(displaydata.ShowHaveStoreID)) return false;
  // An id of 0 means no condition. Having bought HideHaveStoreID lifts the hide condition of the
  // row, but the check of the sale below still applies.
  const bool isAlwaysShown = displaydata.HideHaveStoreID != 0 && hasBought(displaydata.HideHaveStoreID);
  if (!isAlwaysShown && isHiddenFromPlayer(displaydata)) return false;
  return IsStoreCountFlag(displaydata.StoreID);
}

bool IsStoreGoodsTimeExpire(const StoreDisplay& param, DateTime curTime) {
  // A time beyond the range of 32 bits, such as 9999123123, is how tables say that a row never ends.
  if (!parseInt32(param.HideConType)) return true;
  // The end itself is already outside: at exactly that time the answer is false.
  return GetTimeWithString(param.HideConType, true) > curTime;
}

bool IsStoreGoodsTimeExpireByGachaCategoryData(const StoreDisplay& param, DateTime curTime) {
  const auto& categories = account().ServerData->GachaCategoryList;
  // One store id may be sold by several categories, so one running category is enough, and both of
  // its ends are excluded. GetGachaCategoryData takes the first category regardless of dates.
  return std::any_of(categories.begin(), categories.end(), [&](const auto& category) {
    return category->StartDate < curTime && curTime < category->EndDate && sells(*category, param.StoreID);
  });
}

eREWARDTYPE IsRewardTypeWithStoreDisplayTable(const StoreDisplay& data) {
  const GameTable::Store::Param* offer = Rows().FindStore(data.StoreID);
  return static_cast<eREWARDTYPE>(offer ? offer->ProductType : -1);
}

Shared<GachaCategoryData> GetGachaCategoryData(int32_t StoreID) {
  for (const Shared<GachaCategoryData>& category : account().ServerData->GachaCategoryList)
    if (sells(*category, StoreID)) return category;
  return nullptr;
}

bool HasStoreProduct(eREWARDTYPE productType, int32_t productIndex) {
  // Types other than characters and costumes are never reported as owned, and show no message.
  const bool isOwned = (productType == eREWARDTYPE::CHAR && account().GetCharDataByTableID(productIndex)) ||
                       (productType == eREWARDTYPE::COSTUME && account().HasCostume(productIndex));
  if (isOwned) Screens::Instance().ShowToast(TextOf(eTEXTID::NO_MORE_TO_BUY));
  return isOwned;
}

}  // namespace GameSupport
