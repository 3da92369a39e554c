/*
 * Checks how experience becomes account levels and how the limits on AP and BP are worked out. The
 * tests change the shared config, tables and store, and the rules read that state themselves
 * instead of getting it as arguments. One test covers favour, which has a curve and config fields
 * of its own.
 */
#include "rules/account_growth.h"

#include "rules/character_growth.h"
#include "rules/screen_hooks.h"
#include "support/rules.h"
#include "support/shown_screens.h"
#include "support/texts.h"

using namespace GameSupport;

class AccountGrowth : public RulesTest {
 protected:
  void SetUp() override {
    RulesTest::SetUp();
    // The numbers are totals at which the next level begins, not the cost of a level: level 2 runs
    // from 100 to 250, and 450 reaches level 4, the maximum set below.
    addCurve(1000, 1, {100, 250, 450});
    config->AccountLevelUpGroup = 1000;
    config->AccountMaxLevel = 4;
  }
};

TEST_F(AccountGrowth, turnsExperienceIntoLevels) {
  const struct {
    int32_t exp, level, remaining;
  } cases[] = {{0, 1, 450}, {99, 1, 351}, {100, 2, 350}, {449, 3, 1}, {450, 4, 0}, {9999, 4, -9549}};
  for (const auto& [exp, level, remaining] : cases) {
    EXPECT_EQ(GetAccountExpLevel(exp), level) << exp;
    EXPECT_EQ(GetRemainAccountExpToMaxLevel(exp), remaining) << exp;
  }
  // The curve can't yield -1, so it shows that an unknown level leaves both arguments as they
  // were.
  int32_t min = -1, max = -1;
  GetAccountLevelExpMinMax(5, min, max);
  EXPECT_EQ(std::pair(min, max), std::pair(-1, -1)) << "no such level";
  GetAccountLevelExpMinMax(2, min, max);
  EXPECT_EQ(std::pair(min, max), std::pair(100, 250));
  GetAccountLevelExpMinMax(1, min, max);
  EXPECT_EQ(std::pair(min, max), std::pair(0, 100));
  EXPECT_EQ(GetAccountLevelExpGauge(2, 175), 0.5f);
  // (400 - 100) / (250 - 100) = 2, so the gauge isn't cut off at 1. At the maximum level it is 1
  // even with experience 0.
  EXPECT_EQ(GetAccountLevelExpGauge(2, 400), 2.0f);
  EXPECT_EQ(GetAccountLevelExpGauge(4, 0), 1.0f);
  config->AccountMaxLevel = 9;
  EXPECT_EQ(GetAccountLevelExpGauge(5, 10), 0.0f) << "the table lacks it";
}

TEST_F(AccountGrowth, startsFavourAtLevel0) {
  addCurve(1001, 0, {10, 30});
  config->CharFavorLevelUpGroup = 1001;
  config->CharFavorMaxLevel = 2;
  int32_t min = -1, max = -1;
  GetFavorLevelExpMinMax(0, min, max);
  EXPECT_EQ(std::pair(min, max), std::pair(0, 10));
  GetFavorLevelExpMinMax(1, min, max);
  EXPECT_EQ(std::pair(min, max), std::pair(10, 30));
  EXPECT_EQ(GetFavorLevelExpGauge(1, 15), 0.25f);
}

TEST_F(AccountGrowth, raisesTheMaximumOfAPByCharactersAndBuffs) {
  const_cast<int32_t&>(table->LevelUps.find(1000)->Value1) = 60;
  store().UserData->Level = 1;
  config->CharOpenAddAP = 1;
  for (int32_t i = 1; i <= 12; ++i) addChar(i, i);
  EXPECT_EQ(GetMaxAP(false), 60);
  EXPECT_EQ(GetMaxAP(true), 72);

  addBuff(1, eBuffEffectType::Buff_MaxAP, 10, 60);
  addBuff(2, eBuffEffectType::Buff_MaxAP, 5, -60);
  row(table->Buffs, 2).UseType = 1;
  row(table->Characters, 3).PreferenceBuff = 2;
  store().UserData->ArrLobbyBgCharUid = {3, 0};
  // 60 + 12 characters x 1 + 10 from buff 1 = 82. The 5 of buff 2 come in through character 3 in
  // the lobby; GetMaxAP counts them, GetMaxAPByRank doesn't.
  EXPECT_EQ(GetMaxAPByRank(1, true), 82);
  EXPECT_EQ(GetMaxAP(true), 87);
  EXPECT_EQ(GetMaxAP(false), 60);
  EXPECT_EQ(GetMaxAPByRank(99, false), 0);
}

TEST_F(AccountGrowth, offersTicketsWhenTheyRunOut) {
  config->TicketAPStoreID = 200;
  config->TicketBPStoreID = 201;
  store().UserData->SetGoods(eGOODSTYPE::AP, 10);
  const OpenTexts texts({{104, "No AP"}, {105, "No BP"}});
  const auto& toasts = ShownScreens::Begin()->toasts;
  std::vector<int32_t> offered;
  // Stored as kind, then shop, so the flat list shows which shop went with which ticket and in
  // what order.
  OfferTickets = {&store(), [&](eGOODSTYPE kind, int32_t shop) {
                    offered.push_back(toNumber(kind));
                    offered.push_back(shop);
                  }};
  EXPECT_TRUE(IsCheckTicketAP(10));
  EXPECT_TRUE(IsCheckTicketBP(0));
  EXPECT_TRUE(toasts.empty() && offered.empty());
  EXPECT_FALSE(IsCheckTicketAP(11));
  EXPECT_FALSE(IsCheckTicketBP(1));
  EXPECT_EQ(toasts, (std::vector<std::string>{"No AP", "No BP"}));
  EXPECT_EQ(offered, (std::vector<int32_t>{4, 200, 5, 201}));
}
