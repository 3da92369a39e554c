// Badges and items, with the program's own content and a game server beside it, which decides what they
// bring.

#include "core/CurrentGameConfig.h"
#include "lobby/inventory/badges/UIBadgeLevelUpPopup.h"
#include "lobby/inventory/badges/UIBadgeSelectPopup.h"
#include "lobby/inventory/badges/UIBadgeTooltipPopup.h"
#include "lobby/inventory/bag/BagMode.h"
#include "lobby/inventory/bag/UIItemPanel.h"
#include "lobby/inventory/bag/UISellPopup.h"
#include "lobby/inventory/items/UIChoiceitemPopup.h"
#include "lobby/inventory/items/UIItemInfoPopup.h"
#include "lobby/inventory/items/UIItemPackageInfoPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "screens/MessagePopup.h"
#include "screens/UIValue.h"
#include "support/whole_program.h"

namespace {

using enum eContentsPosKind;

class InventoryWithServer : public WholeProgramTest {
 protected:
  // The server's own record of the player, apart from the client's account(). A test that makes up
  // a state has to write it to both, or the two disagree at the next request.
  Account& onServer() { return *server.world.accounts.begin()->second; }
  static LobbyUIManager& lobby() { return *LobbyUIManager::Instance(); }
  static int64_t goods(eGOODSTYPE type) { return account().UserData->GetGoods(type); }

  template <class Popup>
  Popup* open(const char* name) {
    // The frames let the popup finish opening, since a click before that may be lost. The result
    // is null if it did not open.
    lobby().ShowUI(name);
    frames(30);
    return lobby().GetActiveUI<Popup>(name);
  }
  template <class Popup>
  Popup* openItem(const char* name, int32_t id) {
    // Several items share one popup, so the last one has to be closed and gone before the board
    // names the next item. If none is open, the wait ends at once.
    if (auto* last = lobby().GetActiveUI<Popup>(name)) last->OnClickClose();
    isGone(name);
    // Takes the ID of a table row and puts the UID of the owned stack on the board, so the account
    // must own at least one such item.
    UIValue::Instance()->SetValue<EParamType::ItemUID>(account().GetItemData(id)->ItemUID);
    return open<Popup>(name);
  }
  bool isGone(const char* name) {
    return until([name] { return !lobby().IsActiveUI(name); });
  }
  void agree() {
    // A failed ASSERT here leaves only this helper and the test runs on, as in seeRewards().
    ASSERT_TRUE(until(isAsked));
    MessagePopup::GetMessagePopup()->OnClickYes();
    frames(30);
  }
  void seeRewards() {
    ASSERT_TRUE(until([] { return lobby().IsActiveUI("RewardListPopup"); }));
    frames(30);  // until it is open
    lobby().GetActiveUI<FComponent>("RewardListPopup")->OnClickClose();
    EXPECT_TRUE(isGone("RewardListPopup"));
  }
};

TEST_F(InventoryWithServer, RaisesAndPlacesBadges) {
  ASSERT_TRUE(goHome());
  ASSERT_GE(account().BadgeList.size(), 3u);
  const Shared<BadgeData> badge = account().BadgeList[1], other = account().BadgeList[2];
  UIValue& board = *UIValue::Instance();
  board.SetValue<EParamType::BadgeUID>(badge->BadgeUID);
  // Sets two attempts on both sides. This relies on badge 1 of the client being entry 1 on the
  // server.
  badge->RemainLvCnt = onServer().badges_.infos_[1].remainLvCnt_ = 2;
  auto* raise = open<UIBadgeLevelUpPopup>("BadgeLevelUpPopup");
  ASSERT_TRUE(raise);
  // Two attempts go down to 1 and then to 0. Each time the test tries to close the popup as soon
  // as the answer is in, which must fail, and then gives the presentation 300 frames to end.
  for (const int32_t left : {1, 0}) {
    raise->OnClick_UpgradeBtn();
    ASSERT_TRUE(until([&] { return badge->RemainLvCnt == left; }));
    raise->OnClickClose();
    EXPECT_FALSE(raise->bClose()) << "the result is still to be seen";
    frames(300);
  }
  EXPECT_GE(badge->Level, 1) << "the first attempt is certain";
  EXPECT_TRUE(isGone("BadgeLevelUpPopup")) << "with the last attempt";

  auto* anew = open<BadgeGrowthPopup>("BadgeOptionResetPopup");
  ASSERT_TRUE(anew);
  // A reset brings the level back to 0 and the attempts back to the configured number, and the
  // popup closes by itself.
  anew->OnClick_UpgradeBtn();
  EXPECT_TRUE(isGone("BadgeOptionResetPopup"));
  EXPECT_EQ(badge->Level, 0);
  EXPECT_EQ(badge->RemainLvCnt, CurrentGameConfig().BadgeLvCnt);

  // The board counts slots from one and PosSlotNum from zero: slot 2 here is stored as 1.
  board.SetValue<EParamType::BadgeSlotIndex>(2);
  board.SetValue<EParamType::BadgeType>(ARENA);
  auto* choice = open<UIBadgeSelectPopup>("BadgeSelectPopup");
  ASSERT_TRUE(choice);
  choice->OnClick_BadgeSlot(badge->BadgeUID);
  // The same button puts a badge in or takes it out, and its label tells which. Both labels are
  // kept, so the test need not know their wording.
  const std::string putIn = choice->kChangeBtnLabel->text();
  choice->OnClick_ChangeBtn();
  ASSERT_TRUE(isGone("BadgeSelectPopup"));
  EXPECT_EQ(badge->PosKind, toNumber(ARENA));
  EXPECT_EQ(badge->PosSlotNum, 1);

  choice = open<UIBadgeSelectPopup>("BadgeSelectPopup");
  const std::string takeOut = choice->kChangeBtnLabel->text();
  EXPECT_NE(takeOut, putIn);
  // Looking at another badge writes its UID to the board that the choice was opened with. The open
  // choice must keep to its own badge, or the next click would act on the wrong one.
  board.SetValue<EParamType::BadgeUID>(other->BadgeUID);
  auto* info = open<FComponent>("BadgeInfoPopup");
  ASSERT_TRUE(info);
  info->OnClickClose();
  ASSERT_TRUE(isGone("BadgeInfoPopup"));
  EXPECT_EQ(choice->kChangeBtnLabel->text(), takeOut) << "another one was only looked at";
  choice->OnClick_ChangeBtn();
  ASSERT_TRUE(isGone("BadgeSelectPopup"));
  EXPECT_EQ(badge->PosKind, toNumber(NONE_));

  // Shows the tooltip straight away, without waiting for frames, and expects it to be filled
  // already.
  BadgeToolTipPopup::Show(account().BadgeList, *lobby().object(), BadgeToolTipPopup::eToolTipDir::LEFT,
                          ARENA);
  ASSERT_TRUE(lobby().IsActiveUI("BadgeTooltipPopup"));
  EXPECT_NE(BadgeToolTipPopup::GetBadgeToolTipPopup()->kMainOptDescLabel->text(), "");
}

TEST_F(InventoryWithServer, UsesItems) {
  constexpr int32_t kMeal = 20001, kVoucher = 20103, kBox = 20105, kCode = 20106, kParcel = 20107,
                    kRoom = 20108, kReset = 20110;
  ASSERT_TRUE(goHome());
  const int64_t before = goods(eGOODSTYPE::AP);
  auto* info = openItem<UIItemInfoPopup>("ItemInfoPopup", kMeal);
  ASSERT_TRUE(info);
  // One plus makes it two meals, which leaves 1. The popup stays open while there is something
  // left to use and closes with the last.
  info->OnClick_ItemUseCntPlus();
  info->OnClick_ItemUseCnt();
  agree();
  ASSERT_TRUE(until([] { return account().GetItemIDCount(kMeal) == 1; }));
  EXPECT_FALSE(info->bClose());
  info->OnClick_ItemUseCnt();
  agree();
  EXPECT_TRUE(isGone("ItemInfoPopup")) << "with the last one";
  EXPECT_GT(goods(eGOODSTYPE::AP), before);

  auto* package = openItem<UIItemPackageInfoPopup>("ItemPackageInfoPopup", kBox);
  package->OnClick_ItemUseCntPlus();
  package->OnClick_ItemUseCnt();
  agree();
  // The rewards cover the lobby, so they have to be seen and closed before the next item is
  // opened.
  seeRewards();
  EXPECT_EQ(account().GetItemIDCount(kBox), 1);
  package = openItem<UIItemPackageInfoPopup>("ItemPackageInfoPopup", kParcel);
  package->OnClick_RunBtn();
  agree();
  seeRewards();
  EXPECT_EQ(account().GetItemIDCount(kParcel), 2);

  package = openItem<UIItemPackageInfoPopup>("ItemPackageInfoPopup", kVoucher);
  package->OnClick_RunBtn();
  frames(30);
  auto* choice = lobby().GetActiveUI<UIChoiceitemPopup>("ChoiceitemPopup");
  ASSERT_TRUE(choice);
  choice->OnClick_Item(*choice->ChoiceItemList->ListItem()[0].mGameObject->get<UIItemListSlot>());
  choice->OnClick_ChangeBtn();
  agree();
  seeRewards();
  EXPECT_EQ(account().GetItemIDCount(kVoucher), 2);

  // Read before use, because the item adds a configured number of slots to whatever the player
  // has.
  const int32_t room = account().UserData->ItemSlotCnt;
  info = openItem<UIItemInfoPopup>("ItemInfoPopup", kRoom);
  info->OnClick_ItemUseCnt();
  agree();
  EXPECT_TRUE(
      until([&] { return account().UserData->ItemSlotCnt == room + CurrentGameConfig().AddItemSlotCount; }));

  info = openItem<UIItemInfoPopup>("ItemInfoPopup", kCode);
  info->OnClick_RunBtn();
  agree();
  // A second message follows the agreement and shows the code that the item brought, so it is
  // waited for and answered separately.
  ASSERT_TRUE(until(isAsked));
  EXPECT_NE(MessagePopup::GetMessagePopup()->kText->text().find("LAMP-1001-GLOW"), std::string::npos);
  answer();

  PktInfoUserSkill::Piece skill;
  // Gives the server a learned skill and hands the same packet to the client, so that both have
  // something to reset. The points are read after that, and the reset must raise them.
  skill.tableID_ = 1;
  skill.lv_ = 2;
  onServer().userSkls_.infos_ = {skill};
  account().SetPktAwakenSkillData(onServer().userSkls_);
  const int64_t points = goods(eGOODSTYPE::AWAKEPOINT);
  info = openItem<UIItemInfoPopup>("ItemInfoPopup", kReset);
  info->OnClick_RunBtn();
  agree();
  EXPECT_TRUE(until([] { return account().UserData->ListAwakenSkillData.empty(); }));
  EXPECT_GT(goods(eGOODSTYPE::AWAKEPOINT), points);
}

TEST_F(InventoryWithServer, SellsAndLocksWhenItMay) {
  constexpr int32_t kGems = 1;  // tab
  ASSERT_TRUE(goHome());
  // Looks the panel up at each call, and gives null until it is shown.
  const auto bag = [] { return lobby().GetActiveUI<UIItemPanel>("ItemPanel"); };
  // Enters a mode, chooses the first gems shown and confirms. The bag must show at least that
  // many.
  const auto choose = [&](BagMode* mode, size_t count) {
    bag()->SetMode(mode);
    for (size_t i = 0; i < count; ++i) mode->Choose(bag()->Shown()[i]);
    mode->OnClick_OK();
  };
  lobby().SetPanelType(ePANELTYPE::ITEM);
  ASSERT_TRUE(until([&] { return bag() && bag()->isOpen(); }));
  bag()->kItemTab->SetTab(kGems, SelectEvent::Click);
  ASSERT_EQ(bag()->Kind(), GEM);

  const int64_t uid = bag()->Shown()[0];
  // The refusal is meant for one request only, so the second sale goes through.
  server.world.troubles.emplace(ProductC2S::Common::ReqSellGem, Trouble::Refuse);
  choose(bag()->kSellPopup, 1);
  ASSERT_TRUE(until([] { return lobby().IsActiveUI("SellPopup"); }));
  lobby().GetActiveUI<UISellPopup>("SellPopup")->OnClick_SellBtn();
  // This answers the message that the refusal brings. The sale itself asks nothing, as the second
  // one below shows.
  agree();
  EXPECT_TRUE(account().GetGemData(uid));
  EXPECT_EQ(bag()->Mode()->Chosen(), std::vector{uid}) << "a refusal takes back nothing";
  lobby().GetActiveUI<UISellPopup>("SellPopup")->OnClick_SellBtn();
  EXPECT_TRUE(isGone("SellPopup"));
  EXPECT_FALSE(account().GetGemData(uid));

  const Shared<GemData> kept = account().GetGemData(bag()->Shown()[0]);
  const bool wasLocked = kept->Lock;
  bag()->SetMode(bag()->kLockPopup);
  // A choice in lock mode turns the mark round but leaves the gem as it is until OK is pressed.
  // Changing the tab drops the mode and with it the mark.
  bag()->kLockPopup->Choose(kept->GemUID);
  EXPECT_EQ(bag()->kLockPopup->MarksOf(kept->GemUID).isLocked, !wasLocked);
  bag()->kItemTab->SetTab(0, SelectEvent::Click);
  EXPECT_EQ(kept->Lock, wasLocked) << "nobody has agreed";
  bag()->kItemTab->SetTab(kGems, SelectEvent::Click);

  // A copy of the UIDs, since the list shown may change once they are locked. A choice turns the
  // mark round, so these three must start unlocked.
  const std::vector<int64_t> locked(bag()->Shown().begin(), bag()->Shown().begin() + 3);
  choose(bag()->kLockPopup, locked.size());
  // The mode ends only when the server has answered. The restart then loads the account again,
  // which proves that the locks were kept there and not just on the client.
  ASSERT_TRUE(until([&] { return !bag()->Mode(); }));
  ASSERT_TRUE(restart());
  for (const int64_t gem : locked) EXPECT_TRUE(account().GetGemData(gem)->Lock);
}

}  // namespace
