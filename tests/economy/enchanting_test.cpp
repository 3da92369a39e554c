// What a step of enchanting costs, how likely it is, and what it brings.

#include "economy/enchanting.h"

#include "support/rules.h"

namespace {

using economy::EnchantStep;

class Enchanting : public RulesTest {
 protected:
  void SetUp() override {
    RulesTest::SetUp();
    // The bonus of a step is read from the next level's row, so going on from level 0 brings 5.
    // Prob is in thousandths of a percent: 33333 gives 33.
    table->Enchants.fill({{.GroupID = 1, .Level = 0, .Prob = 33333, .ItemReqListID = 7},
                          {.GroupID = 1, .Level = 1, .IncreaseValue = 5, .Prob = 999, .ItemReqListID = 8}});
    table->Items.fill({{.ID = 30}, {.ID = 31}});
    // Item 99 isn't in Items and -1 is no item, so both are left out, and the 900 gold of the
    // second row isn't added.
    table->ItemReqLists.fill(
        {{.Group = 7, .Level = 0, .ItemID1 = 30, .Count1 = 2, .ItemID2 = 99, .Count2 = 1, .Gold = 500},
         {.Group = 7, .Level = 1, .ItemID1 = -1, .ItemID3 = 31, .Count3 = 4, .Gold = 900}});
  }
};

TEST_F(Enchanting, TakesTheMaterialsOfAllRowsAndTheGoldOfTheFirst) {
  const EnchantStep step = EnchantStep::From(*table, 1, 0);
  EXPECT_TRUE(step.isPossible);
  EXPECT_EQ(step.chance, 33) << "of a hundred, cut";
  EXPECT_EQ(step.nextBonus, 5);
  EXPECT_EQ(step.gold, 500);
  std::string materials;
  for (const auto& [item, count] : step.materials) materials += fillIn("{0}x{1} ", count, item);
  EXPECT_EQ(materials, "2x30 4x31 ") << "one that doesn't exist isn't asked for";
}

TEST_F(Enchanting, EndsWithTheLastLevel) {
  // Level 1 has a row but no level follows it, and list 8 has no rows to take a cost from.
  const EnchantStep last = EnchantStep::From(*table, 1, 1);
  EXPECT_TRUE(last.isKnown);
  EXPECT_FALSE(last.isPossible);
  EXPECT_EQ(last.chance, 0);
  EXPECT_FALSE(last.hasCost);
  EXPECT_FALSE(EnchantStep::From(*table, 1, 2).isKnown);
}

}  // namespace
