// The smithy, the apothecary and the operations room with the program's own content, and who and what works
// there.

#include "engine/time/clock.h"
#include "lobby/facility/FacilityJob.h"
#include "lobby/facility/UIFacilityResultPopup.h"
#include "lobby/facility/workshop/UIFacilityCardSeletePopup.h"
#include "lobby/facility/workshop/UIFacilityItemCombinePopup.h"
#include "lobby/facility/workshop/UIFacilityItemPanel.h"
#include "lobby/facility/workshop/UIFacilityWeaponSeletePopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "offline/NetLocalSvr.h"
#include "rules/facility_choices.h"
#include "screens/UIValue.h"
#include "support/whole_program.h"

namespace {

// Runs the rooms that work on things instead of heroes: helper cards, trade materials, weapon
// training and recipes. begin() makes a local account with rooms at level 3 and some cards and
// weapons, filled through NetLocalSvr, and enter() opens a room's panel so that place() can reach
// its units. Some tests press the buttons there, while others drive a FacilityJob directly and
// look at the popups it brings up. Finished work is reached by moving the clock far enough and is
// then collected.
constexpr int32_t kSmithy = 3, kApothecaryRoom = 6, kTradingPost = 9;
constexpr int32_t kDiaryPage = 10002, kLampOil = 10011;

class Workshop : public WholeProgramTest {
 protected:
  static LobbyUIManager& lobby() { return *LobbyUIManager::Instance(); }
  static FacilityData& facility(int32_t id) { return *account().GetFacilityData(id); }
  template <class Screen>
  static Screen* shown(const char* name) {
    return lobby().GetActiveUI<Screen>(name);
  }

  // An account that has built everything and has a few cards and weapons.
  bool begin() {
    if (!beginAtHome()) return false;
    account().UserData->Level = 20;
    for (const auto& one : account().FacilityList) one->Level = 3;
    for (int32_t kind = 1; kind < 9; ++kind) NetLocalSvr::Instance().AddCard(kind);
    for (int32_t kind = 1; kind < 5; ++kind) NetLocalSvr::Instance().AddWeapon(kind);
    return true;
  }
  bool enter(int32_t room) {
    // The lobby finds a room by its EffectType, which comes from the table row. The frames
    // afterwards let the panel settle before its units are pressed.
    lobby().ChangeFacility(facility(room).TableData->EffectType);
    if (!until([] { return shown<UIFacilityItemPanel>("FacilityItemPanel"); })) return false;
    frames(60);
    return true;
  }
  // The panel must be active, so enter() has to come first. The index counts units from 0.
  static UIFacilityItemUnit& place(int32_t index) {
    return *shown<UIFacilityItemPanel>("FacilityItemPanel")
                ->kFacilityItemUnitList[static_cast<size_t>(index)];
  }
};

TEST_F(Workshop, CardsHelpAFacility) {
  ASSERT_TRUE(begin());
  const FacilityJob job(account().GetFacilityData(kSmithy));
  // Measured before a card helps, as the length is worked out anew on each call.
  const float before = job.Length();
  job.ChooseHelper();
  frames(5);
  auto* choice = shown<UIFacilityCardSeletePopup>("FacilityCardSeletePopup");
  ASSERT_TRUE(choice);
  // The popup proposes a card when it opens. Taking it over with the change button must shorten
  // the work.
  const int64_t best = choice->Pick();
  choice->OnClick_ChangeBtn();
  EXPECT_EQ(facility(kSmithy).EquipCardUID, best);
  EXPECT_LT(job.Length(), before);
  ASSERT_TRUE(until([] { return !lobby().IsActiveUI("FacilityCardSeletePopup"); }));

  job.ChooseHelper();
  frames(5);
  // Opened again, it points to the card already at work and offers to remove it. The pointer from
  // the first opening still serves, as the lobby keeps the popup.
  EXPECT_EQ(choice->Pick(), best);
  EXPECT_TRUE(choice->kRemoveBtn->object()->active());
  choice->OnClick_RemoveBtn();
  EXPECT_EQ(facility(kSmithy).EquipCardUID, 0);
}

TEST_F(Workshop, MaterialsOfATradeAreOfOneGrade) {
  ASSERT_TRUE(begin());
  UIValue& board = *UIValue::Instance();
  // The popup reads the room and the place of the material from the board when it opens, so both
  // are set before ShowUI.
  board.SetValue<EParamType::FacilityID>(kTradingPost);
  board.SetValue<EParamType::TradeMaterial>(0);
  lobby().ShowUI("FacilityCardSeletePopup");
  frames(5);
  auto* choice = shown<UIFacilityCardSeletePopup>("FacilityCardSeletePopup");
  ASSERT_TRUE(choice);
  const auto tap = [choice](int32_t index) {
    choice->ItemListInstance->ListItem()[static_cast<size_t>(index)]
        .mGameObject->get<UIItemListSlot>()
        ->OnClick_Slot();
  };
  const auto taken = [] {
    // Places without a card hold 0, so they are left out of the count.
    return std::ranges::count_if(FacilitySupport::TempTradeMaterialUIDs, [](int64_t uid) { return uid > 0; });
  };
  const auto grade = [](int64_t uid) { return account().GetCardData(uid)->TableData->Grade; };
  // Taps six cards of mixed grades. The first one taken sets the grade, and cards of another grade
  // are turned away.
  for (int32_t i = 0; i < 6; ++i) tap(i);
  EXPECT_GT(taken(), 1);
  for (const int64_t uid : FacilitySupport::TempTradeMaterialUIDs)
    EXPECT_TRUE(uid == 0 || grade(uid) == grade(choice->Things().front()));
  // The choice lives in a temporary list until the change button is pressed, so closing the popup
  // earlier would leave the account as it was.
  EXPECT_TRUE(account().IsEmptyTradeMaterialUID()) << "before it is agreed to";
  choice->OnClick_ChangeBtn();
  EXPECT_EQ(std::ssize(account().GetListTradeMaterialUID()), taken());
}

TEST_F(Workshop, WeaponsAreTrained) {
  ASSERT_TRUE(begin());
  ASSERT_TRUE(enter(kSmithy));
  place(1).OnClick_ConfirmBtn();
  frames(5);
  auto* choice = shown<UIFacilityWeaponSeletePopup>("FacilityWeaponSeletePopup");
  ASSERT_TRUE(choice);
  const int64_t weapon = choice->Pick();
  choice->OnClick_ChangeBtn();
  // Each unit of the smithy is a facility of its own: unit 0 is kSmithy and unit 1 is kSmithy + 1.
  EXPECT_EQ(facility(kSmithy + 1).Selete, weapon);
  EXPECT_TRUE(place(1).kSpeedBtn->object()->active());
  frames(60);
  // 48 hours are more than the training takes, so the unit must offer its result.
  clock::advance(TimeSpan::fromHours(48));
  frames(2);
  EXPECT_TRUE(place(1).kConfirmBtn->object()->active());
  // Read before collecting, because the weapon learns when the button is pressed and not when the
  // time is up.
  const int32_t before = account().GetWeaponData(weapon)->Exp;
  place(1).OnClick_ConfirmBtn();
  EXPECT_GT(account().GetWeaponData(weapon)->Exp, before);
}

TEST_F(Workshop, AWeaponThatLearnedAllIsAwakenedNext) {
  ASSERT_TRUE(begin());
  ASSERT_TRUE(enter(kSmithy));
  const auto weapon = GameSupport::GetFreeWeapons().back();
  // So much experience fills the weapon up, and more training would bring it nothing.
  NetLocalSvr::Instance().AddWeaponExp(*weapon, 1'000'000);
  const FacilityJob job(account().GetFacilityData(kSmithy));
  job.StartItemJob(weapon->WeaponUID, 1);
  clock::advance(TimeSpan::fromHours(48));
  job.Collect();
  frames(5);
  auto* result = shown<UIFacilityResultPopup>("FacilityResultPopup");
  ASSERT_TRUE(result);
  // Starting again makes no sense for a full weapon, so the button leads to its awakening instead.
  // That popup has to lie above the weapon's own, or it would be hidden behind it.
  result->OnClick_ReStartBtn();
  ASSERT_TRUE(until([] { return lobby().IsActiveUI("WeaponGradeUpPopup"); }));
  EXPECT_GT(lobby().GetUI("WeaponGradeUpPopup")->GetPanelDepth(),
            lobby().GetUI("WeaponInfoPopup")->GetPanelDepth());
}

TEST_F(Workshop, ThreeOfARecipeCostThreeTimesAsMuch) {
  ASSERT_TRUE(begin());
  ASSERT_TRUE(enter(kApothecaryRoom));
  const int32_t page = account().GetItemIDCount(kDiaryPage);
  // Adds the difference to whatever the account has, so that there are exactly seven pages.
  NetLocalSvr::Instance().AddItem(kDiaryPage, 7 - page);
  place(0).OnClick_ItemChanegeBtn();
  frames(5);
  auto* recipes = shown<UIFacilityItemCombinePopup>("FacilityItemCombinePopup");
  ASSERT_TRUE(recipes);
  EXPECT_EQ(recipes->SeleteID(), 1);
  recipes->OnClick_MaxBtn();
  // Each piece takes 2 pages, so seven are enough for three, and one page is left over.
  EXPECT_EQ(recipes->kItemCombineCountLabel->text(), "3/3");
  const int64_t gold = account().UserData->GetGoods(eGOODSTYPE::GOLD);
  recipes->OnClick_SeleteBtn();
  EXPECT_EQ(account().GetItemIDCount(kDiaryPage), 1);
  // Three pieces at 100 gold each cost 300, taken when the work starts.
  EXPECT_EQ(account().UserData->GetGoods(eGOODSTYPE::GOLD), gold - 300);
  EXPECT_EQ(facility(kApothecaryRoom).OperationCnt, 3);

  const int32_t before = account().GetItemIDCount(kLampOil);
  clock::advance(TimeSpan::fromHours(2));
  frames(60);
  place(0).OnClick_ConfirmBtn();
  // One collection brings all three pieces, since OperationCnt was 3.
  EXPECT_EQ(account().GetItemIDCount(kLampOil), before + 3);
}

TEST_F(Workshop, WhatIsMissingCanBeBought) {
  ASSERT_TRUE(begin());
  ASSERT_TRUE(enter(kApothecaryRoom));
  // One page is too few for a recipe that takes two. The stack must exist for this, as the count
  // is set on it directly.
  account().GetItemData(kDiaryPage)->Count = 1;
  place(0).OnClick_ItemChanegeBtn();
  frames(5);
  auto* recipes = shown<UIFacilityItemCombinePopup>("FacilityItemCombinePopup");
  ASSERT_TRUE(recipes);
  recipes->OnClick_SeleteBtn();
  EXPECT_TRUE(until([] { return lobby().IsActiveUI("ItemBuyMessagePopup"); }));
  // Offering to buy the pages must not start the work or reserve the room.
  EXPECT_TRUE(FacilityJob(account().GetFacilityData(kApothecaryRoom)).IsFree());
  lobby().HideUI("ItemBuyMessagePopup", false);

  // Lowered after the popup opened, so that the recipe on the second tab asks for more than the
  // room's level allows.
  facility(kApothecaryRoom).Level = 1;
  recipes->kMainTab->OnClickTab(1);
  const int32_t better = recipes->SeleteID();
  EXPECT_NE(better, 1) << "it can be looked at";
  recipes->OnClick_SeleteBtn();
  EXPECT_TRUE(FacilityJob(account().GetFacilityData(kApothecaryRoom)).IsFree()) << "but not made yet";
}

}  // namespace
