// The pause of a stage, with the program's own content and a game server beside it.

#include "battle/hud/stage_pause.h"

#include "battle/hud/GameUIManager.h"
#include "battle/player/Player.h"
#include "battle/world/World.h"
#include "core/AppMgr.h"
#include "core/FSaveData.h"
#include "engine/store/settings.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/stages/UIStageDetailPopup.h"
#include "rules/tutorial.h"
#include "screens/MessagePopup.h"
#include "screens/UIValue.h"
#include "server/accounts.h"
#include "support/whole_program.h"

namespace {

// Starts a stage from the lobby as a player would, then opens the pause over the fight and presses
// its buttons.
class StagePause : public WholeProgramTest {
 protected:
  static GameUIManager* battle() { return GameUIManager::Instance(); }
  Account& onServer() { return *server.world.accounts.begin()->second; }

  bool startStage() {
    if (!goHome()) return false;
    // The stage number is set before the popup is opened, so that it comes up with that stage.
    UIValue::Instance()->SetValue<EParamType::StageID>(2);
    LobbyUIManager::Instance()->ShowUI("StageDetailPopup");
    frames(30);
    LobbyUIManager::Instance()->GetActiveUI<UIStageDetailPopup>("StageDetailPopup")->OnClick_StartBtn();
    return fights();
  }
  bool fights() {
    // Asks for the world first, since for a while there may be none to ask for a player.
    return until([] { return World::Instance() && World::Instance()->Player; });
  }
  static UIGameStoryPausePopup& pause() {
    // Shows the popup again at each call, so a test that calls this after a change or a restart
    // reads it as newly opened.
    battle()->ShowUI("GameStoryPausePopup", false);
    return *battle()->GetActiveUI<UIGameStoryPausePopup>("GameStoryPausePopup");
  }
  void skip() {
    pause().OnBtnTutorialSkip();
    ASSERT_TRUE(isAsked());
    MessagePopup::GetMessagePopup()->OnClickYes();
    // Gives the request time to reach the server and its answer time to come back.
    frames(60);
  }
  static bool isPaused() { return battle()->IsActiveUI("GameStoryPausePopup") && World::Instance()->IsPause; }
};

TEST_F(StagePause, TellsHowItStands) {
  ASSERT_TRUE(startStage());
  World& world = *World::Instance();
  // Copied before it is changed, so the table keeps its own missions.
  auto stage = *world.StageData;
  stage.Mission_01 = 0;  // there is none of that number
  world.StageData = &stage;
  CharData& hero = *world.Player->charData;
  const auto skillOf = [](int32_t character) {
    return Rows()
        .FindCharacterSkillPassive([=](const auto& row) { return row.CharacterID == character; })
        ->ID;
  };
  // The first skill belongs to another character and the last two places are empty, so only the
  // second place is lit.
  hero.EquipSkill = {skillOf(hero.TableID + 1), skillOf(hero.TableID), 0, 0};
  const auto shown = [](const auto& places) {
    std::string text;
    // One sign per place, so that a failure shows at a glance which one is wrong.
    for (const auto& place : places) text += place->object()->active() ? '*' : '.';
    return text;
  };
  const UIGameStoryPausePopup& popup = pause();
  EXPECT_EQ(shown(popup.kMissions), "*.*");
  EXPECT_EQ(shown(popup.kSkillObjs), ".*..");
  EXPECT_FALSE(popup.AllyInfo->active() || popup.kNoMissions->active());

  world.StageType = eSTAGETYPE::STAGE_TOWER;
  // One hero and two empty places: the first ally entry has to show her and the second nobody.
  account().TowercharList = {hero.CUID, 0, 0};
  account().CardFormationTableData = nullptr;
  pause().Renewal(false);
  EXPECT_TRUE(popup.AllyInfo->active());
  EXPECT_EQ(shown(popup.kMissions), "...");
  EXPECT_EQ(popup.ListAllyCharInfo[0]->CharData(), world.Player->charData);
  EXPECT_FALSE(popup.ListAllyCharInfo[1]->CharData());
  EXPECT_EQ(popup.LbSupporterUnitName->text(), FLocalizeString::Instance()->GetText(1617));
}

TEST_F(StagePause, LeadsOutOfTheLessonsWhenTheServerAgrees) {
  ASSERT_TRUE(startStage());
  // Puts the player in the midst of the lessons, with skipping allowed.
  AppMgr::Instance()->configData->Tutorial = true;
  AppMgr::Instance()->TutorialSkipFlag = true;
  account().UserData->SetTutorial(toNumber(eTutorialState::TUTORIAL_STATE_Stage2Clear), 1);
  EXPECT_TRUE(pause().BtnTutorialSkip->object()->active());
  pause().OnClick_GiveupBtn();
  ASSERT_TRUE(isAsked());
  answer();
  EXPECT_TRUE(isPaused()) << "lessons are seen to their end";

  // The refusal serves for one request: the first skip fails, and the second, with nothing changed
  // in between, goes through.
  server.world.troubles.emplace(GlobalC2S::Common::ReqSetTutorialVal, Trouble::Refuse);
  skip();
  EXPECT_TRUE(GameSupport::IsTutorial());
  // Async() has to be over too, or the refused request would still be pending.
  EXPECT_FALSE(isPaused() || AppMgr::Instance()->Async()) << "the lesson goes on";
  if (isAsked()) answer();  // what the server said
  skip();
  EXPECT_FALSE(GameSupport::IsTutorial());
  EXPECT_TRUE(until(isHome));
}

TEST_F(StagePause, KeepsWhatIsChosenInIt) {
  ASSERT_TRUE(startStage());
  settings::setInt("KeyMappingType", 1);
  // Tries both values, so at least one of them differs from what was set before.
  for (const bool on : {true, false}) {
    // The two numbers run opposite ways: a click with 1 turns it on, and the reopened popup then
    // has kSelect at 0.
    pause().ToggleRunInBackground->OnClickToggle(on ? 1 : 0);
    // Loads the saved data again, which shows that the choice was stored and not just kept in
    // memory.
    FSaveData::Instance()->LoadLocalData();
    EXPECT_EQ(FSaveData::Instance()->RunInBackground, on);
    pause().OnClick_RestartBtn();
    EXPECT_FALSE(World::Instance()->IsPause);
    EXPECT_EQ(pause().ToggleRunInBackground->kSelect, on ? 0 : 1);
  }
  EXPECT_EQ(pause().TabKeyMappingType->kSelectTab, 1);
}

}  // namespace
