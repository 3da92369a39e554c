// The store, with the program's own content: by itself, and with a game server beside it.

#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/UITopPanel.h"
#include "lobby/shell/goods_prompts.h"
#include "lobby/store/ItemBuyMessagePopup.h"
#include "lobby/store/StoreBuyPopup.h"
#include "lobby/store/UIArenaStorePopup.h"
#include "lobby/store/UIBuyRoomPopup.h"
#include "lobby/store/UIStoreListSlotSM.h"
#include "lobby/store/UIStorePanel.h"
#include "lobby/store/UITimedOfferSlots.h"
#include "lobby/store/presentation/DirectorUIManager.h"
#include "offline/samples.h"
#include "screens/MessagePopup.h"
#include "screens/MessageToastPopup.h"
#include "screens/UIValue.h"
#include "server/accounts.h"
#include "state/GameInfo.h"
#include "support/tables.h"
#include "support/whole_program.h"

namespace {

using enum UIStorePanel::eTab;

class Store : public WholeProgramTest {
 protected:
  // The tests act through the lobby's own screens and compare what the account holds before and
  // after.
  static LobbyUIManager& lobby() { return *LobbyUIManager::Instance(); }
  static int64_t goods(eGOODSTYPE type) { return account().UserData->GetGoods(type); }
  // Null while another panel is up, so it is also the way to ask whether the store is open.
  static UIStorePanel* panel() { return lobby().GetActiveUI<UIStorePanel>("StorePanel"); }
  // Returns the first display row of a store row. There is no check for a missing one, so the ID
  // must be on display.
  static const GameSupport::StoreDisplay& offerOf(int32_t storeId) {
    return *account().GameClientTable->FindStoreDisplayGoods(
        [storeId](const auto& row) { return row.StoreID == storeId; });
  }
  // Goes to the store and waits until its panel has opened before it touches the tab, since there
  // is no panel to click before that. The frames afterwards give the list time to fill.
  UIStorePanel& open(UIStorePanel::eTab tab) {
    lobby().SetPanelType(ePANELTYPE::STORE);
    until([] { return panel() && panel()->isOpen(); });
    panel()->kMainTab->OnClickTab(toNumber(tab));
    frames(20);
    return *panel();
  }
  // Each thing is there once, with a price that can be earned.
  void expectFriendshipFor(eGOODSTYPE price) {
    const FList& list = *open(FRIENDPOINT).StoreListInstanceSM;
    EXPECT_EQ(list.TotalItemCount(), 5);
    for (const auto& cell : list.ListItem()) {
      // The list may keep cells that are switched off; they show no offer and are passed over.
      if (!cell.mGameObject->activeSelf()) continue;
      EXPECT_EQ(cell.mGameObject->get<UIStoreListSlotSM>()->StoreTable()->PurchaseIndex, toNumber(price));
    }
    const auto* bar = lobby().GetActiveUI<UITopPanel>("TopPanel");
    // The top bar shows just the currency that friendship is sold for, either friend points or
    // supporter points.
    EXPECT_EQ(bar->kFriendPointGoodsUnit->object()->active(), price == eGOODSTYPE::FRIENDPOINT);
    EXPECT_EQ(bar->kPointGoodsUnit->object()->active(), price == eGOODSTYPE::SUPPORTERPOINT);
  }
  // Waits for the buy popup and lets it settle. The result is null if it never came, so a test
  // that isn't sure of a question has to look before using it.
  UIStoreBuyPopup* question() {
    until([] { return lobby().IsActiveUI("StoreBuyPopup"); });
    frames(20);
    return lobby().GetActiveUI<UIStoreBuyPopup>("StoreBuyPopup");
  }
  // Takes the question for granted; use it where one must come.
  void agree() {
    question()->OnClick_BuyBtn();
    frames(30);
  }
  // Reads the first cell without looking, so the list must not be empty.
  template <class Cell>
  static Cell* firstCell(const FList* list) {
    return list->ListItem().front().mGameObject->get<Cell>();
  }
};

constexpr int32_t kWhetstone = 1401, kMirenne = 1102, kRobes = -1, kRobe = 601;

TEST_F(Store, SellsAsManyAsThePlayerCanPay) {
  ASSERT_TRUE(beginAtHome());
  // A whetstone costs 300, so 10,000 pays for 33 of them, 9,900 in all, and leaves 100.
  account().UserData->SetGoods(eGOODSTYPE::GOLD, 10'000);
  const int32_t before = account().GetItemIDCount(10001);
  UIStorePanel& shop = open(ETC);
  shop.OnClickSlot(offerOf(kWhetstone));
  UIStoreBuyPopup& popup = *question();
  // One is the least that can be bought, so this changes nothing.
  popup.OnBtnMinus();
  EXPECT_EQ(popup.ItemCount, 1);
  popup.OnBtnMax();
  EXPECT_EQ(popup.LbCount->text(), "33");
  // The maximum holds against the plus button too; a 34th would need 10,200.
  popup.OnBtnPlus();
  EXPECT_EQ(popup.ItemCount, 33);
  agree();
  EXPECT_EQ(account().GetItemIDCount(10001), before + 33);
  EXPECT_EQ(goods(eGOODSTYPE::GOLD), 100);

  // With 100 left not even one can be paid. The question still comes, and agreeing to it ends in a
  // message instead of a purchase.
  shop.OnClickSlot(offerOf(kWhetstone));
  agree();
  EXPECT_EQ(account().GetItemIDCount(10001), before + 33) << "too little gold";
  EXPECT_TRUE(lobby().IsActiveUI("MessageToastPopup"));
}

TEST_F(Store, TellsHowLongAMembershipRuns) {
  constexpr int32_t kOil = 402;
  ASSERT_TRUE(beginAtHome());
  account().UserData->SetGoods(eGOODSTYPE::CASH, 2000);
  UIStorePanel& shop = open(ETC);
  shop.OnClickSlot(offerOf(kOil));
  agree();
  // 595 fewer than before: the price, less the five crystals that the membership pays out at its
  // start.
  EXPECT_EQ(goods(eGOODSTYPE::CASH), 1405) << "it begins with five";
  UIStoreListSlotSM* oil = nullptr;
  // The cell is found by comparing row pointers, which works because slot and lookup both point
  // into the same table.
  for (const auto& cell : shop.StoreListInstanceSM->ListItem())
    if (auto* slot = cell.mGameObject->get<UIStoreListSlotSM>(); slot->StoreTable() == Rows().FindStore(kOil))
      oil = slot;
  ASSERT_TRUE(oil);
  // While the membership runs, the owned label stands in place of the price, and a click asks
  // nothing.
  EXPECT_TRUE(oil->kOwnedLabel->object()->activeSelf());
  EXPECT_FALSE(oil->kGoodsUnit->object()->activeSelf());
  oil->OnClick_Slot();
  frames(30);
  EXPECT_FALSE(lobby().IsActiveUI("StoreBuyPopup"));
}

TEST_F(Store, SellsFriendshipForBondsWithoutFriends) {
  ASSERT_TRUE(beginAtHome());
  // Nobody else is there to give friend points when the game runs by itself, so the same five
  // things have to cost supporter points.
  expectFriendshipFor(eGOODSTYPE::SUPPORTERPOINT);
}

TEST_F(Store, SellsFriendshipForFriendPoints) {
  ASSERT_TRUE(goHome());
  expectFriendshipFor(eGOODSTYPE::FRIENDPOINT);
}

TEST_F(Store, HoldsAsManyOffersAsThereAre) {
  ASSERT_TRUE(beginAtHome());
  // The table is not changed in place: a copy gets the extra rows and then replaces it in the
  // account, before the store is opened and reads it.
  const auto before = account().GameClientTable;
  auto table = CopyOf(*before);
  auto goods = table->StoreDisplayGoodss.rows();
  // Copied by value, because offerOf returns a reference into the table that is about to be
  // replaced.
  const GameSupport::StoreDisplay whetstone = offerOf(kWhetstone);
  goods.resize(goods.size() + 200, whetstone);
  table->StoreDisplayGoodss.fill(goods);
  account().GameClientTable = table;
  const FList& list = *open(ETC).StoreListInstance;
  EXPECT_GT(list.TotalItemCount(), 200);
  // The list holds over 200 offers but fewer than 40 cells, as cells are made for the visible part
  // and not for each offer.
  EXPECT_LT(list.ListItem().size(), 40u) << "only what can be seen";
}

TEST_F(Store, LeadsToFriendsAndTheirClothes) {
  ASSERT_TRUE(beginAtHome());
  // She costs 60 less a quarter, which is 45. So 50 is enough for the lowered price but not for
  // the full one.
  account().UserData->SetGoods(eGOODSTYPE::CASH, 50);
  // She has to be missing from the account first, or finding her there afterwards would prove
  // nothing.
  std::erase_if(account().CharList, [](const auto& hero) { return hero->TableID == 2; });
  UIStorePanel& shop = open(CHAR);
  shop.OnClickSlot(offerOf(kMirenne));
  agree();
  EXPECT_TRUE(account().GetCharDataByTableID(2));
  EXPECT_EQ(goods(eGOODSTYPE::CASH), 5) << "60 less a quarter";
  // OnClick_Next gives false until a scene is up. Asking again and again waits for her
  // presentation and dismisses it in one go, which clears the way for the next tab.
  EXPECT_TRUE(until([] { return DirectorUIManager::Instance()->OnClick_Next(); })) << "she is presented";
  frames(60);

  open(COSTUME);
  const int32_t groups = shop.StoreListInstance->TotalItemCount();
  auto* group = firstCell<UIStoreListSlot>(shop.StoreListInstance);
  EXPECT_TRUE(group->kSaleMark->object()->activeSelf()) << "one of the robes is on sale";
  group->OnClick_Slot();
  // A click on a group puts its single robes into the same list, which therefore grows. The first
  // step back returns to the groups, and the store itself stays open.
  EXPECT_GT(shop.StoreListInstance->TotalItemCount(), groups);
  lobby().BackBtnEvent();
  EXPECT_EQ(shop.StoreListInstance->TotalItemCount(), groups);
  EXPECT_TRUE(panel()) << "back only closed the group";

  // A robe is not sold from the list: the click leads to the character's own panel and no question
  // comes up.
  shop.OnClickSlot(offerOf(kRobe));
  EXPECT_TRUE(until([] { return lobby().IsActiveUI("CharInfoPanel"); })) << "she tries it on";
}

TEST_F(Store, OfTheArenaAsksForAGrade) {
  ASSERT_TRUE(beginAtHome());
  account().UserData->SetGoods(eGOODSTYPE::BATTLECOIN, 1000);
  // Grade 0 is too low for the gem, so its slot must refuse before any question is asked.
  account().UserBattleData->Now_GradeId = 0;
  lobby().ShowUI("ArenaStorePopup");
  frames(30);
  auto& stall = *lobby().GetActiveUI<UIArenaStorePopup>("ArenaStorePopup");
  constexpr int32_t kPages = 1702, kGem = 1704;
  stall.OnClickSlot(offerOf(kGem));
  frames(10);
  EXPECT_FALSE(lobby().IsActiveUI("StoreBuyPopup"));
  stall.OnClickSlot(offerOf(kPages));
  agree();
  // The pages cost 20, the parcel further down 60 and the gem 80, which takes 1000 to 980, 920 and
  // finally 840.
  EXPECT_EQ(goods(eGOODSTYPE::BATTLECOIN), 980);

  constexpr int32_t kParcel = 1703;
  stall.OnClickSlot(offerOf(kParcel));
  agree();
  EXPECT_EQ(goods(eGOODSTYPE::BATTLECOIN), 920);
  ASSERT_TRUE(until([] { return lobby().IsActiveUI("RewardListPopup"); }))
      << "it is opened before their eyes";
  // The list gets time to finish appearing before it is closed, and then time to leave before the
  // stall is used again.
  frames(60);
  lobby().GetActiveUI<FComponent>("RewardListPopup")->OnClickClose();
  ASSERT_TRUE(until([] { return !lobby().IsActiveUI("RewardListPopup"); }));
  frames(60);

  account().UserBattleData->Now_GradeId = 2;
  // The grade was changed behind the stall's back, so it is set up once more to take notice.
  stall.InitComponent();
  stall.OnClickSlot(offerOf(kGem));
  agree();
  EXPECT_EQ(goods(eGOODSTYPE::BATTLECOIN), 840);
}

TEST_F(Store, SellsRoomsOnce) {
  ASSERT_TRUE(beginAtHome());
  // The room costs 5,000 gold and 20 room points. The gold is there from the start, so the one
  // missing point alone must stop the first attempt.
  account().UserData->SetGoods(eGOODSTYPE::ROOMPOINT, 19);
  account().UserData->SetGoods(eGOODSTYPE::GOLD, 10'000);
  auto& popup = *lobby().GetUI<UIBuyRoomPopup>("BuyRoomPopup");
  int32_t told = 0;
  // Opens the question anew for each attempt. The callback counts purchases that went through, not
  // clicks.
  const auto buy = [&] {
    popup.Show(popup, *Rows().FindStoreRoom(11), Callback<void()>::unowned([&told] { ++told; }));
    frames(20);
    popup.OnBtnBuy();
    frames(20);
  };
  buy();
  EXPECT_EQ(told, 0) << "a room point is missing";
  account().UserData->SetGoods(eGOODSTYPE::ROOMPOINT, 40);
  buy();
  // After the first purchase 5,000 gold and 20 points are left, exactly the price again. So it is
  // the room already owned that stops this one, not a lack of money.
  buy();
  EXPECT_EQ(told, 1);
  EXPECT_EQ(goods(eGOODSTYPE::GOLD), 5'000);
  EXPECT_EQ(goods(eGOODSTYPE::ROOMPOINT), 20);
}

TEST_F(Store, SellsRoomsOnceWithAServerToo) {
  ASSERT_TRUE(goHome());
  Account& onServer = *server.world.accounts.begin()->second;
  // The server keeps its own books, so both sides get the same amounts; otherwise the server would
  // judge by other numbers than the player sees.
  for (const auto& [type, value] : {std::pair{eGOODSTYPE::ROOMPOINT, 40}, {eGOODSTYPE::GOLD, 10'000}}) {
    Goods(onServer, type) = static_cast<uint64_t>(value);
    account().UserData->SetGoods(type, value);
  }
  auto& popup = *lobby().GetUI<UIBuyRoomPopup>("BuyRoomPopup");
  popup.Show(popup, *Rows().FindStoreRoom(11), {});
  frames(20);
  popup.OnBtnBuy();
  // The room is there once the server has answered, so this waits instead of counting frames.
  ASSERT_TRUE(until([] { return account().RoomThemaList.size() == 2; })) << "beside the first one";
  EXPECT_EQ(goods(eGOODSTYPE::GOLD), 5'000);
  EXPECT_EQ(goods(eGOODSTYPE::ROOMPOINT), 20);

  popup.Show(popup, *Rows().FindStoreRoom(11), {});
  frames(20);
  // The player could pay a second time here as well. What comes is a message, and neither the
  // rooms nor the gold change.
  popup.OnBtnBuy();
  ASSERT_TRUE(until(isAsked)) << "it is there already";
  EXPECT_EQ(account().RoomThemaList, (std::vector<int32_t>{1, 11}));
  EXPECT_EQ(goods(eGOODSTYPE::GOLD), 5'000);
}

TEST_F(Store, KeepsToItsSalesWithAServer) {
  constexpr int32_t kCoin = 50001, kCard = 1601, kGem = 1602;
  // Sales and festival have to be announced before the player goes home, so that they are known
  // when the store opens.
  server.world.announced.sale_ = SampleSales();
  server.world.announced.store_ = SampleFestival({2024, 3, 1});
  ASSERT_TRUE(goHome());
  Account& onServer = *server.world.accounts.begin()->second;
  // The same 200 coins go to the server and to the player under one uid, 777, so that both mean
  // the same pile when it is spent.
  PktInfoItem::Piece coins;
  coins.itemUID_ = 777;
  coins.tableID_ = kCoin;
  coins.cnt_ = 200;
  onServer.items_.infos_.push_back(coins);
  account().ItemList.emplace_back(std::make_shared<ItemData>(777, kCoin))->Count = 200;
  const int32_t had = account().GetItemIDCount(kCoin);
  const auto spent = [&] { return had - account().GetItemIDCount(kCoin); };

  UIStorePanel& shop = open(EVENT);
  // Looks up the cell each time it is called, since a purchase may fill the list anew and leave an
  // old pointer with another offer.
  const auto cellOf = [&shop](int32_t place) {
    return shop.StoreListInstanceEvent->ListItem()[static_cast<size_t>(place)]
        .mGameObject->get<UIEventStoreListSlot>();
  };
  EXPECT_TRUE(cellOf(1)->kDiscountObj->activeSelf());
  const auto buy = [&](int32_t place) {
    cellOf(place)->OnClick_Slot();
    // Nothing is agreed to when no question appears, so the coins spent tell whether the purchase
    // went through.
    if (question()) agree();
    frames(60);
  };
  buy(0);
  EXPECT_EQ(spent(), 60);
  EXPECT_EQ(account().GetStoreData(kCard)->TypeVal, 1);
  EXPECT_TRUE(cellOf(0)->kDimdSpr->object()->activeSelf()) << "there was one";
  // The gem costs 30, and a fifth less makes 24. The lowered price holds for one purchase; then
  // the remaining time takes the place of the mark, and the next gem costs the full 30.
  buy(1);
  EXPECT_EQ(spent(), 60 + 24) << "a fifth less";
  EXPECT_FALSE(cellOf(1)->kDiscountObj->activeSelf());
  EXPECT_TRUE(cellOf(1)->kRemainTimeObj->activeSelf());
  buy(1);
  EXPECT_EQ(spent(), 60 + 24 + 30);
  // The discount is worked out at the purchase and must not be written into the table's own price.
  EXPECT_EQ(Rows().FindStore(kGem)->PurchaseValue, 30);

  // Somebody else was faster.
  server.world.troubles.emplace(LobbyC2S::Common::ReqStorePurchase, Trouble::Refuse);
  // The server turns this purchase down. 86 coins are left, more than enough, so the unchanged sum
  // shows that a refusal costs nothing.
  buy(1);
  EXPECT_EQ(spent(), 60 + 24 + 30);
}

TEST_F(Store, SellsTheFirstMaterialThatIsMissing) {
  constexpr int32_t kStone = 10001;
  ASSERT_TRUE(goHome());
  const int64_t cash = goods(eGOODSTYPE::CASH);
  const int32_t owned = account().GetItemIDCount(kStone);
  // Any other thing the player owns will do, but there must be one, as the search result is used
  // unchecked.
  const int32_t other = (*std::ranges::find_if(account().ItemList, [](const auto& item) {
                          return item->TableID != kStone;
                        }))->TableID;
  // The four places are tried in order. The first is empty, the second is covered by what the
  // player has, and the third lacks 7 stones. The fourth lacks far more but comes later, so stones
  // are offered.
  GameSupport::ShowBuyMatItemPopup({.ItemID1 = -1,
                                    .Count1 = 9,
                                    .ItemID2 = other,
                                    .Count2 = 1,
                                    .ItemID3 = kStone,
                                    .Count3 = owned + 7,
                                    .ItemID4 = other,
                                    .Count4 = 999'999});
  frames(30);
  auto* popup = lobby().GetActiveUI<UIItemBuyMessagePopup>("ItemBuyMessagePopup");
  ASSERT_TRUE(popup);
  popup->OnClick_BuyBtn();
  ASSERT_TRUE(until([&] { return account().GetItemIDCount(kStone) == owned + 7; }));
  // Seven halves are 3.5, and the fraction is rounded up to 4.
  EXPECT_EQ(goods(eGOODSTYPE::CASH), cash - 4) << "half a crystal each, rounded up";
  EXPECT_TRUE(until([] { return lobby().IsActiveUI("RewardListPopup"); }));

  ItemBuyMessagePopup::ShowItemBuyPopup(kStone, 0, 7);
  frames(30);
  popup = lobby().GetActiveUI<UIItemBuyMessagePopup>("ItemBuyMessagePopup");
  // The popup also lists places where the thing can be found. Choosing one closes the popup and
  // leads there.
  firstCell<UIItmeSendListSlot>(popup->ItemSendList)->OnClick_Slot();
  frames(60);
  EXPECT_FALSE(lobby().IsActiveUI("ItemBuyMessagePopup"));
  // Either the main panel is still up or another panel has taken over; the player must not be left
  // with neither.
  EXPECT_TRUE(lobby().IsActiveUI("MainPanel") || lobby().PanelType != ePANELTYPE::MAIN)
      << "a way that leads nowhere yet leaves the player at home";
}

}  // namespace
