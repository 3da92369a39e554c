// The rooms that heroes learn in, with the program's own content: without a server, and with one beside it.

#include "engine/time/clock.h"
#include "lobby/LobbyView.h"
#include "lobby/facility/UIFacilityPanel.h"
#include "lobby/facility/UIFacilityResultPopup.h"
#include "lobby/facility/UIFacilityUpGradePopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/stages/tutorial/UITutorialPopup.h"
#include "screens/MessagePopup.h"
#include "support/texts.h"
#include "support/whole_program.h"

namespace {

// Follows one room from locked to built, through a hero's training, and on to stopping, hurrying
// and refused requests. The helpers are steps in a fixed order: enter() opens the panel, build()
// raises the yard to level 1, send() puts the main hero to work and agree() says yes to a question
// that ends the work. Each waits for its result and returns false if it doesn't come, so tests
// wrap them in ASSERT_TRUE. Two tests start with beginAtHome() and have no server; the last uses
// goHome() and makes the server refuse.
constexpr int32_t kYard = 1, kSand = 10031, kPlanks = 10032;

class Facilities : public WholeProgramTest {
 protected:
  static LobbyUIManager& lobby() { return *LobbyUIManager::Instance(); }
  template <class Screen = FComponent>
  static Screen* screen(std::string_view name) {
    // Gives null when the screen isn't active, which lets the same call serve as a test for being
    // open and as a way to reach it.
    return lobby().GetActiveUI<Screen>(name);
  }
  static UIFacilityPanel* panel() { return screen<UIFacilityPanel>("FacilityPanel"); }
  static FacilityData& yard() { return *account().GetFacilityData(kYard); }
  static bool isWorking() { return yard().Stats == toNumber(eFACILITYSTATS::USE); }
  // A letter for each button of the job that can be pressed.
  static std::string buttons() {
    std::string all;
    // The order of this list is the order of the letters, so speed and stop together always read
    // "sx" and never "xs".
    for (const auto& [button, letter] : {std::pair(panel()->kCommonBtn.get(), 'c'),
                                         {panel()->kSpeedBtn.get(), 's'},
                                         {panel()->kStopBtn.get(), 'x'}})
      if (button->object()->active()) all += letter;
    return all;
  }

  void give(uint32_t item, uint32_t count) {  // the server knows of it, too
    PktInfoItem::Piece stack;
    // The uid is 7000 + item, so a second call for the same item would make two stacks with one
    // id.
    stack.itemUID_ = 7000 + item;
    stack.tableID_ = item;
    stack.cnt_ = count;
    server.world.accounts.begin()->second->items_.infos_.push_back(stack);
    account().ItemList.emplace_back(std::make_shared<ItemData>())->SetPktData(stack);
  }

  bool enter() {
    lobby().ChangeFacility("FAC_CHAR_EXP");
    return until([] { return panel() && panel()->isOpen(); });
  }
  bool build() {
    panel()->OnClick_Active();
    if (!until([] { return screen("FacilityUpGradePopup"); })) return false;
    screen<UIFacilityUpGradePopup>("FacilityUpGradePopup")->OnClick_SeleteBtn();
    // The new level alone isn't enough: the flag must be set and the panel back on screen before
    // the next press.
    return until([] { return yard().Level == 1 && LobbyView::Instance().FacilityUpgreadFlag() && panel(); });
  }
  bool send() {
    panel()->OnClick_Confirm();
    if (!until([] { return screen("CharSeletePopup"); })) return false;
    // Names the main hero directly instead of tapping a slot in the list. The list has to be open
    // already, and it must be gone again before the work counts as begun.
    panel()->SendFacilityUse(account().GetMainCharUID());
    return until([] { return isWorking() && !screen("CharSeletePopup"); });
  }
  bool agree() {
    if (!until([] { return screen("MessagePopup"); })) return false;
    MessagePopup::GetMessagePopup()->OnClickYes();
    // Waits for the end of the work, so this helper fits questions about stopping or hurrying but
    // not other messages.
    return until([] { return !isWorking(); });
  }
};

TEST_F(Facilities, TrainAHeroAgainAndAgain) {
  ASSERT_TRUE(beginAtHome());
  ASSERT_TRUE(enter());
  EXPECT_TRUE(panel()->kLock->active());
  // Guides are switched on and the first tutorial marked as ended, so that building the room
  // brings up its own guide.
  AppMgr::Instance()->configData->Tutorial = true;
  account().UserData->SetTutorial(toNumber(eTutorialState::TUTORIAL_STATE_EndTutorial), 1);
  ASSERT_TRUE(build());
  const auto* guide = screen<UITutorialPopup>("TutorialPopup");
  ASSERT_TRUE(guide && until([&] { return guide->TutorialData(); })) << "new rooms are explained";
  screen("TutorialPopup")->SetUIActive(false, false);
  EXPECT_TRUE(screen("TopPanel")) << "the presentation brings all screens back";
  EXPECT_EQ(buttons(), "c");

  ASSERT_TRUE(send());
  frames(2);
  EXPECT_EQ(buttons(), "sx");
  panel()->OnClick_Upgrade();
  EXPECT_FALSE(screen("FacilityUpGradePopup")) << "somebody is at work";
  const int32_t before = account().GetMainChar()->Exp;
  // The table gives the time in minutes. Moving the clock by just that much finishes the work, and
  // two frames let the buttons follow.
  clock::advance(TimeSpan::fromMinutes(yard().TableData->Time));
  frames(2);
  EXPECT_EQ(buttons(), "c");
  panel()->OnClick_Confirm();
  ASSERT_TRUE(until([] { return screen("FacilityResultPopup"); }));
  EXPECT_EQ(account().GetMainChar()->Exp, before + yard().TableData->EffectValue);
  auto& result = *screen<UIFacilityResultPopup>("FacilityResultPopup");
  // The close button appears after a while, so the test waits for it before it starts the next
  // round.
  EXPECT_FALSE(result.kCloseBtn->object()->active());
  ASSERT_TRUE(until([&] { return result.kCloseBtn->object()->active(); }));
  result.OnClick_ReStartBtn();
  ASSERT_TRUE(until([] { return isWorking() && !screen("FacilityResultPopup"); }));

  // Whoever stops has learned nothing.
  const int32_t learned = account().GetMainChar()->Exp;
  // The same button has another meaning while the hero works: it asks whether to stop, and agree()
  // answers.
  panel()->OnClick_Confirm();
  ASSERT_TRUE(agree());
  EXPECT_EQ(account().GetMainChar()->Exp, learned);
  EXPECT_FALSE(screen("FacilityResultPopup"));
}

TEST_F(Facilities, HurryForSandOrForItsPrice) {
  ASSERT_TRUE(beginAtHome());
  ASSERT_TRUE(enter());
  ASSERT_TRUE(build());
  const auto sand = [] { return account().GetItemIDCount(kSand); };
  const auto crystals = [] { return account().UserData->GetGoods(eGOODSTYPE::CASH); };

  ASSERT_TRUE(send());
  const int32_t before = sand();
  panel()->OnClick_SpeedUpBtn();
  ASSERT_TRUE(agree());
  // One grain of sand pays for the hurry, and crystals are left alone as long as there is sand.
  EXPECT_EQ(sand(), before - 1);
  screen("FacilityResultPopup")->SetUIActive(false, false);

  // With no sand left the same button takes crystals. One grain is missing, half a crystal rounds
  // up to 1, and so had - 1 remains.
  account().GetItemData(kSand)->Count = 0;
  ASSERT_TRUE(send());
  const int64_t had = crystals();
  panel()->OnClick_SpeedUpBtn();
  ASSERT_TRUE(agree());
  EXPECT_EQ(crystals(), had - 1) << "half a crystal for each grain, rounded up";
}

TEST_F(Facilities, StandAsBeforeWhenTheServerRefuses) {
  ASSERT_TRUE(goHome());
  give(kPlanks, 10);
  ASSERT_TRUE(enter());
  panel()->OnClick_Active();
  ASSERT_TRUE(until([] { return screen("FacilityUpGradePopup"); }));
  // The trouble is used up by one request, which is why the second press below succeeds without
  // anything being reset.
  server.world.troubles.emplace(LobbyC2S::Common::ReqFacilityUpgrade, Trouble::Refuse);
  screen<UIFacilityUpGradePopup>("FacilityUpGradePopup")->OnClick_SeleteBtn();
  ASSERT_TRUE(until([] { return screen("MessagePopup"); }));
  EXPECT_EQ(yard().Level, 0);
  EXPECT_TRUE(panel() && screen("TopPanel") && screen("FacilityUpGradePopup"));
  MessagePopup::GetMessagePopup()->OnClickOK();

  // It is built after all. Then the end of the work is refused, and the hero stays there.
  screen<UIFacilityUpGradePopup>("FacilityUpGradePopup")->OnClick_SeleteBtn();
  ASSERT_TRUE(
      until([] { return yard().Level == 1 && LobbyView::Instance().FacilityUpgreadFlag() && panel(); }));
  ASSERT_TRUE(send());
  clock::advance(TimeSpan::fromMinutes(yard().TableData->Time));
  server.world.troubles.emplace(LobbyC2S::Common::ReqFacilityOperationConfirm, Trouble::Refuse);
  panel()->OnClick_Confirm();
  ASSERT_TRUE(until([] { return screen("MessagePopup"); }));
  // The refused request must leave the hero at work, or the second try would have nothing to
  // collect.
  EXPECT_TRUE(isWorking());
  MessagePopup::GetMessagePopup()->OnClickOK();
  const int32_t before = account().GetMainChar()->Exp;
  panel()->OnClick_Confirm();
  ASSERT_TRUE(until([] { return screen("FacilityResultPopup"); }));
  EXPECT_EQ(account().GetMainChar()->Exp, before + yard().TableData->EffectValue);
}

}  // namespace
