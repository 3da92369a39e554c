// The tour of a new player, with the program's own content and a server that doesn't always want.

#include "lobby/stages/tutorial/UITutorialPopup.h"

#include "core/AppMgr.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/UIMainPanel.h"
#include "lobby/shell/tutorial_steps.h"
#include "lobby/store/presentation/DirectorUIManager.h"
#include "screens/MessagePopup.h"
#include "server/accounts.h"
#include "support/whole_program.h"

namespace {

using enum eTutorialState;

// Plays the tour through its overlay and checks that it survives refused requests, can be skipped,
// and explains a feature once. Each test calls arrive first, which prepares the same player at the
// client and at the server; lead then puts the tour at the start of a state, and goTo and press
// move it on. Where the tour stands is read from the overlay's current row, how far the player has
// come from the account, and what was saved from the server's copy.
class TutorialTour : public WholeProgramTest {
 protected:
  static LobbyUIManager& lobby() { return *LobbyUIManager::Instance(); }
  static UITutorialPopup* overlay() { return lobby().GetActiveUI<UITutorialPopup>("TutorialPopup"); }
  // Gives (-1, -1) without an overlay or a row, so that it can be compared and printed at any
  // time.
  static std::pair<int32_t, int32_t> at() {  // state and step
    const TutorialRow* row = overlay() ? overlay()->TutorialData() : nullptr;
    return row ? std::pair(row->StateID, row->Step) : std::pair(-1, -1);
  }
  // Needs an active overlay. The waiting loops see to that by the order of their conditions, which
  // ask for the overlay or its row first.
  static bool isLit() { return overlay()->kRound->object()->active() || overlay()->kDesc->active(); }
  static int32_t progress() { return account().UserData->GetTutorialState(); }

  // Home after the first fights, without a friend at the hero's side.
  bool arrive() {
    if (!goHome()) return false;
    AppMgr::Instance()->configData->Tutorial = true;
    AppMgr::Instance()->TutorialSkipFlag = true;
    for (const int32_t stage : {1, 2})
      account().StageClearList.emplace_back(std::make_shared<StageClearData>())->TableID = stage;
    // The card's place, the skill points and the cakes are set at the server as well as at the
    // client. If the two differed, requests of the tour could be refused where no refusal was
    // planned.
    Account& atServer = *server.world.accounts.begin()->second;
    atServer.cards_.infos_[0].posKind_ = eContentsPosKind::NONE_;
    atServer.charInfo_[0].passivePT_ = 5;
    constexpr int32_t kCake = 10002;  // for friends
    Gift(server.world, atServer).Add(eREWARDTYPE::ITEM, kCake, 5);
    // The client's entry is filled from the server's newest one, so that both speak of the same
    // cakes.
    account().ItemList.emplace_back(std::make_shared<ItemData>())->SetPktData(atServer.items_.infos_.back());
    account().CardList[0]->InitPos();
    account().GetMainChar()->EquipCard.fill(0);
    account().GetMainChar()->PassviePoint = 5;
    account().GetMainChar()->Level = 2;
    return true;
  }
  void lead(eTutorialState state) {
    account().UserData->SetTutorial(toNumber(state), 1);
    GameSupport::ShowTutorial();
  }
  // Only waits and presses nothing, unlike goTo. The condition is checked once more at the end,
  // since the loop also stops when its 15 seconds are over.
  bool reaches(int32_t state, int32_t step) {
    const double end = time::now() + 15;
    while ((at() != std::pair(state, step) || !isLit()) && time::now() < end) frames(1);
    return at() == std::pair(state, step) && isLit();
  }
  // A step of NextType 1 goes on by a press on its mask, the others by a press on the background.
  // Needs a current row.
  void press() {
    overlay()->TutorialData()->NextType == 1 ? overlay()->OnClickMaskBtn() : overlay()->OnClickBG();
  }
  // Presses whatever is lit until that step is.
  bool goTo(int32_t state, int32_t step) {
    // The limit turns a tour that goes round in circles into a false; the 15 seconds inside are
    // counted anew for each press.
    for (int32_t presses = 0; presses < 20; ++presses) {
      const double end = time::now() + 15;
      while ((!overlay() || !overlay()->TutorialData() || !isLit()) && time::now() < end) frames(1);
      // Checked before the press, so the wanted step is reached but not yet answered.
      if (at() == std::pair(state, step)) return true;
      // Nothing has come up in the whole waiting time, so there is nothing left to press.
      if (!overlay() || !overlay()->TutorialData()) return false;
      press();
      frames(1);
    }
    return false;
  }
};

TEST_F(TutorialTour, OutlastsARefusalInEachState) {
  ASSERT_TRUE(arrive());
  // The step is where the request is sent, again is where the tour stands after a refusal, and
  // next is where it stands after success. A refused wish falls back from step 8 to 7; the others
  // stay where they were.
  const struct {
    eTutorialState state;
    int32_t step;
    RmiId request;
    std::pair<int32_t, int32_t> again, next;  // -1: into a stage
  } cases[] = {{TUTORIAL_STATE_CardEquip, 12, ProductC2S::Common::ReqApplyPosCard, {1, 12}, {2, 1}},
               {TUTORIAL_STATE_CardLevelUp, 6, ProductC2S::Common::ReqLvUpCard, {2, 6}, {2, 8}},
               {TUTORIAL_STATE_Stage2Join, 4, GlobalC2S::Common::ReqStageStart, {3, 4}, {-1, -1}},
               {TUTORIAL_STATE_SkillSpt, 11, GlobalC2S::Common::ReqLvUpSkill, {5, 11}, {6, 1}},
               {TUTORIAL_STATE_SkillEquip, 1, GlobalC2S::Common::ReqApplySkillInChar, {6, 1}, {6, 3}},
               {TUTORIAL_STATE_Stage3Join, 4, GlobalC2S::Common::ReqStageStart, {7, 4}, {-1, -1}},
               {TUTORIAL_STATE_Gacha, 8, LobbyC2S::Common::ReqStorePurchase, {9, 7}, {9, 9}},
               {TUTORIAL_STATE_Mail, 2, LobbyC2S::Common::ReqMailList, {10, 2}, {10, 4}}};
  for (const auto& c : cases) {
    SCOPED_TRACE(enumName(c.state));
    const int32_t state = toNumber(c.state);
    // A granted step may already have led into the next state, and then the tour simply goes on.
    // After a stage that wasn't entered, the next state is started by hand.
    if (progress() != state || !overlay()) lead(c.state);
    ASSERT_TRUE(goTo(state, c.step)) << "at " << at().first << " " << at().second;

    server.world.troubles.emplace(c.request, Trouble::Refuse);
    press();
    ASSERT_TRUE(until(isAsked)) << "the server's reason";
    // Gives an overlay that lights up too early the time to show itself.
    frames(90);
    EXPECT_FALSE(isLit()) << "the reason is read first";
    answer();
    ASSERT_TRUE(reaches(c.again.first, c.again.second)) << "at " << at().first << " " << at().second;
    EXPECT_EQ(progress(), state);

    // Success would leave the lobby for a battle, so these states end with the refusal.
    if (c.next.first < 0) continue;
    // Needed for the wish, which has gone back a step; elsewhere the tour is already there and
    // nothing is pressed.
    ASSERT_TRUE(goTo(state, c.step));
    press();
    if (c.state == TUTORIAL_STATE_Gacha) {
      ASSERT_TRUE(until([] { return lobby().IsActiveUI("GachaConfirmPopup"); }));
      // The presentation of the wish is cut short, so that the result can come up within the wait.
      DirectorUIManager::Instance()->SkipGacha();
      ASSERT_TRUE(until([] { return lobby().IsActiveUI("GachaResultPopup"); }));
      frames(150);
      EXPECT_FALSE(isLit()) << "what came of the wish is looked at first";
      lobby().GetActiveUI<FComponent>("GachaResultPopup")->OnClickClose();
    }
    ASSERT_TRUE(reaches(c.next.first, c.next.second)) << "at " << at().first << " " << at().second;
  }
  // One press is left after the last case, and it ends the whole tour.
  press();
  frames(5);
  EXPECT_FALSE(overlay());
  EXPECT_EQ(progress(), toNumber(TUTORIAL_STATE_EndTutorial));
  // The end must have been saved at the server too, not just shown at the client.
  EXPECT_EQ(server.world.accounts.begin()->second->userInfo_.tutoValue_, 256u + 11);
}

TEST_F(TutorialTour, CanBeSkippedFromAnywhere) {
  ASSERT_TRUE(arrive());
  lead(TUTORIAL_STATE_CardEquip);
  ASSERT_TRUE(goTo(1, 12));
  time::setScale(0.25f);  // as a step may do
  ASSERT_TRUE(lobby().IsActiveUI("CharCardSeletePopup"));
  server.world.troubles.emplace(GlobalC2S::Common::ReqSetTutorialVal, Trouble::Refuse);
  // The first attempt is refused and must leave the overlay in place, so that the second can be
  // made from it; that one succeeds and removes it.
  for (const bool isRefused : {true, false}) {
    overlay()->OnBtnTutorialSkip();
    ASSERT_TRUE(until(isAsked));
    MessagePopup::GetMessagePopup()->OnClickYes();
    frames(60);
    if (isRefused) answer();
    EXPECT_EQ(overlay() != nullptr, isRefused);
  }
  frames(60);
  EXPECT_EQ(progress(), toNumber(TUTORIAL_STATE_EndTutorial));
  EXPECT_TRUE(lobby().IsActiveUI("MainPanel"));
  // Skipping also clears up behind the tour: the popup it had opened is closed, the speed of time
  // is back at 1, and the lobby takes input again.
  EXPECT_FALSE(lobby().IsActiveUI("CharCardSeletePopup"));
  EXPECT_EQ(time::scale(), 1);
  EXPECT_FALSE(lobby().IsBlockingUI());
}

TEST_F(TutorialTour, FeaturesAreExplainedOnce) {
  ASSERT_TRUE(arrive());
  // The tour counts as finished here, so that what follows is about the single features alone.
  account().UserData->SetTutorial(toNumber(TUTORIAL_STATE_EndTutorial), 1);
  ASSERT_TRUE(GameSupport::ShowTutorialFlag(eTutorialFlag::DAILY));
  ASSERT_TRUE(reaches(1000, 1));
  // The pointer is kept, because overlay() may give null after the first tap, while the second has
  // to reach the same popup.
  UITutorialPopup* guide = overlay();
  guide->OnClickBG();
  guide->OnClickBG();  // a hasty second tap
  frames(30);
  EXPECT_FALSE(overlay());
  // Two taps have saved the feature once, in the lowest bit of the server's flags, and this makes
  // the next call return false.
  EXPECT_EQ(server.world.accounts.begin()->second->userInfo_.tutoFlag_, 1u);
  EXPECT_FALSE(GameSupport::ShowTutorialFlag(eTutorialFlag::DAILY));

  // True doesn't promise an overlay: a feature without rows of its own is accepted and shows
  // nothing.
  ASSERT_TRUE(GameSupport::ShowTutorialFlag(eTutorialFlag::WEAPON));
  frames(2);
  EXPECT_FALSE(overlay()) << "there is nothing to tell about it";
}

}  // namespace
