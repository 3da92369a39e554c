#pragma once
// Prices of the store, and how full the inventory is.

#include <cstdint>

#include "state/records/store.h"

namespace GameSupport {

// After the sale's discount. Counted in single precision, as the server does: 30 % off 100 costs 71.
int64_t GetDiscountPrice(int64_t originValue, const StoreSaleData& storeSaleData);
// Costumes round the other way: 21 % off 300 takes off 62.
int32_t GetSalePrice(int32_t price, int32_t discountRate);

int32_t GetInvenCount();  // that take a slot each: things, and stacks of items

}  // namespace GameSupport
