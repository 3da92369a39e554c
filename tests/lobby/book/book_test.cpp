// The collection book, with the program's own content and without a server: what it lists, what it knows of
// the player, and the heroes that it lends.

#include "battle/player/Player.h"
#include "battle/world/World.h"
#include "lobby/book/UIBookCardInfoPopup.h"
#include "lobby/book/UIBookCharInfoPopup.h"
#include "lobby/book/UIBookCostumeListPopup.h"
#include "lobby/book/UIBookItemListPopup.h"
#include "lobby/book/UIBookListSlot.h"
#include "lobby/book/UIBookMonsterInfoPopup.h"
#include "lobby/characters/RenderTargetChar.h"
#include "lobby/inventory/RenderTargetWeapon.h"
#include "lobby/shell/LobbyUIManager.h"
#include "screens/MessagePopup.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"
#include "support/whole_program.h"

namespace {

// Opens the lists and pages of the collection book and checks them against the player's account.
// The popups take their subject from shared UI values, a group for a list and an id for a page, so
// the helpers set the value before showing the screen; turning a page writes the id back. Most
// tests begin at home without a server, and one signs in to see that the server keeps what was
// read and taken. The last two follow a lent hero into a battle and back, and weapons on the stage
// where they are drawn.
class Book : public WholeProgramTest {
 protected:
  static LobbyUIManager& lobby() { return *LobbyUIManager::Instance(); }
  // Returns a reference without a check, so the screen must be active once the thirty frames are
  // over.
  template <class Screen>
  Screen& show(const char* name) {
    lobby().ShowUI(name);
    frames(30);
    return *lobby().GetActiveUI<Screen>(name);
  }
  UIBookItemListPopup& showList(eBookGroup group) {
    UIValue::Instance()->SetValue<EParamType::BookItemListType>(toNumber(group));
    return show<UIBookItemListPopup>("BookItemListPopup");
  }
  template <class Page>
  Page& showPage(const char* name, int32_t id) {
    UIValue::Instance()->SetValue<EParamType::BookItemID>(id);
    return show<Page>(name);
  }
  // Reads the id as the pages left it, which is how a test learns where a click or an arrow led.
  // It must have been set before, since the value is dereferenced unasked.
  static int32_t shown() { return *UIValue::Instance()->GetValue<EParamType::BookItemID>(); }
  static UIBookListSlot& cell(UIBookItemListPopup& list, size_t place) {
    return *list.ItemListInstance->ListItem()[place].mGameObject->get<UIBookListSlot>();
  }
  static bool isShown(const Widget* widget) { return widget->object()->activeSelf(); }
};

TEST_F(Book, KnowsWhatWasSeen) {
  ASSERT_TRUE(beginAtHome());
  // Takes weapon 2 out of the book, so the first cell holds a known weapon and the second a
  // missing one.
  removeFirst(account().WeaponBookList, &WeaponBookData::TableID, 2);
  UIBookItemListPopup& list = showList(eBookGroup::Weapon);
  UIItemListSlot &met = *cell(list, 0).kItemListSlot, &missing = *cell(list, 1).kItemListSlot;
  EXPECT_TRUE(isShown(met.kNewSpr));
  EXPECT_FALSE(met.IsCovered());
  EXPECT_FALSE(isShown(missing.kNewSpr));
  EXPECT_TRUE(missing.IsCovered());
  EXPECT_EQ(missing.kCountLabel->text(), "No. 2");

  cell(list, 0).OnClick_Slot();
  frames(30);
  EXPECT_TRUE(lobby().IsActiveUI("BookWeaponInfoPopup"));
  // The mark goes as soon as the page has been opened, and the account's flag is set along with
  // it, so the entry no longer counts as new.
  EXPECT_FALSE(isShown(met.kNewSpr));
  EXPECT_TRUE(account().GetWeaponBookData(1)->IsOnFlag(eBookStateFlag::NEW_CHK));
  lobby().OnEscape();
  frames(30);
  cell(list, 1).OnClick_Slot();
  frames(30);
  EXPECT_EQ(shown(), 2) << "one can read about it all the same";
}

TEST_F(Book, FillsTheLastLineOfItsLists) {
  // Longer lists are filled up to lines of eight: 27 is three lines and three entries, so five
  // empty places make it 32, and 45 becomes 48. Full lines get nothing added, and a short list
  // such as 20 stays as it is.
  const std::pair<size_t, size_t> cases[] = {{0, 0},   {20, 20}, {24, 24}, {27, 32},
                                             {32, 32}, {45, 48}, {48, 48}};
  for (const auto& [entries, places] : cases)
    EXPECT_EQ(UIBookItemListPopup::PlacesFor(entries), places) << entries;
}

TEST_F(Book, TurnsItsPagesRoundTheEnd) {
  ASSERT_TRUE(beginAtHome());
  const auto& page = showPage<UIBookMonsterInfoPopup>("BookMonsterInfoPopup", 1);
  const auto rows = BookRowsOf(eBookGroup::Monster);
  // The first character of the arrow chooses the direction. A missing page ends just this lambda,
  // not the test.
  const auto turn = [&](const char* arrow) {
    ASSERT_TRUE(lobby().GetActiveUI("BookMonsterInfoPopup"));
    auto& monsters = const_cast<UIBookMonsterInfoPopup&>(page);
    arrow[0] == '<' ? monsters.OnClick_Arrow_LBtn() : monsters.OnClick_Arrow_RBtn();
    frames(5);
  };
  // Going back from the first page leads to the last. From there the first step forward wraps
  // round to the beginning, so the loop below meets the rows in order from the first.
  turn("<");
  EXPECT_EQ(shown(), rows.back()->ItemID);
  EXPECT_TRUE(account().GetMonsterBookData(shown())->IsOnFlag(eBookStateFlag::NEW_CHK));
  for (const BookRow* row : rows) {
    turn(">");
    EXPECT_EQ(shown(), row->ItemID);
    EXPECT_TRUE(RenderTargetChar::Instance()->Figure()) << row->ItemID << " has a figure";
    EXPECT_EQ(page.kBookNoLabel->text(), fillIn("No. {0}", row->Num));
  }
}

TEST_F(Book, GivesThePresentsOfAFriend) {
  ASSERT_TRUE(beginAtHome());
  CardBookData& entry = *account().GetCardBookData(1);
  // Level 3 reaches three of the five presents. The first and third are flagged as taken, which
  // leaves the second to be given.
  entry.FavorLevel = 3;
  entry.DoOnFlag(eBookStateFlag::FAVOR_RWD_GET_1);
  entry.DoOnFlag(eBookStateFlag::FAVOR_RWD_GET_3);
  auto& page = showPage<UIBookCardInfoPopup>("BookCardInfoPopup", 1);
  // Writes one sign for each present: a dash if its button is hidden because it was taken, an
  // exclamation mark if it can be pressed, a dot if it is shown but out of reach.
  const auto state = [&] {
    std::string all;
    for (const Button* present : page.kFavorRewardList)
      all += !present->object()->activeSelf() ? '-' : present->enabled() ? '!' : '.';
    return all;
  };
  EXPECT_EQ(state(), "-!-..");
  const int64_t before = account().UserData->GetGoods(eGOODSTYPE::CASH);
  // Presents are numbered from 1 here, so 2 is the button at index 1. Its sign turns from an
  // exclamation mark to a dash.
  page.OnClick_FavorRewardBtn(2);
  frames(10);
  EXPECT_EQ(state(), "---..");
  EXPECT_EQ(account().UserData->GetGoods(eGOODSTYPE::CASH), before + 10);
  EXPECT_TRUE(lobby().IsActiveUI("RewardListPopup"));
  page.OnClick_FavorRewardBtn(2);
  frames(10);
  EXPECT_EQ(account().UserData->GetGoods(eGOODSTYPE::CASH), before + 10) << "only once";
}

TEST_F(Book, IsKeptByTheServer) {
  ASSERT_TRUE(goHome());
  Account& kept = *server.world.accounts.begin()->second;
  PktInfoWeaponBook::Piece weapon;
  weapon.tableID_ = 1;
  // Both sides start with the same single entry and no flags, so a flag found on the server
  // afterwards can only come from opening the page.
  kept.weaponBooks_.infos_ = {weapon};
  account().WeaponBookList = {std::make_shared<WeaponBookData>(1, 0)};
  ShowBookPage(eBookGroup::Weapon, 1, nullptr);
  frames(30);
  EXPECT_TRUE(kept.weaponBooks_.infos_.front().IsOnFlag(0));
  EXPECT_TRUE(account().GetWeaponBookData(1)->IsOnFlag(eBookStateFlag::NEW_CHK));

  PktInfoCardBook::Piece card;
  card.tableID_ = 1;
  card.favorLv_ = 2;
  kept.cardBooks_.infos_ = {card};
  account().CardBookList = {std::make_shared<CardBookData>(1, 0)};
  // The level has to agree with the one given to the server above, since the page decides by the
  // account what can be pressed.
  account().CardBookList.front()->FavorLevel = 2;
  auto& page = showPage<UIBookCardInfoPopup>("BookCardInfoPopup", 1);
  const int64_t before = account().UserData->GetGoods(eGOODSTYPE::CASH);
  page.OnClick_FavorRewardBtn(1);
  frames(10);
  // Level 2 makes two presents due, and one click on the first brings both, 20 in all. The second
  // button is therefore hidden too.
  EXPECT_EQ(account().UserData->GetGoods(eGOODSTYPE::CASH), before + 20) << "all that were due";
  EXPECT_FALSE(isShown(page.kFavorRewardList[1]->get<Widget>()));
}

TEST_F(Book, ShowsCostumesOfTheChosenHeroes) {
  ASSERT_TRUE(beginAtHome());
  auto& page = show<UIBookCostumeListPopup>("BookCostumeListPopup");
  EXPECT_EQ(page.SeleteCostumeID(), 1);
  // The filter is a mask of bits. Bit 1 leaves two costumes and moves the choice to the first of
  // them, 2.
  page.SetFilterWeapon(1 << 1);
  EXPECT_EQ(page.SeleteCostumeID(), 2);
  EXPECT_EQ(page.BookCostumeListInstance->TotalItemCount(), 2);
  // A bit that no hero matches empties the list, but the figure on show stays.
  page.SetFilterWeapon(1 << 30);
  EXPECT_EQ(page.BookCostumeListInstance->TotalItemCount(), 0);
  EXPECT_TRUE(RenderTargetChar::Character()) << "nobody else to show";

  page.OnClick_Costume(6);
  page.OnClick_CostumeBuyBtn();
  ASSERT_TRUE(until(isAsked));
  // Agreeing doesn't buy the costume, as its hero is missing from the account; it leads to the
  // store and closes the book.
  MessagePopup::GetMessagePopup()->OnClickYes();
  frames(30);
  EXPECT_FALSE(account().HasCostume(6)) << "whom it is for isn't here yet";
  EXPECT_TRUE(until([] { return lobby().IsActiveUI("StorePanel"); })) << "they can be met there";
  EXPECT_FALSE(lobby().IsActiveUI("BookCostumeListPopup"));
}

TEST_F(Book, LendsHeroesForTheYard) {
  ASSERT_TRUE(beginAtHome());
  // Counted before the hero is lent, so that a weapon or costume left behind after the training
  // would show.
  const size_t weapons = account().WeaponList.size(), costumes = account().CostumeList.size();
  auto& page = showPage<UIBookCharInfoPopup>("BookCharInfoPopup", 2);
  ASSERT_FALSE(account().GetCharDataByTableID(2));
  page.OnBtnTraining();
  ASSERT_TRUE(until([] { return World::Instance() && World::Instance()->Player; }));
  EXPECT_EQ(World::Instance()->Player->tableId, 2);
  frames(60);

  World::Instance()->ToLobby();
  // Coming back has to reach home and open the same page again, not just load the lobby.
  ASSERT_TRUE(until([] { return isHome() && lobby().IsActiveUI("BookCharInfoPopup"); }));
  EXPECT_EQ(shown(), 2);
  EXPECT_FALSE(account().GetCharDataByTableID(2));
  EXPECT_EQ(account().WeaponList.size(), weapons);
  EXPECT_EQ(account().CostumeList.size(), costumes);
  // The chosen hero must be one that the account owns, since the lent one is gone again.
  EXPECT_TRUE(account().GetCharData(account().SeleteCharUID));
}

TEST_F(Book, PutsWeaponsOnTheirStage) {
  ASSERT_TRUE(beginAtHome());
  constexpr int32_t kSpark = 1, kTwins = 4;
  RenderTargetWeapon& stage = *RenderTargetWeapon::Instance();
  const float size = stage.camDefault->size;
  stage.InitRenderTargetWeapon(kTwins, -1, true);
  EXPECT_TRUE(stage.Right() && stage.Left());
  // The Ref follows the object itself, so it shows later whether the weapon was kept or destroyed.
  const Ref<AttachObject> right = stage.Right();
  stage.InitRenderTargetWeapon(kTwins, -1, false);
  EXPECT_EQ(stage.Right(), right) << "it stands there already";
  stage.MoveType(1);
  // With true the stage is built anew even for the same weapon, and the old object is gone; with
  // false, as above, it was left standing.
  stage.InitRenderTargetWeapon(kTwins, -1, true);
  EXPECT_FALSE(right);

  stage.InitRenderTargetWeapon(kSpark, -1, false);
  EXPECT_TRUE(stage.Right() && !stage.Left());
  // The camera's size is fitted to the weapon. Without a known position, below, nothing is placed
  // and the size goes back to the default read at the start.
  EXPECT_NE(stage.camDefault->size, size);
  stage.WeaponPositionList.clear();
  stage.InitRenderTargetWeapon(kSpark, -1, true);
  EXPECT_FALSE(stage.Right()) << "nobody knows how it lies";
  EXPECT_EQ(stage.camDefault->size, size);

  // Switched on by hand first, so that the check proves the main panel turns it off.
  stage.object()->setActive(true);
  lobby().InitComponent("MainPanel");
  EXPECT_FALSE(stage.object()->activeSelf()) << "nobody sees it from home";
}

}  // namespace
