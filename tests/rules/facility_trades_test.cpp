/*
 * Checks the chance of a trade and whether an add-on may be used with the things put in. The
 * fixture holds the trade rows and the cards, putOn chooses the materials in the store, and the
 * rules read them from there.
 */
#include "rules/facility_trades.h"

#include "support/rules.h"

using namespace GameSupport;
using enum eFacilityTradeType;

// Cards 1 and 2 are of the first grade, card 3 of the second.
class FacilityTrades : public RulesTest {
 protected:
  void SetUp() override {
    RulesTest::SetUp();
    for (const int32_t id : {1, 2, 3}) {
      row(table->Cards, id).Grade = id < 3 ? 1 : 2;
      row(table->Cards, id).Tradeable = 1;
      addCard(100 + id, id);
    }
    // The chance is SuccessProb / 1000 without its fraction, so 12999 gives 12, and a value below
    // zero gives 0. A row is found by the grade and the number of the materials.
    table->FacilityTrades.fill(
        {{.ID = 1, .MaterialGrade = 1, .MaterialCount = 1, .SuccessProb = 12999, .TradeGroup = 1},
         {.ID = 2, .MaterialGrade = 1, .MaterialCount = 2, .SuccessProb = 75000, .TradeGroup = 1},
         {.ID = 3, .MaterialGrade = 2, .MaterialCount = 1, .SuccessProb = -5000, .TradeGroup = 1}});
  }
  void putOn(std::vector<int64_t> cards) {
    // Cleared first, so that each case starts without the cards of the one before.
    store().ClearTradeMaterialUID();
    store().SetTradeMaterialUID(cards);
  }
};

TEST_F(FacilityTrades, HaveAChanceForThingsOfOneGrade) {
  const economy::TradeAddOn twice{.AddFuncType = economy::kTradeMoreLuck, .AddFuncValue = 100},
      half{.AddFuncType = economy::kTradeMoreLuck, .AddFuncValue = 50},
      other{.AddFuncType = economy::kTradeExtra, .AddFuncValue = 100};
  // A uid of 0 is an empty place and isn't counted: {0, 101, 102} is a trade of two. Cards 101 and
  // 103 differ in grade and have no chance together.
  const struct {
    std::vector<int64_t> cards;
    const economy::TradeAddOn* addOn;
    int32_t chance;
  } cases[] = {{{}, nullptr, 0},          {{101}, nullptr, 12},
               {{103}, nullptr, 0},       {{0, 101, 102}, nullptr, 75},
               {{101, 102}, &twice, 100}, {{101, 102}, &half, 75},
               {{101, 102}, &other, 75},  {{101, 103}, nullptr, 0}};
  for (const auto& c : cases) {
    putOn(c.cards);
    EXPECT_EQ(GetTradeChance(CARD, c.addOn), c.chance) << c.cards.size() << " cards";
  }
  EXPECT_EQ(GetTradeChance(WEAPON, nullptr), 0) << "cards are no weapons";
}

TEST_F(FacilityTrades, AreClosedToThingsTooGoodForTheAddOn) {
  putOn({101, 103});
  // A UseGrade of 0 sets no limit. Otherwise things have to be below it: card 103 of grade 2
  // passes with 3 but not with 2.
  EXPECT_TRUE(IsTradeAllowed({.UseGrade = 0}, CARD));
  EXPECT_TRUE(IsTradeAllowed({.UseGrade = 3}, CARD));
  EXPECT_FALSE(IsTradeAllowed({.UseGrade = 2}, CARD));
}
