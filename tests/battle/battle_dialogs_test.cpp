/*
 * Checks how the dialogs of a battle open and close and how the result panel hands out its stars.
 * The first group hangs its screens under one root for GameUIManager to find, sends it back keys
 * and changes of focus, and watches what is shown and whether the game is paused. The second gives
 * a stage three missions and compares, at chosen moments, a short picture of rows, stars and
 * confirm button.
 */
#include "battle/hud/GameUIManager.h"
#include "battle/hud/UIGamePlayPanel.h"
#include "battle/hud/result_panel.h"
#include "battle/hud/stage_pause.h"
#include "core/AppMgr.h"
#include "core/input/BaseCustomInput.h"
#include "engine/input/input.h"
#include "screens/UICinematicPopup.h"
#include "state/GameInfo.h"
#include "support/fight_fixture.h"
#include "support/frames.h"

namespace {

// A cut-scene that can be paused.
class PausedScene : public TestCutScene {
  CLASS(PausedScene, TestCutScene)
  int32_t pauses = 0;
  // Counts even a pause of what is already paused, so a needless second call shows up.
  void Pause() override { isPause = true, ++pauses; }
  void Resume() override { isPause = false; }
};
REGISTER_CLASS(PausedScene)

class BattleDialogs : public FightTest {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    AppMgr::Instance()->SceneType = AppMgr::eSceneType::Stage;
    SceneObject* root = create("UI");
    // The root sleeps until its screens are in place, because the manager has to find them when it
    // wakes; the 0.1 seconds further down let it do so.
    root->setActive(false);
    steam = screen<UIGamePlayPanel>(root, "GamePlayPanel_Steam", FComponent::TYPE::Fixed);
    phone = screen<UIGamePlayPanel>(root, "GamePlayPanel", FComponent::TYPE::Fixed);
    pause = screen<UIGameStoryPausePopup>(root, "GameStoryPausePopup", FComponent::TYPE::Popup);
    help = screen<UIGamePlayHelpPopup>(root, "GamePlayHelpPopup", FComponent::TYPE::Popup);
    // Raised above the pause, which it covers, so that the back key meets it first.
    help->object()->get<Panel>()->setDepth(9);
    wait = screen<FComponent>(root, "WaitPopup", FComponent::TYPE::Loading);
    overlay = screen<UICinematicPopup>(root, "CinematicPopup", FComponent::TYPE::Fixed);
    overlay->PauseObj = create("Pause");
    screens = root->add<GameUIManager>();
    root->setActive(true);
    play(0.1f);
    world->UIPlay = screens->FManager::GetUI<UIGamePlayPanel>("GamePlayPanel");
  }
  template <class T>
  static T* screen(SceneObject* root, const char* name, FComponent::TYPE type) {
    SceneObject* object = create(name, root);
    object->setActive(false);
    object->add<Panel>();
    auto* made = object->add<T>();
    made->Type = type;
    return made;
  }
  static bool isShown(const FComponent* one) { return one->object()->active(); }

  GameUIManager* screens = nullptr;
  // Held as Ref because the manager removes one of the two: such a pointer then tests false, while
  // a bare one would dangle.
  Ref<UIGamePlayPanel> steam, phone;
  UIGameStoryPausePopup* pause = nullptr;
  UIGamePlayHelpPopup* help = nullptr;
  FComponent* wait = nullptr;
  UICinematicPopup* overlay = nullptr;
};

TEST_F(BattleDialogs, BackKeyClosesOneAfterTheOther) {
  EXPECT_TRUE(phone && !steam) << "the screen of this service stays";
  screens->OnEscape();
  EXPECT_TRUE(isShown(pause));
  EXPECT_TRUE(world->IsPause);
  pause->OnClick_HelpBtn();
  EXPECT_TRUE(isShown(help));
  wait->SetUIActive(true, false);
  screens->OnEscape();
  EXPECT_TRUE(isShown(help)) << "the game waits for an answer";
  wait->SetUIActive(false, false);
  screens->OnEscape();
  EXPECT_FALSE(isShown(help));
  EXPECT_TRUE(isShown(pause) && world->IsPause) << "the pause goes on below it";
  screens->OnEscape();
  EXPECT_FALSE(isShown(pause) || world->IsPause);
}

TEST_F(BattleDialogs, WaitForAPlayerWhoIsCalledAway) {
  auto* scene = create("Scene")->add<PausedScene>();
  scene->Play();
  // Losing focus pauses the scene, regaining it doesn't resume, and losing it again doesn't pause
  // twice. The player goes on through the overlay's button.
  for (const bool focused : {false, true, false}) screens->onFocus(focused);
  EXPECT_EQ(scene->pauses, 1);
  EXPECT_TRUE(overlay->PauseObj->activeSelf());
  overlay->OnBtnResume();
  EXPECT_FALSE(scene->isPause || overlay->PauseObj->activeSelf());
  scene->ForceQuit(false);

  world->StageType = eSTAGETYPE::STAGE_PVP;
  screens->onFocus(false);
  EXPECT_FALSE(isShown(pause)) << "the arena goes on";
  world->StageType = eSTAGETYPE::STAGE_MAIN_STORY;
  screens->onFocus(false);
  EXPECT_TRUE(isShown(pause));
}

// --- The result

class ResultsHand : public BaseCustomInput {
  CLASS(ResultsHand, BaseCustomInput)
  Vec3 GetTouchPos() override { return {}; }
  bool IsOverUI() override { return false; }
  void OnStart() override {}
  void ShowCursor(bool) override {}
};
REGISTER_CLASS(ResultsHand)

class StageResults : public FightTest {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    client->StageMissions.fill({{.ID = 1}, {.ID = 2}, {.ID = 3}});
    row(table->Stages, 5) = {.ID = 5, .Mission_00 = 1, .Mission_01 = 2, .Mission_02 = 3};
    world->StageData = store().GetStageData(5);
    world->StageType = eSTAGETYPE::STAGE_MAIN_STORY;
    using enum World::EMissionClearStatus;
    // CLEAR and CLEARED both earn a star but not alike: the star of the second mission comes
    // together with its row, those of the first and third half a second after theirs.
    world->Mission01 = CLEAR;
    world->Mission02 = CLEARED;
    world->Mission03 = CLEAR;
    SceneObject* object = create("GameResultPanel");
    object->setActive(false);
    panel = object->add<UIGameResultPanel>();
    panel->kConfirm = create("Confirm", object);
    panel->kMissionInfo = create("Missions", object);
    for (int32_t i = 0; i < 3; ++i) {
      panel->kMissionInfoList.push_back(create("Row", panel->kMissionInfo)->add<UIResultSlot>());
      panel->kMissionStarList.push_back(create("Star", object));
    }
  }
  // Rows and their stars, and whether one can go on.
  std::string shown() const {
    std::string text;
    // A row that isn't shown hides the state of its star, so '.' wins over '*'.
    for (size_t i = 0; i < 3; ++i)
      text += !panel->kMissionInfoList[i]->object()->active() ? '.'
              : panel->kMissionStarList[i]->activeSelf()      ? '*'
                                                              : '-';
    return text + (panel->kConfirm->activeSelf() ? " OK" : "");
  }
  UIGameResultPanel* panel = nullptr;
};

TEST_F(StageResults, StarsComeOneAfterTheOther) {
  panel->object()->setActive(true);
  // The waits add up to 0.1, 0.4, 0.9, 1.4 and so on, so that a look falls between two changes and
  // not upon one. The button comes last and is there at 2.9 seconds.
  const std::pair<float, const char*> course[] = {{0.1f, "..."},   {0.3f, "-.."}, {0.5f, "*.."},
                                                  {0.5f, "**."},   {0.5f, "**-"}, {0.5f, "***"},
                                                  {0.5f, "*** OK"}};
  for (const auto& [later, picture] : course) {
    play(later);
    EXPECT_EQ(shown(), picture);
  }
}

TEST_F(StageResults, ATapBringsAllOfThemAtOnceAndThenNothing) {
  auto* hand = create("ResultsHand")->add<ResultsHand>();
  hand->Init(false);
  AppMgr::Instance()->CustomInput = hand;
  const auto tap = [] {
    for (const bool down : {true, false}) {
      // Press and release each get a frame of their own, so that the panel can see the key go
      // down.
      inputSource::key(key::kMouse0, down);
      playFrame(time::kPhysicsStep, inputSource::beginFrame);
    }
  };
  // After 0.5 seconds a tap has to cut the course short; after 5 it has run out by itself.
  // Switching the panel off and on starts it over.
  for (const float patience : {0.5f, 5.0f}) {
    panel->object()->setActive(false);
    panel->object()->setActive(true);
    play(patience);
    if (patience < 1) tap();
    EXPECT_EQ(shown(), "*** OK");
    // A star put out by hand shows whether a further tap draws anything: it must stay dark.
    panel->kMissionStarList[0]->setActive(false);
    tap();
    EXPECT_EQ(shown(), "-** OK") << "it was all there";
  }
}

TEST_F(StageResults, RowsWithoutAMissionAreLeftOut) {
  row(table->Stages, 5).Mission_01 = row(table->Stages, 5).Mission_02 = -1;
  panel->object()->setActive(true);
  // Rows that are left out take no time either: the button is there at 1.5 seconds, when three
  // rows would still be coming in.
  play(1.5f);
  EXPECT_EQ(shown(), "*.. OK");
}

}  // namespace
