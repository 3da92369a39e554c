/*
 * Buys from the offline server and checks prices, limits and refusals. The tests write offers into
 * the store table, put some of them in a sale, and then ask for the price or buy through the
 * server's purchase call and compare the gold that is left. Sales live in the server data and must
 * be added again after a login, while the count of what was bought outlasts a restart.
 */
#include "rules/purchases.h"

#include "engine/time/clock.h"
#include "offline/NetLocalSvr.h"
#include "support/offline.h"

using namespace GameSupport;
using enum eStoreSaleKind;
using enum eREWARDTYPE;

// It is Saturday, 13:00, on the device and at the server.
class StorePurchases : public OfflineTest {
 protected:
  void SetUp() override {
    OfflineTest::SetUp();
    // The login has to come before the list is cleared, because it brings sales of its own.
    ask(&NetLocalSvr::Proc_Login);
    store().ServerData->StoreSaleList.clear();
    setGold(10'000);
  }
  StoreOffer& offer(int32_t id, eREWARDTYPE product, int32_t price, eREWARDTYPE currency = GOODS) {
    StoreOffer& offer = row(table->Stores, id);
    offer.ProductType = toNumber(product);
    offer.ProductValue = 1;
    offer.PurchaseType = toNumber(currency);
    offer.PurchaseValue = price;
    return offer;
  }
  void sell(int32_t id, eStoreSaleKind kind, int32_t limit, int32_t discount) {
    auto& sale = store().ServerData->StoreSaleList.emplace_back(std::make_shared<StoreSaleData>());
    sale->TableID = id;
    sale->DiscountRate = discount;
    sale->LimitType = toNumber(kind);
    sale->LimitValue = limit;
  }
  // The answer is the server's result code: 0 for a purchase that went through, 1 for one that was
  // refused.
  int32_t buy(int32_t id, int32_t count = 1) { return ask(&NetLocalSvr::Proc_Purchase, id, false, count); }
};

TEST_F(StorePurchases, costWhatTheStoreShows) {
  // The sale of 15 percent rounds up, and does so after the count is multiplied: 999 comes to
  // 849.15 and so to 850, while two weapons at 10 items come to 17, where rounding each one would
  // give 18. Items sold for goods and draws paid with items keep their full price.
  const struct {
    eREWARDTYPE product, currency;
    int32_t price, count;
    int64_t inSale;
  } cases[] = {{CHAR, GOODS, 999, 1, 850}, {COSTUME, GOODS, 1000, 1, 850}, {GACHA, GOODS, 300, 1, 255},
               {GACHA, ITEM, 10, 1, 10},   {ITEM, GOODS, 1000, 2, 2000},   {WEAPON, ITEM, 10, 2, 17}};
  int32_t id = 0;
  for (const auto& c : cases) {
    const StoreOffer& sold = offer(++id, c.product, c.price, c.currency);
    EXPECT_EQ(GetStorePrice(sold, c.count), int64_t{c.price} * c.count) << id;
    sell(id, LimitCnt, 1, 15);
    EXPECT_EQ(GetStorePrice(sold, c.count), c.inSale) << id;
  }
}

TEST_F(StorePurchases, areCountedAlsoWhenTheProgramEnds) {
  offer(1, GOODS, 100).ProductIndex = toNumber(eGOODSTYPE::ROOMPOINT);
  offer(2, GACHA, 1000).GetableDP = 3;
  offer(3, GOODS, 100).ProductIndex = toNumber(eGOODSTYPE::ROOMPOINT);
  const auto beginSales = [this] {
    sell(1, LimitCnt, 3, 0);
    sell(2, CycleMinute, 60, 50);
    sell(3, LimitDate_Day, 1, 0);
  };
  beginSales();

  EXPECT_EQ(buy(1, 2), 0);
  EXPECT_EQ(buy(1, 2), 1) << "one is left";
  EXPECT_EQ(buy(2), 0);
  EXPECT_EQ(goods(eGOODSTYPE::DESIREPOINT), 3);
  EXPECT_EQ(buy(3), 0);
  EXPECT_EQ(gold(), 10'000 - 200 - 500 - 100);
  restart();
  beginSales();  // a login renews the offers
  EXPECT_EQ(buy(1), 0);
  EXPECT_EQ(buy(1), 1) << "sold out";
  EXPECT_EQ(buy(3), 1) << "not today";
  // The purchase at half price holds the sale back for 60 minutes, so this one goes through at the
  // full 1000.
  EXPECT_EQ(buy(2), 0);
  EXPECT_EQ(gold(), 9'200 - 100 - 1000) << "the sale comes again in an hour";

  clock::advance(TimeSpan::fromHours(1.1));
  EXPECT_EQ(buy(2), 0);
  EXPECT_EQ(gold(), 8'100 - 500);
  EXPECT_EQ(buy(3), 1);
  // With the 66 minutes from before, it is now past 2:00 on the next date. Less than 24 hours have
  // gone by, so it is the date that counts.
  clock::advance(TimeSpan::fromHours(12));
  EXPECT_EQ(buy(3), 0) << "another day";
}

TEST_F(StorePurchases, areRefusedForWhatIsOwnedOrCantBeGiven) {
  addChar(1, 7);
  offer(1, CHAR, 100).ProductIndex = 7;
  offer(2, MONTHLYFEE, 100);
  offer(3, GOODS, 100).NeedDesirePoint = 5;
  // SetUp left no sales, so no sale limit can be the reason for a refusal.
  for (const int32_t id : {1, 2, 3}) EXPECT_EQ(buy(id), 1) << id;
  EXPECT_EQ(gold(), 10'000);
}
