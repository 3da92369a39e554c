// What the places of the town give and take: the trading post, the armory, the dye house and badges.

#include <gtest/gtest.h>

#include "assets/config/game_config.h"
#include "core/CurrentGameConfig.h"
#include "economy/armory.h"
#include "economy/badges.h"
#include "economy/dyes.h"
#include "economy/facility_jobs.h"
#include "economy/trades.h"

using namespace economy;

namespace {

// Gives each test its own config and a few small tables. The code under test asks the global
// FindGameConfig for the config, so a test sets fields of its own config and they take effect at
// once.
class Town : public testing::Test {
 protected:
  Town() {
    FindGameConfig = engine::Callback<const GameConfig*()>::unowned([this] { return &config; });
    // Weapons end at the second grade, where hero 8 has a rare one. Cards go one further.
    tables.Weapons.fill({{.ID = 1, .CharacterID = 1, .Grade = 1, .Tradeable = 1},
                         {.ID = 2, .CharacterID = 1, .Grade = 2, .Tradeable = 1},
                         {.ID = 8, .CharacterID = 8, .Grade = 2, .Tradeable = 2}});
    tables.Cards.fill({{.ID = 1, .Type = 1, .Grade = 1, .Tradeable = 1},
                       {.ID = 2, .Type = 1, .Grade = 2, .Tradeable = 1},
                       {.ID = 3, .Type = 2, .Grade = 3, .Tradeable = 1}});
  }
  // The callback holds a bare pointer to this fixture, so it must be emptied here, or the next
  // caller would read a config that is gone.
  ~Town() override { FindGameConfig = engine::Callback<const GameConfig*()>(); }

  // The one thing that comes out, or 0.
  int32_t trade(const TradeTerms& terms, std::vector<TradeThing> things, int32_t places = 4) {
    // A refused deal reads as 0, which no row of the tables has as its ID. A deal without gains
    // would make at(0) throw and so fail the test.
    const auto deal = Trade(tables, terms, things, places);
    return deal ? deal->gains.at(0).index : 0;
  }

  GameConfig config;
  GameTable tables;
  // 100'000 stands for certainty, as TradeChance turns it into 100 below. No test that uses these
  // two formulas hangs on luck.
  const TradeFormula sure{.MaterialGrade = 1, .MaterialCount = 1, .SuccessProb = 100'000, .TradeGroup = 1};
  const TradeFormula better{.MaterialGrade = 2, .MaterialCount = 1, .SuccessProb = 100'000, .TradeGroup = 1};
};

TEST_F(Town, TradesBringSomethingBetterWhereThereIs) {
  // The second value of the terms picks weapons (true) or cards (false). Weapon 8 has the second
  // grade too, but its Tradeable is 2, so 2 is the one possible answer.
  EXPECT_EQ(trade({sure, true}, {{1, 1, true}}), 2);
  EXPECT_EQ(TradeChance(tables, {sure, true}), 100);
  EXPECT_EQ(trade({better, true}, {{1, 2, true}}), 2) << "there are no better ones, but it isn't worse";
  // The formula's own chance is full, yet 0 is told because no weapon lies above the second grade.
  EXPECT_EQ(TradeChance(tables, {better, true}), 0);
  // The same formula does better with cards, since card 3 has the third grade.
  EXPECT_EQ(trade({better, false}, {{1, 2, true}}), 3);

  // Asks for character 8, which turns the result from weapon 2 into weapon 8, the one that doesn't
  // come out without an add-on.
  const TradeAddOn note{
      .AddType = 2, .AddFuncType = kTradeForCharacter, .AddFuncValue = 8, .AddItemID = 5, .AddItemCount = 1};
  EXPECT_EQ(trade({sure, true, &note}, {{1, 1, true}}), 8);
  EXPECT_EQ(trade({sure, false, &note}, {{1, 1, true}}), 0) << "it is for weapons";
  // The cards have types 1 and 2 only, so a wish for type 3 can't be met and the trade is refused.
  const TradeAddOn seal{.AddFuncType = kTradeCardType, .AddFuncValue = 3};
  EXPECT_FALSE(BringsSomething(tables, {sure, false, &seal}));
  EXPECT_EQ(trade({sure, false, &seal}, {{1, 1, true}}), 0);
}

TEST_F(Town, TradesTakeOnlyWhatIsFree) {
  const TradeFormula two{.MaterialGrade = 1, .MaterialCount = 2, .TradeGroup = 1};
  // Only the first case is traded. The others fail in turn by one place too few, the same thing
  // twice, a thing that isn't free, a wrong grade and one thing too few.
  const struct {
    std::vector<TradeThing> things;
    int32_t places;
    bool isTraded;
  } cases[] = {{{{1, 1, true}, {2, 1, true}}, 2, true},  {{{1, 1, true}, {2, 1, true}}, 1, false},
               {{{1, 1, true}, {1, 1, true}}, 2, false}, {{{1, 1, true}, {2, 1, false}}, 2, false},
               {{{1, 1, true}, {2, 2, true}}, 2, false}, {{{1, 1, true}}, 2, false}};
  for (const auto& c : cases) EXPECT_EQ(trade({two, false}, c.things, c.places) != 0, c.isTraded);
}

TEST_F(Town, HooksOpenInTheirOrder) {
  config.WpnDepotItemReqGroup = 9;
  tables.ItemReqLists.fill({{.Group = 9, .Level = 1, .Gold = 5, .LimitLevel = 2}});
  EXPECT_FALSE(OpenNextHook(tables, 0, 1)) << "too few weapons were seen";
  ASSERT_TRUE(OpenNextHook(tables, 0, 2));
  EXPECT_EQ(OpenNextHook(tables, 0, 2)->price.Gold, 5);
  // With one hook open the next would need a row of level 2. There is none, so even 99 seen
  // weapons don't help.
  EXPECT_FALSE(OpenNextHook(tables, 1, 99));
  // Two entries fit where the number is 2 but not where it is 1, and a repeated entry is refused
  // even if there is room.
  EXPECT_TRUE(CanHang(2, std::vector{1, 2}));
  EXPECT_FALSE(CanHang(2, std::vector{1, 1}));
  EXPECT_FALSE(CanHang(1, std::vector{1, 2}));
}

TEST_F(Town, DyesAreDrawnForOpenParts) {
  config.RandomDyeingCost = 5;
  config.RandomDyeingRockCost = 2;
  // A set bit keeps its part out of the draw: part 1 stays at the default dye while part 0 gets
  // new ones. With all three bits set nothing is left to draw.
  const auto drawn = DrawDyes(0b010);
  ASSERT_TRUE(drawn);
  // 5 for the draw and 2 for the rock.
  EXPECT_EQ(drawn->price.Count1, 7);
  EXPECT_NE(drawn->dyes[0][2], Dye());
  EXPECT_EQ(drawn->dyes[1][0], Dye());
  EXPECT_FALSE(DrawDyes(0b111));
}

TEST_F(Town, BadgesGrowWhileTheyHaveAttempts) {
  config.BadgeLvCnt = 2;
  // Level 0 always rises and level 1 never does, which takes the luck out of RaiseBadge.
  config.BadgeLvUpRateByLv = {100, 0};
  tables.BadgeOpts.fill({{.OptionID = 1}, {.OptionID = 2}, {.OptionID = 3}});
  // The order of the other two options is drawn, so only their sum, 1 + 3, is compared, over
  // several draws.
  for (int32_t i = 0; i < 5; ++i) {
    const BadgeOptions options = DrawBadge(tables, 2);
    EXPECT_EQ(options[0].id, 2);
    EXPECT_EQ(options[1].id + options[2].id, 4) << "the other two";
  }
  const auto first = RaiseBadge(tables, {0, 2});
  ASSERT_TRUE(first);
  EXPECT_EQ(first->after.level, 1);
  const auto second = RaiseBadge(tables, first->after);
  ASSERT_TRUE(second);
  EXPECT_EQ(second->after.level, 1) << "it can't succeed";
  // Both attempts are spent, the failed one too. The level is the same as before the second raise,
  // so it is the attempts that refuse the third.
  EXPECT_FALSE(RaiseBadge(tables, second->after));
  ASSERT_TRUE(ResetBadge(tables, second->after));
  EXPECT_EQ(ResetBadge(tables, second->after)->after.attempts, 2);
  EXPECT_FALSE(ResetBadge(tables, {0, 2})) << "nothing was tried yet";
}

TEST_F(Town, FacilitiesGrowUpToTheirHighestLevel) {
  // There is a row for level 1 as well, so the last refusal comes from MaxLevel and not from a
  // missing price.
  tables.ItemReqLists.fill({{.Group = 6, .Level = 0}, {.Group = 6, .Level = 1}});
  const Facility room{.LevelUpItemReq = 6, .MaxLevel = 1, .FacilityOpenUserRank = 3};
  EXPECT_FALSE(FacilityPrice(tables, room, 0, 2));
  EXPECT_TRUE(FacilityPrice(tables, room, 0, 3));
  EXPECT_FALSE(FacilityPrice(tables, room, 1, 3));
}

}  // namespace
