/*
 * Checks how long a store sale lasts, which rows the store shows and what it says about things
 * already owned. The fixture puts sales in the server data and purchases in the player's list, and
 * the rules bring the two together by the store's number. Server and device clocks differ here, so
 * a rule that mixes them up gives a wrong answer.
 */
#include "rules/store_sales.h"

#include "engine/time/clock.h"
#include "support/rules.h"
#include "support/shown_screens.h"
#include "support/texts.h"

using namespace GameSupport;

// It is 21:00 at the server, 13:00 on the device.
class StoreSales : public RulesTest {
 protected:
  void sell(int32_t id, eStoreSaleKind kind, int32_t limit) {
    auto& sale = store().ServerData->StoreSaleList.emplace_back(std::make_shared<StoreSaleData>());
    sale->TableID = id;
    sale->DiscountRate = 30;
    sale->LimitType = toNumber(kind);
    sale->LimitValue = limit;
  }
  // What value means depends on the kind of sale: a count for the limited ones, the time of the
  // purchase for CycleMinute.
  void buy(int32_t id, int64_t value, int64_t reset = 0) {
    auto& purchase = store().StoreList.emplace_back(std::make_shared<StoreData>());
    purchase->TableID = id;
    purchase->TypeVal = value;
    purchase->ResetTime = reset;
  }
  void SetUp() override {
    RulesTest::SetUp();
    store().ServerData->ServerTimeGap = 9 * 3600;
  }
  const DateTime now{2030, 6, 1, 13};
};

TEST_F(StoreSales, endWithTheirLimit) {
  // The digits are year, month, day, hour, minute, second and milliseconds, so kPast lies one
  // millisecond before kNow.
  constexpr int64_t kPast = 20300601'205959'999, kNow = 20300601'210000'000;
  using enum eStoreSaleKind;
  // A reset time that has passed gives the full limit back, even after 9 purchases of 3, while one
  // that is exactly now doesn't yet. LimitCnt never resets: 2 of 3 bought leaves 1 in spite of
  // kPast.
  const struct {
    eStoreSaleKind kind;
    int64_t bought, reset;
    int32_t left;
    bool applies;
  } cases[] = {{LimitCnt, 2, kPast, 1, true},         {LimitCnt, 3, kPast, 0, false},
               {LimitDate, 3, kNow, 0, false},        {LimitDate, 2, kNow, 1, true},
               {LimitDate_Weekly, 3, kPast, 3, true}, {LimitDate_Monthly, 9, kPast, 3, true}};
  int32_t id = 0;
  for (const auto& c : cases) {
    sell(++id, c.kind, 3);
    EXPECT_EQ(GetLimitedCnt(id), 3) << "nothing bought yet";
    EXPECT_TRUE(IsStoreSaleApply(id));
    buy(id, c.bought, c.reset);
    EXPECT_EQ(GetLimitedCnt(id), c.left) << id;
    EXPECT_EQ(IsStoreSaleApply(id), c.applies) << id;
  }
  // With a cycle of 0 minutes the sale still rests in the second of the purchase and comes back
  // one second later.
  sell(20, CycleMinute, 0);
  buy(20, kNow);
  EXPECT_FALSE(IsStoreSaleApply(20));
  clock::advance(TimeSpan::fromSeconds(1));
  EXPECT_TRUE(IsStoreSaleApply(20));

  EXPECT_EQ(GetStoreDiscountRate(20), 30);
  EXPECT_EQ(GetStoreDiscountRate(21), 0);
  EXPECT_EQ(GetLimitedCnt(21), 0);
  // Without a sale there is no discount and nothing to count, yet the offer can be bought until
  // its SaleType ties it to sales.
  EXPECT_TRUE(IsStoreCountFlag(21));
  row(table->Stores, 21).SaleType = 1;
  EXPECT_FALSE(IsStoreCountFlag(21)) << "it is sold in sales only";
}

TEST_F(StoreSales, showWhatThePlayerCanUse) {
  addChar(1, 7);
  store().UserMarkList = {8};
  store().CostumeList = {9};
  store().UserData->Level = 10;
  buy(50, 1);
  // A row with showIfBought needs that purchase first: 50 was bought, 51 wasn't. A purchase named
  // in alwaysIfBought overrules the hiding, as with rank 11 for a player of level 10. The space at
  // the end of "HCT_HaveCostume " is part of the name; without it the row stays visible although
  // costume 9 is owned.
  const struct {
    const char* type;
    int32_t value, showIfBought, alwaysIfBought;
    bool isShown;
  } cases[] = {{"", 0, 0, 0, true},
               {"", 0, 50, 0, true},
               {"", 0, 51, 0, false},
               {"HCT_RankLess", 10, 0, 0, true},
               {"HCT_RankLess", 11, 0, 0, false},
               {"HCT_RankLess", 11, 0, 50, true},
               {"HCT_HaveChar", 7, 0, 0, false},
               {"HCT_NoServer", 0, 0, 0, true},
               {"HCT_Server", 0, 0, 0, false},
               {"HCT_HaveUserMark", 8, 0, 0, false},
               {"HCT_HaveCostume ", 9, 0, 0, false},
               {"HCT_HaveCostume", 9, 0, 0, true}};
  for (const auto& c : cases) {
    StoreDisplay display;
    display.StoreID = 60;
    display.HideConType = c.type;
    display.HideConValue = c.value;
    display.ShowHaveStoreID = c.showIfBought;
    display.HideHaveStoreID = c.alwaysIfBought;
    // The pointer difference is the number of the failing case.
    EXPECT_EQ(IsShowStoreDisplay(display), c.isShown) << &c - cases;
  }
}

TEST_F(StoreSales, showRowsUntilTheirLastSecond) {
  StoreDisplay display;
  display.StoreID = 4;
  display.HideConType = "2030060120";  // until 20:59:59 at the server, 12:59:59 here
  // True means that the row may still be shown, the opposite of what the name suggests. The last
  // second itself is already too late.
  EXPECT_TRUE(IsStoreGoodsTimeExpire(display, DateTime(2030, 6, 1, 12, 59, 58)));
  EXPECT_FALSE(IsStoreGoodsTimeExpire(display, DateTime(2030, 6, 1, 12, 59, 59)));
  // Types that aren't a date have no end, and neither has the date in the year 9999.
  for (const char* always : {"HCT_RankLess", "", "9999123123"}) {
    display.HideConType = always;
    EXPECT_TRUE(IsStoreGoodsTimeExpire(display, kMaxDateTime)) << always;
  }

  auto& category = store().ServerData->GachaCategoryList.emplace_back(std::make_shared<GachaCategoryData>());
  category->StoreID4 = 4;
  category->StartDate = now;
  category->EndDate = now.addSeconds(2);
  // Both ends are left out: of the three moments asked about, just the one between start and end
  // counts.
  EXPECT_FALSE(IsStoreGoodsTimeExpireByGachaCategoryData(display, now));
  EXPECT_TRUE(IsStoreGoodsTimeExpireByGachaCategoryData(display, now.addSeconds(1)));
  EXPECT_FALSE(IsStoreGoodsTimeExpireByGachaCategoryData(display, now.addSeconds(2)));
  EXPECT_EQ(GetGachaCategoryData(4), category);
  EXPECT_EQ(GetGachaCategoryData(5), nullptr);
}

TEST_F(StoreSales, tellWhatIsOwnedAlready) {
  addChar(1, 7);
  store().CostumeList = {9};
  const OpenTexts texts({{111404, "Yours already"}});
  // The list must be taken before the calls below, since HasStoreProduct also shows a toast when
  // it finds the thing. Four calls with two hits leave two toasts.
  const auto& toasts = ShownScreens::Begin()->toasts;
  EXPECT_TRUE(HasStoreProduct(eREWARDTYPE::CHAR, 7));
  EXPECT_TRUE(HasStoreProduct(eREWARDTYPE::COSTUME, 9));
  // The number 7 is owned as a character, which must not count for a costume.
  EXPECT_FALSE(HasStoreProduct(eREWARDTYPE::COSTUME, 7));
  EXPECT_FALSE(HasStoreProduct(eREWARDTYPE::ITEM, 9));
  EXPECT_EQ(toasts, (std::vector<std::string>{"Yours already", "Yours already"}));
}
