// The trading post with the program's own content and a game server beside it, which decides what comes out.

#include "engine/time/clock.h"
#include "lobby/facility/UIFacilityPanel.h"
#include "lobby/facility/trade/UIFacilityFunctionSelectPopup.h"
#include "lobby/facility/trade/UIFacilityTradeDetailPopup.h"
#include "lobby/inventory/rewards/UITradableListSlot.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/UIHowToBeStrongV2Popup.h"
#include "server/accounts.h"
#include "support/whole_program.h"

namespace {

using enum eREWARDTYPE;

// Trades cards at a post whose outcome the server draws, and checks the odds, the extras and the
// guide that explains them. arrive() opens a level 4 post, give() hands things to both accounts
// and returns their uid, and putOn() lays those uids on the scales and redraws the panel. The
// chosen materials live in the account and the extra in the trade, so a test carries both from
// step to step. While a trade runs, the lobby blocks input until the rewards are shown.
constexpr int32_t kPost = 9, kRibbon = 10061, kKnot = 10091;

class TradingPost : public WholeProgramTest {
 protected:
  Account& onServer() { return *server.world.accounts.begin()->second; }
  static LobbyUIManager& lobby() { return *LobbyUIManager::Instance(); }
  static UIFacilityPanel* panel() { return lobby().GetActiveUI<UIFacilityPanel>("FacilityPanel"); }
  static UIFacilityTrade& trade() { return *panel()->kInfoTradeObj; }
  static FacilityData& post() { return *account().GetFacilityData(kPost); }

  // The server's account gets the gift first and the client then applies the same pack, so both
  // know one uid. It is returned signed, as the scales hold it.
  int64_t give(eREWARDTYPE kind, int32_t id, int32_t count = 1) {
    Gift gift(server.world, onServer());
    const uint64_t uid = gift.Add(kind, id, count);
    account().ApplyProduct(gift.Pack(), false, false);
    return static_cast<int64_t>(uid);
  }
  bool arrive() {  // at a post that has all its places
    if (!goHome()) return false;
    auto& place = onServer().facilityes_.infos_.emplace_back();
    place.tableID_ = kPost;
    // Assigns from right to left, so the server's record and the client's post get the same level.
    post().Level = place.lv_ = 4;
    lobby().ChangeFacility("FAC_CARD_TRADE");
    return until([] { return panel() && panel()->isOpen(); });
  }
  void putOn(std::vector<int64_t> things) {
    // Clears the scales first, so what is put on replaces the earlier materials instead of joining
    // them.
    account().ClearTradeMaterialUID();
    account().SetTradeMaterialUID(things);
    panel()->Renewal(true);
  }
  UIFacilityFunctionSelectPopup* chooseExtra() {
    trade().kFunctionSelectToggle->OnClickToggle(0);
    // The popup needs some frames to open. If it doesn't, null is returned and the test has to
    // check for it.
    frames(30);
    return lobby().GetActiveUI<UIFacilityFunctionSelectPopup>("FacilityFunctionSelectPopup");
  }
};

TEST_F(TradingPost, GivesOneCardForFour) {
  ASSERT_TRUE(arrive());
  trade().OnClick_TradeStart();
  EXPECT_TRUE(lobby().IsActiveUI("MessageToastPopup")) << "with empty scales";

  const std::vector<int64_t> cards{give(CARD, 4), give(CARD, 14), give(CARD, 15), give(CARD, 19)};
  putOn(cards);
  EXPECT_EQ(trade().kTradePercentLabel->text(), "100% luck");
  // Fewer cards mean less luck: four give 100%, two give 35%, and the guide lists 15% in its first
  // row.
  putOn({cards[0], cards[1]});
  EXPECT_EQ(trade().kTradePercentLabel->text(), "35% luck");

  // Extras: nothing changes before they can be paid.
  auto* extras = chooseExtra();
  ASSERT_TRUE(extras);
  auto* ribbonCell = extras->itemList->ListItem().front().mGameObject->get<UIItemListSlot>();
  ribbonCell->OnClick_Slot();
  EXPECT_TRUE(ribbonCell->IsSelected());
  // The account may have no ribbon at all, so the count is cleared only where there is a stack.
  if (const auto ribbon = account().GetItemData(kRibbon)) ribbon->Count = 0;
  extras->OnClick_ApplyBtn();
  EXPECT_FALSE(trade().AddOn());
  EXPECT_TRUE(extras->isOpen());
  give(ITEM, kRibbon, 1);
  extras->OnClick_ApplyBtn();
  // With the ribbon paid for, the same two cards rise from 35% to 70%.
  EXPECT_EQ(trade().kTradePercentLabel->text(), "70% luck");
  ASSERT_TRUE(until([&] { return !extras->isOpen(); }));

  give(ITEM, kKnot, 1);
  extras = chooseExtra();
  ASSERT_TRUE(extras);
  extras->OnClick_SelectItem(Rows().FindItem(kKnot));
  // Card 1 doesn't suit the knot, so applying keeps the ribbon chosen before. The four earlier
  // cards do suit it.
  putOn({give(CARD, 1)});
  extras->OnClick_ApplyBtn();
  EXPECT_EQ(trade().AddOn()->AddItemID, kRibbon) << "the knot isn't for things so precious";
  putOn(cards);
  extras->OnClick_ApplyBtn();
  EXPECT_EQ(trade().AddOn()->AddItemID, kKnot);
  ASSERT_TRUE(until([&] { return !extras->isOpen(); }));

  // Applies to the next request only. The second start below goes through with the same cards and
  // the same extra.
  server.world.troubles.emplace(LobbyC2S::Common::ReqFacilityOperation, Trouble::Refuse);
  trade().OnClick_TradeStart();
  frames(30);
  EXPECT_EQ(account().GetListTradeMaterialUID().size(), 4u) << "refused, so all is as before";

  const size_t before = account().CardList.size();
  trade().OnClick_TradeStart();
  ASSERT_TRUE(until([] { return trade().IsTrading(); }));
  EXPECT_FALSE(panel()->Leave(true));
  EXPECT_TRUE(lobby().IsBlockingUI());
  ASSERT_TRUE(until([] { return lobby().IsActiveUI("RewardListPopup"); }));
  // Four cards leave and two come in with the knot, so the list is two shorter than before.
  EXPECT_EQ(account().CardList.size(), before - 4 + 2);
  EXPECT_EQ(account().CardList.back()->TableData->Grade, 2);
  EXPECT_TRUE(until([] { return !lobby().IsBlockingUI(); }));
  EXPECT_FALSE(trade().AddOn());

  // The post is shut for a while.
  EXPECT_TRUE(trade().kTradeCompleteObj->active());
  // Part of the waiting time passes before the rest is hurried, and then the post is free again.
  clock::advance(TimeSpan::fromMinutes(5));
  frames(2);
  trade().OnClick_SpeedUpBtn();
  EXPECT_TRUE(until([] { return post().Stats == toNumber(eFACILITYSTATS::WAIT); }));
}

TEST_F(TradingPost, ShowsWhatCameOutToWhoIsCalledAway) {
  ASSERT_TRUE(arrive());
  putOn({give(CARD, 4)});
  trade().OnClick_TradeStart();
  ASSERT_TRUE(until([] { return trade().IsTrading(); }));
  // Leaves in the middle of the trade. The rewards must still appear, and the block on input must
  // be lifted, or the player would be stuck.
  lobby().SetPanelType(ePANELTYPE::MAIN);
  EXPECT_TRUE(until([] { return lobby().IsActiveUI("RewardListPopup") && !lobby().IsBlockingUI(); }));
}

TEST_F(TradingPost, TellsWhatMayComeOut) {
  ASSERT_TRUE(arrive());
  trade().OnClick_TradeGuide();
  frames(5);
  auto* guide = lobby().GetActiveUI<UIFacilityTradeDetailPopup>("FacilityTradeDetailPopup");
  ASSERT_TRUE(guide);
  const auto rowOf = [](FList& list, size_t index) { return list.ListItem()[index].mGameObject; };
  EXPECT_EQ(rowOf(*guide->exchangeFormulaList, 0)->get<UITradeFormulaListSlot>()->probLabel->text(),
            "15% luck");
  EXPECT_FALSE(guide->exchangeAddFunctionList->object()->active());
  guide->officialTab->OnClickTab(1);
  EXPECT_FALSE(guide->exchangeFormulaList->object()->active());
  // The second tab swaps the formulas for the extras, of which there are four rows.
  EXPECT_EQ(guide->exchangeAddFunctionList->EventGetItemCount(), 4);

  rowOf(*guide->tabList, 3)->get<UIHowToBeStrongListSlot>()->OnClick_Slot();
  const auto* best = rowOf(*guide->exchangeCardList, 0)->get<UITradableListSlot>();
  EXPECT_TRUE(best->kWeaponCharTex->object()->active()) << "weapons have somebody who carries them";
  EXPECT_EQ(best->kGradeIconSpr->spriteName(), "itemgrade_L_3");

  guide->OnClickClose();
  ASSERT_TRUE(until([&] { return !guide->isOpen(); }));
  // The pointer from the first opening is used again, so this relies on the lobby keeping the
  // closed popup.
  trade().OnClick_TradeGuide();
  frames(5);
  EXPECT_TRUE(guide->exchangeFormulaList->object()->active()) << "it begins anew";
}

}  // namespace
