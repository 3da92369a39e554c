/*
 * Checks what is drawn, mailed and paid out from small tables: the contents of packages and
 * wishes, the gift of a day, and the rewards of a won stage. The weights leave nothing to chance,
 * so results can be compared exactly. Beginning a day gives back a new calendar, which the test
 * hands to the next one.
 */
#include <gtest/gtest.h>

#include "assets/config/game_config.h"
#include "core/enums/stages.h"
#include "economy/days.h"
#include "economy/purchases.h"
#include "economy/stage_ends.h"

using namespace economy;

namespace {

constexpr int32_t kItem = toNumber(eREWARDTYPE::ITEM);

class RewardRules : public testing::Test {
 protected:
  RewardRules() {
    // In group 1 one weight is 0, so a draw gives item 12. Group 2 has a draw from group 1 as one
    // of its rows.
    tables.Randoms.fill(
        {{.GroupID = 1, .ProductType = kItem, .ProductIndex = 11, .ProductValue = 1, .Prob = 0},
         {.GroupID = 1, .ProductType = kItem, .ProductIndex = 12, .ProductValue = 2, .Prob = 5},
         {.GroupID = 2, .ProductType = kItem, .ProductIndex = 21, .ProductValue = 3, .Prob = 1},
         {.GroupID = 2,
          .ProductType = toNumber(eREWARDTYPE::GACHA),
          .ProductIndex = 1,
          .ProductValue = 2,
          .Prob = 1}});
  }
  GameConfig config;
  GameTable tables;
};

TEST_F(RewardRules, DrawsFollowTheWeightsAndPackagesHoldEverything) {
  const Gain likely{eREWARDTYPE::ITEM, 12, 2};
  EXPECT_EQ(Draw(tables, 1, 3), std::vector(3, likely));
  EXPECT_TRUE(Draw(tables, 9, 3).empty());
  // All rows of group 2: the item itself, then two draws from group 1, as the second row's
  // ProductValue says.
  EXPECT_EQ(AllOf(tables, 2), (std::vector{Gain{eREWARDTYPE::ITEM, 21, 3}, likely, likely}));

  const Offer wish{.ProductType = toNumber(eREWARDTYPE::GACHA),
                   .ProductIndex = 1,
                   .ProductValue = 3,
                   .Value1 = 2,
                   .Value2 = 100,
                   .Value3 = 1};
  const auto bought = ContentsOf(tables, wish);
  ASSERT_EQ(bought.size(), 3u);
  EXPECT_TRUE(!bought[0].isRaised && bought[1].isRaised && !bought[2].isRaised);
}

TEST_F(RewardRules, EachDayHasItsGiftOnce) {
  tables.LoginBonuss.fill({{.LoginGroupID = 1, .LoginCnt = 1, .RewardGroupID = 1, .SendMailTypeID = 2},
                           {.LoginGroupID = 1, .LoginCnt = 2, .RewardGroupID = 2, .NextGroupID = 1}});
  const engine::DateTime first(2030, 6, 1, 12);
  const auto one = BeginDay(tables, {.group = 1}, {}, first);
  ASSERT_TRUE(one);
  ASSERT_EQ(one->letters.size(), 1u);
  EXPECT_EQ(one->letters[0].kind, eMailType::Login);
  // It is 23:00 of the same day, so there is nothing to give.
  EXPECT_FALSE(BeginDay(tables, one->calendar, {}, first.addHours(11)));
  tables.MonthlyFees.fill({{.MonthlyFeeID = 5, .D_RewardID = 1, .SendMailTypeID = 8}});
  const std::vector<Membership> memberships = {{5, first.addDays(30)}};
  const auto two = BeginDay(tables, one->calendar, memberships, first.addHours(12));
  ASSERT_TRUE(two) << "it is midnight";
  ASSERT_EQ(two->letters.size(), 2u);
  EXPECT_EQ(two->letters[1].kind, eMailType::MonthlyFee);
  // From this midnight to the noon at which it ends are 29.5 days, cut to 29.
  EXPECT_EQ(two->letters[1].value, 29) << "days are left";
  const auto later = BeginDay(tables, two->calendar, {}, first.addDays(9));
  ASSERT_TRUE(later);
  EXPECT_EQ(later->calendar.day, 1) << "the calendar begins anew";
  // Counts the days that were begun, not those that passed; the gap ends the row.
  EXPECT_EQ(later->calendar.days, 3);
  EXPECT_EQ(later->calendar.daysInARow, 1);
}

TEST_F(RewardRules, AllMissionsOfAStagePayOnce) {
  config.StageGoldDropAddRate = 0.1f;
  config.StageGoldDropAddMaxRate = 0.5f;
  config.StageMissionClearCash = 9;
  config.RPRatePerTicket = 10;
  const Stage stage{.Ticket = 2,
                    .RewardGold = 100,
                    .N_DropID = 1,
                    .N_DropMaxCnt = 1,
                    .Mission_00 = 4,
                    .Mission_01 = 5,
                    .Mission_02 = -1};
  // Mission_02 is -1, so the stage has two missions and the false in third place doesn't keep the
  // cash away.
  WonStage won{.goldPieces = 3, .boxes = 2, .missions = {true, true, false}, .rewards = 2};
  const auto goods = [&] {
    std::vector<int32_t> values;
    for (const Gain& gain : EndStage(tables, config, stage, won).goods) values.push_back(gain.value);
    return values;
  };
  // Gold is 100 raised by 3 * 0.1, below the limit of 0.5, for two rewards: 130 * 2 = 260. The 40
  // are 2 tickets at 10 each, again twice, and 9 is the cash for the missions.
  EXPECT_EQ(goods(), (std::vector{260, 40, 9}));
  EXPECT_EQ(EndStage(tables, config, stage, won).boxes.size(), 2u);
  won.doneBefore = won.missions;
  EXPECT_EQ(goods(), (std::vector{260, 40}));
}

}  // namespace
