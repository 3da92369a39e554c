/*
 * Takes rewards out of event boxes and trades, and checks the price, the gains and what is left.
 * What remains is a list of counts, one for each reward row of the step; a deal gives back a new
 * list, which can be handed to the next call.
 */
#include "economy/event_boxes.h"

#include <gtest/gtest.h>

#include "assets/config/game_config.h"
#include "core/CurrentGameConfig.h"

using namespace economy;

namespace {

class EventBoxes : public testing::Test {
 protected:
  EventBoxes() {
    config.EvtResetGachaReqCnt = 10;
    // The lookup is global and points into this fixture, so the destructor has to clear it, or it
    // would refer to a config that is gone.
    FindGameConfig = engine::Callback<const GameConfig*()>::unowned([this] { return &config; });
    // Step 1 holds 2 + 1 = 3 rewards, and the flag marks the one that must be gone before the box
    // may be left.
    tables.EventResetRewards.fill({{.EventID = 3,
                                    .RewardStep = 1,
                                    .ProductType = 7,
                                    .ProductIndex = 21,
                                    .ProductValue = 1,
                                    .RewardCnt = 2,
                                    .ResetFlag = 1},
                                   {.EventID = 3,
                                    .RewardStep = 1,
                                    .ProductType = 7,
                                    .ProductIndex = 22,
                                    .ProductValue = 5,
                                    .RewardCnt = 1},
                                   {.EventID = 3,
                                    .RewardStep = 2,
                                    .ProductType = 7,
                                    .ProductIndex = 23,
                                    .ProductValue = 1,
                                    .RewardCnt = 9}});
    // The first can be traded once, the second has no count and doesn't run out.
    tables.EventExchangeRewards.fill({{.EventID = 4,
                                       .RewardStep = 2,
                                       .ReqItemID1 = 31,
                                       .ReqItemCnt1 = 6,
                                       .ProductType = 7,
                                       .ProductIndex = 41,
                                       .ProductValue = 1,
                                       .ExchangeCnt = 1},
                                      {.EventID = 4,
                                       .RewardStep = 2,
                                       .ReqItemID1 = 32,
                                       .ReqItemCnt1 = 1,
                                       .ProductType = 7,
                                       .ProductIndex = 42,
                                       .ProductValue = 1}});
  }
  ~EventBoxes() override { FindGameConfig = engine::Callback<const GameConfig*()>(); }

  GameConfig config;
  GameTable tables;
  const EventSet boxes{.EventID = 3, .EventType = 1, .EventItemID1 = 20};
  const EventSet trades{.EventID = 4, .EventType = 3};
};

}  // namespace

TEST_F(EventBoxes, GiveWhatIsInThemAndNoMore) {
  const std::vector<int32_t> full = FullBox(tables, boxes, 1);
  EXPECT_EQ(full, (std::vector{2, 1}));
  EXPECT_FALSE(CanLeaveBox(tables, boxes, 1, full));
  EXPECT_TRUE(CanLeaveBox(tables, boxes, 1, {0, 1})) << "its best reward is gone";

  const auto deal = TakeEventReward(tables, boxes, 1, full, 3, 0);
  ASSERT_TRUE(deal);
  EXPECT_EQ(deal->price.ItemID1, 20);
  // Three draws at 10 each.
  EXPECT_EQ(deal->price.Count1, 30);
  EXPECT_EQ(deal->left, (std::vector{0, 0}));
  // Three draws empty the box, so the gains are the same in whatever order they come, and counting
  // them leaves the order open.
  EXPECT_EQ(std::ranges::count(deal->gains, Gain{eREWARDTYPE::ITEM, 21, 1}), 2);
  EXPECT_EQ(std::ranges::count(deal->gains, Gain{eREWARDTYPE::ITEM, 22, 5}), 1);
  // Four are more than the 3 in the box, and asking for none is refused as well.
  EXPECT_FALSE(TakeEventReward(tables, boxes, 1, full, 4, 0));
  EXPECT_FALSE(TakeEventReward(tables, boxes, 1, full, 0, 0));
  EXPECT_EQ(NextBox(tables, boxes, 1), 2);
  // Step 2 is the last, so it is followed by itself.
  EXPECT_EQ(NextBox(tables, boxes, 2), 2);
}

TEST_F(EventBoxes, TradesRunOutWhereTheyHaveACount) {
  const auto deal = TakeEventReward(tables, trades, 2, FullBox(tables, trades, 2), 1, 0);
  ASSERT_TRUE(deal);
  EXPECT_EQ(deal->price.Count1, 6);
  EXPECT_EQ(deal->gains, std::vector{(Gain{eREWARDTYPE::ITEM, 41, 1})});
  EXPECT_FALSE(TakeEventReward(tables, trades, 2, deal->left, 1, 0));
  EXPECT_TRUE(TakeEventReward(tables, trades, 2, deal->left, 1, 1))
      << "without a count there is always one more";
  // The last number picks the trade, and there are just 0 and 1.
  EXPECT_FALSE(TakeEventReward(tables, trades, 2, deal->left, 1, 2));
}
