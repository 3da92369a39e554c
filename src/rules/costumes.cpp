/*
 * Lists the costumes of one character in the order a screen shows them, and prices a single one.
 * Each costume of the character is put into a group by what the account owns, what the store
 * displays and what the book names; one that fits no group is left off the list. The price comes
 * from the store row and its sale alone.
 */
#include "rules/costumes.h"

#include <algorithm>
#include <array>

#include "rules/store_prices.h"
#include "rules/store_sales.h"
#include "state/GameInfo.h"

namespace GameSupport {
namespace {

// The order here is the order of the groups in the list, and kPlaces, being last, is their number.
enum Place { kOwned, kOffered, kUnavailable, kPlaces };

std::optional<Place> placeOf(const CostumeRow& costume, engine::DateTime now) {
  if (account().HasCostume(costume.ID)) return kOwned;
  if (!account().GameClientTable) return std::nullopt;
  const auto& client = *account().GameClientTable;
  if (IsCostumeSold(costume)) {
    // A costume that is sold but has no display row stays hidden, even if the book names it.
    const auto* display =
        client.FindStoreDisplayGoods([&](const StoreDisplay& row) { return row.StoreID == costume.StoreID; });
    if (!display) return std::nullopt;
    return IsStoreGoodsTimeExpire(*display, now) ? kOffered : kUnavailable;
  }
  const bool isInBook = client.FindBook([&](const auto& row) {
    return row.Group == toNumber(eBookGroup::Costume) && row.ItemID == costume.ID;
  }) != nullptr;
  return isInBook ? std::optional(kUnavailable) : std::nullopt;
}

}  // namespace

bool IsCostumeSold(const CostumeRow& costume) { return costume.StoreID >= 0 && costume.PreVisible >= 1; }

std::vector<const CostumeRow*> GetCostumesOf(int32_t characterId, engine::DateTime now) {
  std::array<std::vector<const CostumeRow*>, kPlaces> places;
  for (const CostumeRow& costume : Rows().Costumes)
    if (const auto place = costume.CharacterID == characterId ? placeOf(costume, now) : std::nullopt)
      places[*place].push_back(&costume);
  std::vector<const CostumeRow*> all;
  for (auto& place : places) {
    // Sorted within its group only; costumes with the same OrderNum keep the order of the table.
    std::ranges::stable_sort(place, {}, &CostumeRow::OrderNum);
    all.insert(all.end(), place.begin(), place.end());
  }
  return all;
}

std::optional<CostumePrice> GetCostumePrice(const CostumeRow& costume) {
  const auto* offer = Rows().FindStore(costume.StoreID);
  if (!offer) return std::nullopt;
  const auto sale = SaleOf(costume.StoreID);
  const int32_t full = offer->PurchaseValue;
  return CostumePrice{static_cast<eGOODSTYPE>(offer->PurchaseIndex),
                      sale ? GetSalePrice(full, sale->DiscountRate) : full, full, sale != nullptr};
}

}  // namespace GameSupport
