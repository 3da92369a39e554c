#pragma once
// Deals: what an account pays and what it gets for it. Rules of this layer answer with them, and whoever
// keeps the account carries them out: the device (NetLocalSvr::Close), the test server (Close in
// tests/server/accounts.h).

#include <optional>
#include <vector>

#include "assets/tables/game_table.h"
#include "core/enums/items.h"

namespace economy {

using Price = GameTable::ItemReqList::Param;  // up to four kinds of items, and gold
struct Material {
  int32_t item, count;
};
std::vector<Material> MaterialsOf(const Price& price);
bool AddMaterial(Price& price, const Material& material);  // false: it has four kinds already

struct Gain {
  eREWARDTYPE type{};
  int32_t index = 0;  // of the type's table; for goods their eGOODSTYPE
  int32_t value = 0;  // how many
  bool operator==(const Gain&) const = default;
};

template <class Row>  // of any sheet that tells a product
Gain GainOf(const Row& row) {
  return {static_cast<eREWARDTYPE>(row.ProductType), row.ProductIndex, row.ProductValue};
}

struct Deal {
  Price price;
  std::vector<Gain> gains;
  int32_t cash = 0;  // crystals, beside the price
};

}  // namespace economy
