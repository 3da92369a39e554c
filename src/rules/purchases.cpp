/*
 * Prices store offers, tells whether a limited one is left, and counts purchases. GetStorePrice
 * finds out whether the sale applies and leaves the sum to GetPriceInSale. CountPurchase writes
 * TypeVal, which is a number of purchases for most kinds of sale, but for CycleMinute the moment
 * when the wait ends.
 */
#include "rules/purchases.h"

#include "core/CurrentGameConfig.h"
#include "economy/purchases.h"
#include "rules/store_prices.h"
#include "rules/store_sales.h"
#include "state/GameInfo.h"
#include "state/packet_time.h"
#include "state/times.h"

namespace GameSupport {
namespace {

bool gives(const StoreOffer& offer, eREWARDTYPE product) { return offer.ProductType == toNumber(product); }

// Records keep moments as these numbers, so compare them only with numbers made here.
int64_t digitsOf(DateTime serverTime) { return static_cast<int64_t>(ToPktTime(serverTime).time_); }

// When the next day, week or month begins.
DateTime endOf(eStoreSaleKind period, DateTime now) {
  constexpr int32_t kMonday = 1, kWeek = 7;
  if (period == eStoreSaleKind::LimitDate_Monthly) return DateTime(now.year(), now.month(), 1).addMonths(1);
  // Counts the days to next Monday, with Sunday as 0: Monday gives 7, Wednesday 5 and Sunday 1. It
  // is never 0, so the end always lies ahead.
  const int32_t days =
      period == eStoreSaleKind::LimitDate_Weekly ? kWeek - (now.dayOfWeek() + kWeek - kMonday) % kWeek : 1;
  return now.date().addDays(days);
}

}  // namespace

int64_t GetStorePrice(const StoreOffer& offer, int32_t count) {
  return GetPriceInSale(offer, count, IsStoreSaleApply(offer.ID) ? SaleOf(offer.ID).get() : nullptr);
}

bool IsStoreLeft(const StoreOffer& offer, int32_t count) {
  const Shared<StoreSaleData> sale = SaleOf(offer.ID);
  // A CycleMinute sale makes the buyer wait for the next discount, but doesn't limit how many are
  // bought.
  const bool isLimited =
      sale && sale->LimitType != toNumber(eStoreSaleKind::CycleMinute) && !gives(offer, eREWARDTYPE::GACHA);
  return !isLimited || GetLimitedCnt(offer.ID) >= count;
}

DateTime GetRunningUntil(const StoreOffer& offer) {
  const auto running = gives(offer, eREWARDTYPE::MONTHLYFEE)
                           ? account().UserMonthlyData->GetMonthlyDataWithStoreID(offer.ProductIndex)
                           : nullptr;
  if (!running || economy::CanRenew(CurrentGameConfig(), running->MonthlyEndTime, GetCurrentServerTime()))
    return {};
  return running->MonthlyEndTime;
}

int64_t GetPriceInSale(const StoreOffer& offer, int32_t count, const StoreSaleData* sale) {
  // Widened before the multiplication, so that a large price times the count doesn't overflow 32
  // bits.
  const int64_t full = int64_t{offer.PurchaseValue} * count;
  if (!sale) return full;
  const bool isWish = gives(offer, eREWARDTYPE::GACHA);
  if (offer.PurchaseType == toNumber(eREWARDTYPE::ITEM))
    return isWish ? full : GetDiscountPrice(full, *sale);  // a ticket is a ticket
  const bool isReduced = isWish || gives(offer, eREWARDTYPE::CHAR) || gives(offer, eREWARDTYPE::COSTUME);
  // Here the price of one piece is reduced and then multiplied, while items as payment are
  // discounted on the total.
  return isReduced ? int64_t{GetSalePrice(offer.PurchaseValue, sale->DiscountRate)} * count : full;
}

void CountPurchase(StoreData& record, const StoreSaleData* sale, int32_t count, DateTime serverTime) {
  const int64_t now = digitsOf(serverTime);
  // No sale counts as LimitCnt, so the sale can be read without a test in the CycleMinute branch.
  const auto kind = sale ? static_cast<eStoreSaleKind>(sale->LimitType) : eStoreSaleKind::LimitCnt;
  if (kind == eStoreSaleKind::CycleMinute) {
    // What is bought at the full price meanwhile doesn't prolong the wait.
    if (record.TypeVal < now) record.TypeVal = digitsOf(serverTime.addMinutes(sale->LimitValue));
    return;
  }
  // The reset must come before the count. With 3 bought yesterday under a daily limit, buying 2
  // today leaves 2, not 5. LimitCnt is never reset.
  if (kind != eStoreSaleKind::LimitCnt && record.ResetTime < now) {
    record.TypeVal = 0;
    record.ResetTime = digitsOf(endOf(kind, serverTime));
  }
  record.TypeVal += count;
}

int32_t GetDesirePoints(const StoreOffer& offer, int32_t count) {
  return gives(offer, eREWARDTYPE::GACHA) ? offer.GetableDP * offer.ProductValue * count : 0;
}

}  // namespace GameSupport
