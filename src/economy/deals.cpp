#include "economy/deals.h"

#include <array>

namespace economy {

// The row's places for kinds of items; those without one have none or a negative number.
template <class Row>
static auto placesOf(Row& price) {
  return std::array{std::pair(&price.ItemID1, &price.Count1), std::pair(&price.ItemID2, &price.Count2),
                    std::pair(&price.ItemID3, &price.Count3), std::pair(&price.ItemID4, &price.Count4)};
}

std::vector<Material> MaterialsOf(const Price& price) {
  std::vector<Material> materials;
  for (const auto& [item, count] : placesOf(price))
    if (*item > 0) materials.push_back({*item, *count});
  return materials;
}

bool AddMaterial(Price& price, const Material& material) {
  for (const auto& [item, count] : placesOf(price)) {
    if (*item > 0) continue;
    *item = material.item;
    *count = material.count;
    return true;
  }
  return false;
}

}  // namespace economy
