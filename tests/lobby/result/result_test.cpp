// What a stage has brought, as the lobby tells it, and the next run.

#include "assets/config/game_config.h"
#include "lobby/result/UIBattleResultPopup.h"
#include "lobby/result/UIRewardBoxListSlot.h"
#include "requests/IOfflineServer.h"
#include "screens/UIValue.h"
#include "support/lobby_fixture.h"

namespace {

// Answers when the test says so.
struct Answers : IOfflineServer {
  // The latest request's callback is kept here instead of being called, so a test can see that
  // something was asked and choose when and with what result to answer. It stays empty until the
  // first request.
  Done asked;
  Ids skills;
  void Proc_ReqStageStart(int32_t, int64_t, bool, const Done& done) override { asked = done; }
  // Both requests store their callback in the same member, so a later one replaces the earlier.
  // The skill ids tell a skill update from a stage start, which leaves them alone.
  void Proc_CharSkillUpdate(int64_t, const Ids& wanted, const Done& done) override {
    asked = done;
    skills = wanted;
  }
};

// Sets up a finished stage that lifts the player from level 1 to level 3 and opens the result
// popup over it. The tests let time pass or press its buttons, then compare the short text from
// shown() and the rank from toldRank().
class BattleResult : public LobbyTest {
 protected:
  // The cast holds because Use() was handed an Answers just before. The pointer is only borrowed,
  // and TearDown takes the server away again.
  void SetUp() override {
    LobbyTest::SetUp();
    IOfflineServer::Use(std::make_unique<Answers>());
    server = static_cast<Answers*>(&IOfflineServer::Instance());
    account().GameTable = table;
    account().GameConfig = config;
    account().UserData->SetTutorial(11, 1);
    account().UserData->ItemSlotCnt = 10;
    account().UserData->SetGoods(eGOODSTYPE::AP, 10);
    // Short durations let the tests stop in the middle of a step: 0.3 seconds is still within the
    // gauge, 0.05 still within the first reward.
    config->ResultGaugeDuration = 0.5f;
    config->ResultGoodsDuration = config->ResultItemDuration = 0.1f;
    // The ticket costs exactly the 10 AP the player owns, so one point less is enough to refuse a
    // new run.
    table->Stages.fill({{.ID = 1, .StageType = 1, .Ticket = 10}});
    // Experience goes from 50 to 350, past 100 and 300 but not 600. That makes two new ranks, 2
    // and 3, and a gain of 350 - 50 = 300.
    table->LevelUps.fill({{.Group = 1, .Level = 1, .Exp = 100},
                          {.Group = 1, .Level = 2, .Exp = 300},
                          {.Group = 1, .Level = 3, .Exp = 600}});
    GameResultData& result = *account().GameResultData;
    result.StageID = account().StageClearID = 1;
    result.UserBeforeLevel = 1, result.UserBeforeExp = 50;
    result.UserAfterLevel = 3, result.UserAfterExp = 350;
    // Two rewards, which shown() later counts as two open boxes.
    account().RewardList = {std::make_shared<RewardData>(toNumber(eREWARDTYPE::GOODS), 0, 5),
                            std::make_shared<RewardData>(toNumber(eREWARDTYPE::GOODS), 0, 7)};
  }
  void TearDown() override {
    IOfflineServer::Use(nullptr);
    LobbyTest::TearDown();
  }

  // Builds a lobby with just the parts the popup is wired to; a path such as "Level/Text" names a
  // child of a child. Without the rank popup in the scene, GetUI finds none and the result has to
  // get along without it.
  UIBattleResultPopup& open(bool hasRankPopup = true) {
    lobby = start(AppMgr::eSceneType::Lobby, "LobbyUIManager",
                  (hasRankPopup ? screen("UserRankUpPopup", "Popup") + ", " : "") +
                      R"({"name": "BattleResultPopup", "active": false, "components": [{"class": "Panel"},
        {"class": "ClipPlayer", "clips": ["ui:In", "ui:Out"]},
        {"class": "UIBattleResultPopup", "Type": "Popup", "kUserLevelLabel": "Level/Text",
         "kUserAddExpLabel": "Gained", "kConfirmBtn": "Ok", "kRetryBtn": "Retry", "_ItemListInstance": "List"}],
        "children": [{"name": "Level", "children": [{"name": "Text", "components": [{"class": "Label"}]}]},
          {"name": "Gained", "components": [{"class": "Label"}]},
          {"name": "Ok", "components": [{"class": "Button"}]}, {"name": "Retry", "components": [{"class": "Button"}]},
          {"name": "List", "components": [{"class": "FList", "mPanel": "View", "mScrollView": "View",
            "mTargetItem": "View/Row"}], "children": [{"name": "View", "components": [
              {"class": "Panel", "clips": true, "baseClip": {"width": 300, "height": 100}}, {"class": "ScrollView"}],
              "children": [{"name": "Row", "components": [{"class": "Widget"}, {"class": "UIRewardBoxListSlot"}]}]}]}]})");
    // Put away first, since toldRank() takes an active rank popup for a rank being told.
    if (FComponent* ranks = lobby->GetUI("UserRankUpPopup")) ranks->SetUIActive(false, false);
    lobby->ShowUI("BattleResultPopup");
    return *lobby->GetUI<UIBattleResultPopup>("BattleResultPopup");
  }
  // The new rank that its popup tells; 0 when none is open.
  int32_t toldRank() {
    // An open popup without a level gives -1, so it can't be mistaken for a closed one, which
    // gives 0.
    return lobby->IsActiveUI("UserRankUpPopup")
               ? UIValue::Instance()->GetValue<EParamType::UserLevel>().value_or(-1)
               : 0;
  }
  // Hiding the popup and setting bContinue belong together here: the first ends toldRank(), the
  // second lets the result go on.
  void closeRank(UIBattleResultPopup& result) {
    lobby->HideUI("UserRankUpPopup", false);
    result.bContinue = true;
  }
  // Puts the state into one line: "3 +300 2 end" means level 3, 300 gained, two boxes open and the
  // confirm button visible. Rows that are inactive or still closed add nothing.
  static std::string shown(const UIBattleResultPopup& result) {
    int32_t boxes = 0;
    for (const CListViewItem& row : result.ItemListInstance->ListItem())
      boxes += row.mGameObject->activeSelf() && row.mGameObject->get<UIRewardBoxListSlot>()->IsOpen();
    return fillIn("{0} {1} {2}{3}", result.kUserLevelLabel->text(), result.kUserAddExpLabel->text(), boxes,
                  result.kConfirmBtn->object()->activeSelf() ? " end" : "");
  }

  Answers* server = nullptr;
  FManager* lobby = nullptr;
  std::shared_ptr<::GameTable> table = std::make_shared<::GameTable>();
  std::shared_ptr<::GameConfig> config = std::make_shared<::GameConfig>();
};

TEST_F(BattleResult, TellsOneNewRankAfterTheOther) {
  UIBattleResultPopup& result = open();
  wait(1);
  EXPECT_EQ(toldRank(), 2);
  // The text halfway through is remembered, as the bar must stand still for as long as rank 2 is
  // being told.
  const std::string waiting = shown(result);
  wait(2);
  EXPECT_EQ(shown(result), waiting) << "the bar goes on below the popup";
  closeRank(result);
  wait(0.5f);
  EXPECT_EQ(toldRank(), 3);
  closeRank(result);
  wait(2);
  EXPECT_EQ(toldRank(), 0);
  EXPECT_EQ(shown(result), "3 +300 2 end");
  result.OnClick_Confirm();
  // The popup doesn't vanish at once, so the check waits a moment before it expects the object to
  // be inactive.
  wait(0.3f);
  EXPECT_FALSE(result.object()->activeSelf());
  EXPECT_EQ(account().StageClearID, -1);
}

TEST_F(BattleResult, IsSkippedInTwoSteps) {
  UIBattleResultPopup& result = open();
  // Still inside the half second of the gauge, so the first press skips the bar and the second
  // one, below, the rewards.
  wait(0.3f);
  result.OnClick_Confirm();
  EXPECT_EQ(toldRank(), 3) << "one popup for all ranks";
  EXPECT_EQ(shown(result), "3 +300 0");
  closeRank(result);
  wait(0.05f);
  result.OnClick_Confirm();
  EXPECT_EQ(shown(result), "3 +300 2 end");
  // Time that passes after skipping must not bring up the ranks that were passed over.
  wait(1);
  EXPECT_EQ(toldRank(), 0);
}

TEST_F(BattleResult, EndsWithoutThePopupOfRanksAndWithoutAStage) {
  EXPECT_FALSE(open(false).IsBackButton());
  wait(3);
  UIBattleResultPopup& result = *lobby->GetUI<UIBattleResultPopup>("BattleResultPopup");
  EXPECT_EQ(shown(result), "3 +300 2 end");
  lobby->HideUI("BattleResultPopup", false);
  // The table has only stage 1, so the popup is shown again for a stage without a row.
  account().GameResultData->StageID = 99;
  lobby->ShowUI("BattleResultPopup");
  EXPECT_TRUE(result.kConfirmBtn->object()->activeSelf()) << "there must be a way out";
}

TEST_F(BattleResult, ARefusedRunChangesNothing) {
  auto& hero = account().CharList.emplace_back(std::make_shared<CharData>());
  // The hero and the selection share the id 7, so the retry works with this hero's skills.
  hero->CUID = account().SeleteCharUID = 7;
  hero->EquipSkill = {1, 2, 3, 4};
  UIBattleResultPopup& result = open(false);
  wait(3);
  account().UserData->SetGoods(eGOODSTYPE::AP, 9);
  result.OnClick_Retry();
  EXPECT_FALSE(server->asked) << "too few tickets";
  account().UserData->SetGoods(eGOODSTYPE::AP, 10);
  result.OnClick_Retry();  // the fourth skill has to go first
  EXPECT_EQ(server->skills, (std::vector<int32_t>{1, 2, 3, 0}));
  ASSERT_TRUE(server->asked);
  // The callback is taken out before it is called, so a request made in answer to it would show up
  // in the empty member. The check below finds none: after the refusal no stage start follows, and
  // the hero keeps the fourth skill.
  std::exchange(server->asked, nullptr)(1, nullptr);
  wait(0.1f);
  EXPECT_EQ(hero->EquipSkill[3], 4);
  EXPECT_FALSE(server->asked);
  EXPECT_TRUE(result.object()->activeSelf());
}

}  // namespace
