/*
 * Checks which costumes of a character are listed and in what order, and what a costume costs
 * during a sale. The list draws on the costume table, the store's display rows, the book and what
 * the player owns. The price comes from the store row that the costume names and from a sale entry
 * with the same ID.
 */
#include "rules/costumes.h"

#include "rules/store_prices.h"
#include "support/rules.h"

namespace {

class CostumeRules : public RulesTest {
 protected:
  // Leaves a space after each ID, the last one too, so expected strings must end with one.
  std::string idsOf(int32_t character) {
    std::string ids;
    for (const auto* costume : GameSupport::GetCostumesOf(character, GameSupport::GetCurrentServerTime()))
      ids += fillIn("{0} ", costume->ID);
    return ids;
  }
};

TEST_F(CostumeRules, AreListedByHowOneGetsThem) {
  table->Costumes.fill(
      {{.ID = 1, .CharacterID = 7, .StoreID = 11, .OrderNum = 3, .PreVisible = 1},  // over
       {.ID = 2, .CharacterID = 7, .StoreID = 12, .OrderNum = 4, .PreVisible = 1},  // sold
       {.ID = 3, .CharacterID = 7, .StoreID = -1, .OrderNum = 9},                   // owned
       {.ID = 4, .CharacterID = 7, .StoreID = -1, .OrderNum = 1},                   // in the book
       {.ID = 5, .CharacterID = 7, .StoreID = -1, .OrderNum = 2},                   // a secret
       {.ID = 6, .CharacterID = 7, .StoreID = 13, .OrderNum = 2, .PreVisible = 1},  // not shown
       {.ID = 7, .CharacterID = 8, .StoreID = 12, .OrderNum = 1, .PreVisible = 1},
       {.ID = 8, .CharacterID = 7, .StoreID = -1, .OrderNum = 5}});  // owned
  client->StoreDisplayGoodss.fill(
      {{.ID = 1, .StoreID = 11, .HideConType = "2001010100"}, {.ID = 2, .StoreID = 12}});
  client->Books.fill({{.Group = 4, .ItemID = 4}, {.Group = 1, .ItemID = 5}});
  store().CostumeList = {3, 8};
  // Owned costumes come first, then the one on sale in the store, the one from the book and the
  // one that is over. OrderNum decides only within such a kind: 8 with 5 comes before 3 with 9,
  // but 4 with 1 stays behind 2.
  EXPECT_EQ(idsOf(7), "8 3 2 4 1 ");
}

TEST_F(CostumeRules, CostWhatTheSaleLeaves) {
  // Exactly 21 percent of 300 is 63 and would leave 237.
  EXPECT_EQ(GameSupport::GetSalePrice(300, 21), 238) << "counted in single precision";
  EXPECT_EQ(GameSupport::GetSalePrice(300, 0), 300);
  row(table->Stores, 12) = {.ID = 12, .PurchaseIndex = 1, .PurchaseValue = 300};
  const GameTable::Costume::Param costume{.ID = 1, .StoreID = 12};
  EXPECT_FALSE(GameSupport::GetCostumePrice(costume)->isOnSale);
  auto& sale = store().ServerData->StoreSaleList.emplace_back(std::make_shared<StoreSaleData>());
  sale->TableID = 12, sale->DiscountRate = 25;
  const auto price = GameSupport::GetCostumePrice(costume);
  EXPECT_EQ(price->value, 225);
  EXPECT_EQ(price->fullValue, 300);
  // A costume whose store row doesn't exist has no price at all, rather than a price of 0.
  EXPECT_FALSE(GameSupport::GetCostumePrice({.ID = 2, .StoreID = 99999}));
}

}  // namespace
