/*
 * Works out what a discounted purchase costs and how many inventory slots are taken.
 */
#include "rules/store_prices.h"

#include <cmath>

#include "state/GameInfo.h"

namespace GameSupport {

int64_t GetDiscountPrice(int64_t originValue, const StoreSaleData& storeSaleData) {
  const auto rate = static_cast<float>(storeSaleData.DiscountRate);
  if (rate <= 0) return originValue;
  const float part = rate * -0.01f + 1.0f;
  const auto price = static_cast<int64_t>(std::ceil(part * static_cast<float>(originValue)));
  // Rounding up favours the store: 50 % off 5 is 2.5 and costs 3. Below a rate of 100 the price is
  // at least 1.
  return price <= 0 && rate < 100 ? 1 : price;
}

int32_t GetSalePrice(int32_t price, int32_t discountRate) {
  const float share = static_cast<float>(discountRate) / 100;
  // The part taken off is cut to a whole number, not the price: 62.99 becomes 62, so 300 costs
  // 238.
  return price - toInt(share * static_cast<float>(price));
}

int32_t GetInvenCount() {
  const auto& items = account().ItemList;
  // Event items take no slot, and items without a table row are not counted.
  const auto stacks = std::count_if(items.begin(), items.end(), [](const auto& item) {
    return item->TableData && item->TableData->Type != toNumber(eITEMTYPE::EVENT);
  });
  return static_cast<int32_t>(std::ssize(account().CardList) + std::ssize(account().WeaponList) +
                              std::ssize(account().GemList) + std::ssize(account().BadgeList) + stacks);
}

}  // namespace GameSupport
