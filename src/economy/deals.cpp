#include "economy/deals.h"

namespace economy {

bool AddMaterial(Price& price, int32_t item, int32_t count) {
  const std::pair<int32_t*, int32_t*> places[] = {{&price.ItemID1, &price.Count1},
                                                  {&price.ItemID2, &price.Count2},
                                                  {&price.ItemID3, &price.Count3},
                                                  {&price.ItemID4, &price.Count4}};
  for (const auto& [placed, number] : places) {
    if (*placed > 0) continue;
    *placed = item;
    *number = count;
    return true;
  }
  return false;
}

}  // namespace economy
