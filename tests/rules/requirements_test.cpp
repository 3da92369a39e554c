/*
 * Tests whether a player can pay what a requirement row asks, how such a row is found, what the
 * chances of a draw are, and how single bits are switched. The tables and the player's stock are
 * filled by hand, so every expected number can be reckoned from the lines above it.
 */
#include "rules/requirements.h"

#include "support/rules.h"

using namespace GameSupport;

class Requirements : public RulesTest {};

TEST_F(Requirements, areMetByAllStacksTogether) {
  auto& needed = require(20, 1, 11, 7);
  // Filling the third place leaves a gap among the places before it, which SetMatList must skip.
  needed.ItemID3 = 12;
  needed.Count3 = 1;
  needed.Gold = 100;
  std::vector<int32_t> ids, counts;
  SetMatList(needed, ids, counts);
  EXPECT_EQ(ids, (std::vector<int32_t>{11, 12}));
  EXPECT_EQ(counts, (std::vector<int32_t>{7, 1}));

  hold(11, 3);
  hold(12, 1);
  setGold(100);
  EXPECT_FALSE(IsItemReqList(&needed));
  // This is a second stack of item 11: 3 and 4 make the 7 that are needed, and neither stack would
  // do alone.
  hold(11, 4);
  EXPECT_TRUE(IsItemReqList(&needed));
  setGold(99);
  EXPECT_FALSE(IsItemReqList(&needed));
  EXPECT_FALSE(IsItemReqList(nullptr));
}

TEST_F(Requirements, areFoundByGroupAndLevel) {
  // Rows 2 and 3 share group 5 and level 2. The first one wins, and comparing addresses tells them
  // apart.
  table->ItemReqLists.fill({{.Group = 5, .Level = 1},
                            {.Group = 6, .Level = 2},
                            {.Group = 5, .Level = 2, .Gold = 1},
                            {.Group = 5, .Level = 2, .Gold = 2}});
  EXPECT_EQ(requirementAt(5, 2), &table->ItemReqLists[2]);
  EXPECT_EQ(requirementAt(5, 3), nullptr);
  EXPECT_EQ(requirementAt(7, 1), nullptr);
}

TEST_F(Requirements, tellTheChancesOfADraw) {
  // Group 1 adds up to 100, of which product 3 of type 7 has 30 and 20, hence 50 percent. The 900
  // in group 2 must not count. Group 3 adds up to 0, which has to give 0 and not a division by it.
  table->Randoms.fill({{.GroupID = 1, .ProductType = 7, .ProductIndex = 3, .Prob = 30},
                       {.GroupID = 2, .ProductType = 7, .ProductIndex = 3, .Prob = 900},
                       {.GroupID = 1, .ProductType = 7, .ProductIndex = 4, .Prob = 50},
                       {.GroupID = 1, .ProductType = 7, .ProductIndex = 3, .Prob = 20},
                       {.GroupID = 3, .ProductType = 7, .ProductIndex = 3, .Prob = 0}});
  EXPECT_FLOAT_EQ(GetDropPersent(1, 7, 3), 50);
  EXPECT_EQ(GetDropPersent(1, 2, 3), 0);
  EXPECT_EQ(GetDropPersent(3, 7, 3), 0) << "nothing can be drawn";
  EXPECT_EQ(GetDropPersent(9, 7, 3), 0);
}

TEST(BitFlags, countRoundAfter32) {
  uint32_t flags = 0x80;
  // Index 33 wraps to bit 1, so 0x80 becomes 0x82.
  DoOnOffBitIdx(flags, 33, true);
  EXPECT_EQ(flags, 0x82u);
  EXPECT_TRUE(IsOnBitIdx(flags, 1));
  EXPECT_FALSE(IsOnBitIdx(flags, 0));
  DoOnOffBitIdx(flags, 7, false);
  DoOnOffBitIdx(flags, 31, true);
  EXPECT_EQ(flags, 0x80000002u);
}
