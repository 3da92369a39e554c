// The operations room and the apothecary with the program's own content and a game server beside it. Only a
// server has operations.

#include "engine/time/clock.h"
#include "lobby/characters/pickers/UIUserCharListSlot.h"
#include "lobby/facility/workshop/UIFacilityItemPanel.h"
#include "lobby/facility/workshop/UIFacilityOperationSelectPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "support/whole_program.h"

namespace {

// Sends heroes from the operations room to gather items and brews oil in the apothecary, with a
// server that keeps its own account. begin() builds both rooms and adds heroes on the client and
// the server alike, then opens the room's panel. open() brings up the choice of heroes, and
// table() reads the panel's first unit, so both need begin() first. Work ends by moving the clock,
// and the rewards are read from the client's account.
constexpr int32_t kRoom = 10, kApothecary = 6;
constexpr int32_t kWhetstone = 10001, kPage = 10002, kOil = 10011;

class Operations : public WholeProgramTest {
 protected:
  static LobbyUIManager& lobby() { return *LobbyUIManager::Instance(); }
  static UIFacilityOperationUnit& table() {
    return *lobby()
                .GetActiveUI<UIFacilityItemPanel>("FacilityItemPanel")
                ->kFacilityItemUnitList[0]
                ->kOperationInfo;
  }
  static auto* choice() {
    return lobby().GetActiveUI<UIFacilityOperationSelectPopup>("FacilityOperationSelectPopup");
  }
  // Counts heroes whose OperationRoomTID is this room's id, so those busy elsewhere don't count.
  static auto away() { return std::ranges::count(account().CharList, kRoom, &CharData::OperationRoomTID); }

  // Both are built, and some heroes are there besides the first one.
  bool begin(uint64_t heroes) {
    if (!goHome()) return false;
    auto& owned = *server.world.accounts.begin()->second;
    for (const int32_t facility : {kRoom, kApothecary}) {
      PktInfoFacility::Piece built;
      built.tableID_ = static_cast<uint32_t>(facility);
      built.lv_ = 1;
      owned.facilityes_.infos_.push_back(built);
      account().GetFacilityData(facility)->Level = 1;
    }
    // Starts at 1 because the first hero exists already. begin(3) adds two copies of that hero
    // with ids one and two higher, and begin(1) adds none.
    for (uint64_t i = 1; i < heroes; ++i) {
      PktInfoChar hero = owned.charInfo_.front();
      hero.cuid_ += i;
      owned.charInfo_.push_back(hero);
      account().CharList.emplace_back(std::make_shared<CharData>())->SetPktData(hero);
    }
    lobby().ChangeFacility("FAC_OPERATION_ROOM");
    return until([] { return lobby().IsActiveUI("FacilityItemPanel"); });
  }
  bool open() {
    table().OnClick_StartBtn();
    return until([] { return choice() && choice()->isOpen(); });
  }
};

TEST_F(Operations, BringMoreTheMoreGo) {
  ASSERT_TRUE(begin(3));
  ASSERT_TRUE(open());
  const auto tap = [](int32_t index) {
    choice()
        ->itemList->ListItem()[static_cast<size_t>(index)]
        .mGameObject->get<UIUserCharListSlot>()
        ->OnClick_Slot();
  };
  // Picks all three heroes by itself, and the tap on index 1 takes one back. Two are left, and at
  // 1 to 2 items each the label reads "2 to 4".
  choice()->OnClick_AutoMatBtn();
  tap(1);
  EXPECT_EQ(choice()->itemListSlot->kCountLabel->text(), "2 to 4");
  choice()->OnClick_StartBtn();
  ASSERT_TRUE(until([] { return !choice(); }));
  EXPECT_EQ(away(), 2);
  EXPECT_TRUE(table().kOperationStopBtn->object()->active());

  const int32_t before = account().GetItemIDCount(kWhetstone);
  clock::advance(TimeSpan::fromHours(2));
  ASSERT_TRUE(until([] { return table().kOperationConfirmBtn->object()->active(); }));
  lobby()
      .GetActiveUI<UIFacilityItemPanel>("FacilityItemPanel")
      ->kFacilityItemUnitList[0]
      ->OnClick_ConfirmBtn();
  ASSERT_TRUE(until([] { return lobby().IsActiveUI("FacilityResultPopup"); }));
  EXPECT_EQ(away(), 0);
  // The server draws the amount, so the test holds to the lower end of "2 to 4".
  EXPECT_GE(account().GetItemIDCount(kWhetstone), before + 2);
}

TEST_F(Operations, AreRefusedWhenNobodyIsFree) {
  ASSERT_TRUE(begin(1));
  // Any room other than 0 keeps a hero busy. 99 isn't kRoom, so the hero is away without being at
  // this table.
  account().CharList.front()->OperationRoomTID = 99;
  table().OnClick_StartBtn();
  frames(5);
  EXPECT_FALSE(choice());
}

TEST_F(Operations, LeaveTheKettlesToOthers) {
  ASSERT_TRUE(begin(1));
  PktInfoItem::Piece pages;
  pages.itemUID_ = 7000;
  pages.tableID_ = kPage;
  pages.cnt_ = 7;
  // Both item lists are replaced, so the seven pages are the whole stock and the later counts are
  // exact.
  server.world.accounts.begin()->second->items_.infos_ = {pages};
  account().ItemList = {std::make_shared<ItemData>()};
  account().ItemList.front()->SetPktData(pages);
  const int64_t gold = account().UserData->GetGoods(eGOODSTYPE::GOLD);

  const FacilityJob kettle(account().GetFacilityData(kApothecary));
  // Makes recipe 1 three times at 2 pages, 100 gold and 30 minutes each: 7 - 6 leaves 1 page, 300
  // gold goes, and 90 minutes remain.
  kettle.StartItemJob(1, 3);
  ASSERT_TRUE(until([&] { return !kettle.IsFree(); }));
  EXPECT_EQ(account().GetItemIDCount(kPage), 1);
  EXPECT_EQ(account().UserData->GetGoods(eGOODSTYPE::GOLD), gold - 300);
  EXPECT_NEAR(kettle.Left().totalMinutes(), 90, 1);
  // One minute more than the 90 needed, so the kettle is surely done when it is collected.
  clock::advance(TimeSpan::fromMinutes(91));
  kettle.Collect();
  ASSERT_TRUE(until([&] { return kettle.IsFree(); }));
  EXPECT_EQ(account().GetItemIDCount(kOil), 3);
}

}  // namespace
