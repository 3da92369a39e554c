// Amounts and prices, the goods bar, and the ways to refill tickets.

#include "core/CurrentGameConfig.h"
#include "lobby/shell/ApBpRecoverySelectPopup.h"
#include "lobby/shell/UIGoodsPopup.h"
#include "rules/store_prices.h"
#include "state/times.h"
#include "support/lobby_fixture.h"
#include "support/texts.h"

namespace {

// Replaces the game's texts with short patterns that carry a word of their own, so an expected
// string tells both the number and which text was chosen. For example, 271 turns 100 into "white
// 100".
class Goods : public LobbyTest {
 protected:
  void SetUp() override {
    LobbyTest::SetUp();
    texts.emplace(std::vector<std::pair<int32_t, const char*>>{{213, "x{0}"},
                                                               {222, "{0}"},
                                                               {224, "sale {0}"},
                                                               {225, "lacks {0}"},
                                                               {270, "{0}"},
                                                               {271, "white {0}"},
                                                               {272, "red {0}"},
                                                               {277, "full {0}/{1}"},
                                                               {278, "{0}/{1}"},
                                                               {1495, "{0}"},
                                                               {261, "{0}:{1}"},
                                                               {263, "{0} s"},
                                                               {264, "{0}:{1}"}});
    // The account shares this table with the fixture, so a test can still fill in offers after
    // SetUp().
    account().GameTable = table;
    account().UserData->Level = 1;
    table->Items.fill({{.ID = 7, .Icon = "Item_7"}, {.ID = 8, .Icon = "Item_8"}});
  }
  void TearDown() override {
    // The texts go before the base fixture is taken down, the reverse of the order in which they
    // were set up.
    texts.reset();
    LobbyTest::TearDown();
  }
  // The number serves as both arguments of the stack, so a test should call this once per item.
  static void own(int32_t item, int32_t count) {
    auto& stack = account().ItemList.emplace_back(std::make_shared<ItemData>(item, item));
    stack->Count = count;
  }
  // The unit sits inside a slot that bears the name. The bar switches whole slots on and off, and
  // its fields find the unit as "name/Unit".
  static std::string unit(std::string_view name) {
    return replaceAll(R"({"name": "NAME", "children": [{"name": "Unit", "components": [
        {"class": "UIGoodsUnit", "kTextLabel": "Text", "kIconSpr": "Icon"}], "children": [
        {"name": "Text", "components": [{"class": "Label"}]},
        {"name": "Icon", "components": [{"class": "Sprite"}]}]}]})",
                      "NAME", name);
  }

  std::shared_ptr<::GameTable> table = std::make_shared<::GameTable>();
  // Optional, so that the texts can be opened in SetUp() and closed in TearDown() rather than with
  // the fixture object.
  std::optional<OpenTexts> texts;
};

TEST_F(Goods, AmountsTellWhatTheyAre) {
  openTemplates({unit("Slot")});
  UIGoodsUnit& shown = *place("Slot")->getInChildren<UIGoodsUnit>();
  account().UserData->SetGoods(eGOODSTYPE::GOLD, 100);
  struct Case {
    eGOODSTYPE type;
    int64_t num;
    bool check, sale;
    const char* text;
  };
  // The account owns 100 gold. A checked amount of 100 is white and one of 101 is red, with the
  // sign kept in the text. A sale changes the text of 50 but not that of 0 or of the GOODS type.
  // Without the check the number stands alone.
  for (const Case& c : std::initializer_list<Case>{{eGOODSTYPE::GOLD, 100, true, false, "white 100"},
                                                   {eGOODSTYPE::GOLD, -101, true, true, "red -101"},
                                                   {eGOODSTYPE::GOLD, 50, true, true, "sale 50"},
                                                   {eGOODSTYPE::GOLD, 0, true, true, "white 0"},
                                                   {eGOODSTYPE::GOODS, 999, true, true, "white 999"},
                                                   {eGOODSTYPE::GOLD, 999, false, false, "999"}}) {
    shown.InitGoodsUnit(c.type, c.num, c.check, c.sale);
    EXPECT_EQ(shown.kTextLabel->text(), c.text);
  }
  // Equal numbers take the "full" pattern instead of the plain one.
  shown.SetTextNowMax(5, 5);
  EXPECT_EQ(shown.kTextLabel->text(), "full 5/5");
}

TEST_F(Goods, ASaleLowersPricesInItemsOnly) {
  openTemplates({unit("Slot")});
  UIGoodsUnit& shown = *place("Slot")->getInChildren<UIGoodsUnit>();
  account().ServerData->StoreSaleList = {std::make_shared<StoreSaleData>()};
  StoreSaleData& sale = *account().ServerData->StoreSaleList.front();
  sale.TableID = 3;
  sale.DiscountRate = 30;
  GameTable::Store::Param offer{
      .ID = 3, .ProductType = 7, .PurchaseType = 7, .PurchaseIndex = 7, .PurchaseValue = 50};
  // Two pieces at 50 make 100, and 30 percent off gives 71 where exact arithmetic would give 70.
  shown.InitGoodsUnit(offer, nullptr, 2);
  EXPECT_EQ(shown.kTextLabel->text(), "white 71");
  account().StoreList = {std::make_shared<StoreData>()};  // bought: the next one costs the full price for now
  account().StoreList.front()->TableID = 3;
  account().StoreList.front()->TypeVal = 29991231235959000;
  shown.InitGoodsUnit(offer, nullptr, 2);
  EXPECT_EQ(shown.kTextLabel->text(), "white 100");
  // Emptied first, so that the full price below can come from the changed purchase type alone and
  // not from the earlier purchase.
  account().StoreList.clear();
  offer.PurchaseType = 1;
  shown.InitGoodsUnit(offer, nullptr, 2);
  EXPECT_EQ(shown.kTextLabel->text(), "white 100");

  // The results are not those of plain whole numbers: 30 percent off 10 gives 8 and off 1000 gives
  // 701, while 10 percent off 100 gives exactly 90. A price of 1 stays at 1 even at 99 percent and
  // reaches 0 only at 100. These values pin the rounding, so a tidier formula would fail here.
  const struct {
    int64_t price;
    int32_t rate;
    int64_t reduced;
  } cases[] = {{10, 30, 8}, {1000, 30, 701}, {100, 10, 90}, {5, 50, 3}, {1, 99, 1}, {1, 100, 0}, {9, 0, 9}};
  for (const auto& c : cases) {
    sale.DiscountRate = c.rate;
    EXPECT_EQ(GameSupport::GetDiscountPrice(c.price, sale), c.reduced) << c.price << " " << c.rate;
  }
}

TEST_F(Goods, TheBarShowsWhatAPopupDealsIn) {
  std::string children, fields;
  // Builds the slots and the fields that point to them from one list of names, so the two cannot
  // drift apart.
  for (const char* name : {"kGoldGoodsUnit", "kTicketAPGoodsUnit", "kTicketBPGoodsUnit", "kPointGoodsUnit",
                           "kDesireGoodsUnit", "kArenaGoldGoodsUnit"}) {
    children += (children.empty() ? "" : ", ") + unit(name);
    fields += fillIn(R"(, "{0}": "{0}/Unit")", name);
  }
  openTemplates({fillIn(R"({"name": "GoodsPopup", "active": false, "components": [{"class": "Panel"},
      {"class": "UIGoodsPopup", "kTicketBPRemainLabel": "Left"{0}}], "children": [
      {"name": "Left", "components": [{"class": "Label"}]}, {1}]})",
                        fields, children)});
  UIGoodsPopup& bar = *place("GoodsPopup")->get<UIGoodsPopup>();
  // Cuts the leading "k" and the closing "GoodsUnit", ten characters together: "kGoldGoodsUnit"
  // becomes "Gold". The names come in the order of the children, so the expected strings follow
  // the list above and not the type. Left is a label and no slot.
  const auto shown = [&bar] {
    std::string names;
    for (const auto& slot : bar.object()->children())
      if (slot->activeSelf() && slot->name != "Left")
        names += slot->name.substr(1, slot->name.size() - 10) + " ";
    return names;
  };
  using enum ePOPUPGOODSTYPE;
  // BASEBP has to be last, because the countdown checks below need its ticket slot to be showing.
  const std::pair<ePOPUPGOODSTYPE, const char*> cases[] = {{BASE, "Gold TicketAP "},
                                                           {DESIREPOINT, "Gold Point Desire "},
                                                           {ARENAPOINT_NONE_BTN, "Gold TicketAP ArenaGold "},
                                                           {BASEBP, "Gold TicketAP TicketBP "}};
  for (const auto& [type, names] : cases) {
    bar.ShowGoodsStatePlay(type, 7);
    bar.OnAnimationEvent();  // as its clip does when the bar was shown already
    EXPECT_EQ(shown(), names);
  }
  EXPECT_EQ(bar.GetPanelDepth(), 7);

  // Tickets that are still to recover have a countdown, once it is known when the next one comes.
  EXPECT_FALSE(bar.kTicketBPRemainLabel->object()->activeSelf());
  account().UserData->BPRemainTime = GameSupport::GetCurrentServerTime().addDays(1);
  // The bar is not told about changes to the account; it notices them by itself within this time.
  wait(2.1f);
  const float place = bar.kTicketBPGoodsUnit->kTextLabel->object()->position().y;
  EXPECT_TRUE(bar.kTicketBPRemainLabel->object()->activeSelf());
  EXPECT_GT(place, 0) << "makes room for the countdown";
  // With the maximum reached there is nothing to count down to, so the label goes and the amount
  // returns to its old place.
  account().UserData->SetGoods(eGOODSTYPE::BP, CurrentGameConfig().BPMaxCount);
  wait(2.1f);
  EXPECT_FALSE(bar.kTicketBPRemainLabel->object()->activeSelf());
  EXPECT_EQ(bar.kTicketBPGoodsUnit->kTextLabel->object()->position().y, 0);
  EXPECT_EQ(bar.kTicketBPGoodsUnit->kTextLabel->text(), "full 5/5");
}

TEST_F(Goods, TicketsAreRefilledForCashOrWithItems) {
  // Offer 201 gives 5 tickets for 100, and offer 301 names item 7 as the means to refill.
  table->Stores.fill({{.ID = 201, .ProductValue = 5, .PurchaseValue = 100}, {.ID = 301, .ProductIndex = 7}});
  const std::string slot =
      R"({"name": "NAME", "components": [{"class": "UIRecoverySlot", "kCountLabel": "Count"}],
      "children": [{"name": "Count", "components": [{"class": "Label"}]}]})";
  auto* lobby = start(AppMgr::eSceneType::Lobby, "LobbyUIManager",
                      fillIn(R"({"name": "ApBpRecoverySelectPopup", "active": false, "components": [
      {"class": "Panel"}, {"class": "UIApBpRecoverySelectPopup", "Type": "Popup", "kPopupGoodsType": "EXCEPT",
       "kCashBtn": "Cash", "kItemBtn": "Item"}], "children": [{0}, {1}]})",
                             replaceAll(slot, "NAME", "Cash"), replaceAll(slot, "NAME", "Item")));
  account().UserData->SetGoods(eGOODSTYPE::CASH, 250);
  auto& popup = *ApBpRecoverySelectPopup::ShowApBpRecoverySelectPopup(eGOODSTYPE::BP, 201);
  EXPECT_TRUE(lobby->IsActiveUI("ApBpRecoverySelectPopup"));
  // With 250 cash at 100 each the maximum is 2 uses. They give 2 times 5, so 10 tickets, and cost
  // 200.
  popup.kCashBtn->OnClick_MaxBtn();
  EXPECT_EQ(popup.kCashBtn->GetUseItemCount(), 2);
  EXPECT_EQ(popup.kCashBtn->GetRecoveryValue(), 10);
  EXPECT_EQ(popup.kCashBtn->kCountLabel->text(), "x200");
  popup.kItemBtn->OnClick_PlusBtn();
  EXPECT_EQ(popup.kItemBtn->GetUseItemCount(), 1) << "not selected";
  // Two patterns nested: "lacks {0}" is filled with 1, and the result goes into "x{0}". The
  // account has no item 7 yet.
  EXPECT_EQ(popup.kItemBtn->kCountLabel->text(), "xlacks 1");

  own(7, 25);
  // Shown again so that the popup counts the 25 items added since. The same object is used, so the
  // reference from the first call still serves.
  ApBpRecoverySelectPopup::ShowApBpRecoverySelectPopup(eGOODSTYPE::BP, 201);
  popup.kItemBtn->OnClick_MaxBtn();
  // The maximum stops at 10 although 25 are owned, and the plus button respects the same limit.
  EXPECT_EQ(popup.kItemBtn->GetUseItemCount(), 10);
  popup.kItemBtn->OnClick_PlusBtn();
  EXPECT_EQ(popup.kItemBtn->GetUseItemCount(), 10);
  // The item is the selected one now, so plus on the cash slot changes nothing. Its count is 1 and
  // no longer the 2 from before, so showing the popup again has reset it.
  popup.kCashBtn->OnClick_PlusBtn();
  EXPECT_EQ(popup.kCashBtn->GetUseItemCount(), 1);
}

}  // namespace
