// What can be wished for: the tabs of the pier and the offers below them.

#include "lobby/store/gacha/gacha_offers.h"

#include "support/rules.h"

namespace {

class GachaOffers : public RulesTest {
 protected:
  static constexpr int32_t kTicket = 9;

  // Puts one offer on sale in two tables: a store row under the given id with a price of 30, in
  // crystals or in ticket kTicket, and a display row numbered id + 1000. The gap of 1000 shows in
  // every expectation which of the two rows an answer names.
  void show(int32_t id, const char* type, int32_t category, bool costsCrystals = true) {
    row(table->Stores, id) = {
        .ID = id,
        .PurchaseType = toNumber(costsCrystals ? eREWARDTYPE::GOODS : eREWARDTYPE::ITEM),
        .PurchaseIndex = costsCrystals ? toNumber(eGOODSTYPE::CASH) : kTicket,
        .PurchaseValue = 30};
    // The rows are copied, extended and filled in again, so offers from earlier calls stay on
    // display.
    auto rows = client->StoreDisplayGoodss.rows();
    rows.push_back({.ID = id + 1000, .StoreID = id, .Type = type, .Category = category, .ShowButton = 1});
    client->StoreDisplayGoodss.fill(std::move(rows));
  }
  // By default the category runs from yesterday to tomorrow and so is open now. The reference
  // stays good because the list holds the category by shared pointer.
  GachaCategoryData& announce(const char* type, int32_t one, int32_t many, int32_t firstDay = -1,
                              int32_t lastDay = 1) {
    auto& category =
        *store().ServerData->GachaCategoryList.emplace_back(std::make_shared<GachaCategoryData>());
    category.Type = type;
    category.StoreID1 = one;
    category.StoreID2 = many;
    category.StartDate = now.addDays(firstDay);
    category.EndDate = now.addDays(lastDay);
    return category;
  }
  // Writes each button as display/ticket, such as "1001/1003 ", with 0 where it has none.
  static std::string text(const std::vector<GachaButton>& buttons) {
    std::string text;
    for (const GachaButton& button : buttons) text += fillIn("{0}/{1} ", button.display, button.ticket);
    return text;
  }
  const DateTime now = GameSupport::GetCurrentServerTime();
};

TEST_F(GachaOffers, TheServersTabsComeFirst) {
  client->GachaTabs.fill(
      {{.ID = 1, .Type = "CASH", .StoreID1 = -1, .StoreID2 = -1}, {.ID = 2, .Type = "GOLD"}});
  show(1, "PICKUP1", 0);
  show(2, "PICKUP1", 0);
  announce("PICKUP1", 1, 2);
  // Store row 77 has no display row, which is what makes this tab count as one of the table below.
  announce("PICKUP2", 1, 77);
  announce("", 1, 2);
  // Begins tomorrow, so it must not get a tab yet, just as the nameless category above gets none.
  announce("PICKUP3", 1, 2, 1, 2);
  std::string types;
  const GachaTabs tabs = GetGachaTabs(now);
  for (const auto& tab : tabs) types += tab->Type + " ";
  EXPECT_EQ(types, "PICKUP2 PICKUP1 CASH GOLD ");
  // The server names store rows while a tab holds display rows: 2 has become 1002.
  EXPECT_EQ(tabs[1]->StoreID2, 1002);
  EXPECT_TRUE(tabs[0]->IsOfTable()) << "nobody shows its second offer";
}

TEST_F(GachaOffers, TicketsTakeThePlaceOfCrystals) {
  show(1, "CASH", 10);
  GachaTabParam tab{.Type = "CASH", .Category = 10};
  // A single crystal offer makes no button; the second one completes the pair.
  EXPECT_EQ(text(GetGachaButtons(tab)), "");
  show(2, "CASH", 10);
  EXPECT_EQ(text(GetGachaButtons(tab)), "1001/0 1002/0 ");
  show(3, "CASH", 10, false);
  show(4, "CASH", 10, false);
  EXPECT_EQ(text(GetGachaButtons(tab)), "1001/1003 1002/1004 ");

  // These are display IDs. 1099 doesn't exist, so the second button is empty and drops its ticket
  // 1004 as well, but keeps its place.
  tab = {.Type = "PICKUP1", .StoreID1 = 1001, .StoreID2 = 1099, .StoreID3 = 1003, .StoreID4 = 1004};
  EXPECT_EQ(text(GetGachaButtons(tab)), "1001/1003 0/0 ");

  show(11, "ROTATION", 15);
  show(12, "ROTATION", 15, false);
  show(13, "ROTATION", 14);
  // Here store IDs are given, in mixed order. The crystal offer 11 becomes the button and 12 its
  // ticket, though 12 stands first; 13 is of category 14 and is left out.
  EXPECT_EQ(
      text(GetGachaButtons({.ID = 1, .StoreID1 = 12, .StoreID2 = 13, .StoreID3 = 11}, {.Type = "ROTATION"})),
      "1011/1012 ");
}

TEST_F(GachaOffers, BadgesAreNamesOrBits) {
  // The list is split at commas and may hold names or numbers, 1 for Limit and 2 for Retro. Blanks
  // around a name don't matter, and unknown names or numbers out of range, like 99 and -1, set
  // nothing.
  const struct {
    const char* value;
    bool isLimited, isBack;
  } cases[] = {{"", false, false},     {"1", true, false},        {"1,2", true, true},
               {"Limit", true, false}, {"x, Retro", false, true}, {"99,-1", false, false},
               {"2", false, true}};
  for (const auto& c : cases) {
    const GachaTabParam tab{.Value1 = c.value};
    EXPECT_EQ(tab.Has(eGachaPickupType::Limit), c.isLimited) << c.value;
    EXPECT_EQ(tab.Has(eGachaPickupType::Retro), c.isBack) << c.value;
  }
}

TEST_F(GachaOffers, TicketsThatThePlayerHasComeFirst) {
  for (const int32_t id : {1, 2, 3, 4, 5}) show(id, "TICKET", 12, false);
  // Offers 3 and 4 now cost ticket 8, the one the player holds, so their pair moves ahead of 1 and
  // 2.
  row(table->Stores, 3).PurchaseIndex = row(table->Stores, 4).PurchaseIndex = 8;
  hold(8, 1);
  const auto offers = GetTicketOffers();
  ASSERT_EQ(offers.size(), 4u) << "the last one has no partner";
  EXPECT_EQ(offers[0].store->ID, 3);
  EXPECT_EQ(offers[3].store->ID, 2);
}

TEST_F(GachaOffers, SomeDesiresLastAsLongAsTheirGacha) {
  for (const int32_t id : {1, 2, 3, 4}) show(id, "DESIRE", 13);
  // Sale type 2 ties an offer to the gacha of its ConnectStoreID, so 2 and 3 wait for 50 and 60 to
  // be announced.
  row(table->Stores, 2).SaleType = row(table->Stores, 3).SaleType = 2;
  row(table->Stores, 2).ConnectStoreID = 50;
  row(table->Stores, 3).ConnectStoreID = 60;
  row(table->Stores, 4).SaleType = 1;
  const auto ids = [this] {
    std::string text;
    for (const auto* offer : GetDesireOffers(now)) text += toText(offer->ID);
    return text;
  };
  EXPECT_EQ(ids(), "1");
  announce("PICKUP1", 50, 51);
  // This gacha ended two days ago, so offer 3 stays away.
  announce("PICKUP2", 60, 61, -3, -2);
  // Offer 4 is announced by its own store ID; the nameless category merely lends it a period.
  announce("", 4, 0);
  EXPECT_EQ(ids(), "124");
}

}  // namespace
