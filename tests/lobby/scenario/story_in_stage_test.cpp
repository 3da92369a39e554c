// Stories in a running stage: whoever has one told finds the stage as it was.

#include "assets/audio/SoundManager.h"
#include "battle/cutscene/TimelineDirector.h"
#include "battle/cutscene/steps.h"
#include "battle/hud/GameUIManager.h"
#include "battle/player/Player.h"
#include "battle/world/BattleArea.h"
#include "battle/world/BattleSpawnGroup.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/PortalEntry.h"
#include "battle/world/WorldStage.h"
#include "battle/world/factory.h"
#include "core/util/layers.h"
#include "engine/object/scenes.h"
#include "lobby/scenario/ScenarioMgr.h"
#include "lobby/scenario/StoryPlayer.h"
#include "lobby/scenario/UIStroyPopup.h"
#include "lobby/scenario/story_slots.h"
#include "support/whole_program.h"

namespace {

// Each test begins in StageHarbour, whose opening story is still to come when SetUp returns. Most
// tests therefore call play() first, which closes that story and waits until the fight can go on.
class StoryInStage : public WholeProgramTest {
 protected:
  // The group must hold a choice, because readToTheEnd() skips to the list of answers and picks
  // one.
  static constexpr int32_t kEverything = 1901;

  void SetUp() override {
    WholeProgramTest::SetUp();
    beginAt("StageHarbour");
  }
  // Leaves the story by its exit button, only after the fight's panel has closed behind it, so
  // that isPlaying() can't be true from the time before the story.
  void play() {
    ASSERT_TRUE(until([] { return isOpen("StroyPopup"); })) << "the stage begins with a story";
    EXPECT_TRUE(until([] { return !isOpen("GamePlayPanel"); }));
    screen().OnClick_ExitBtn();
    ASSERT_TRUE(until(isPlaying));
  }
  // For stories shown in a popup other than StroyPopup. The stage must be paused while it is open.
  // isPlaying() doesn't look at this popup, so its closing is waited for separately.
  void hearAndGoOn(const char* name) {
    ASSERT_TRUE(until([name] { return isOpen(name); })) << name;
    EXPECT_TRUE(stage().IsPause);
    GameUIManager::Instance()->GetUI<StoryPlayer>(name)->OnClick_ExitBtn();
    EXPECT_TRUE(until([name] { return isPlaying() && !isOpen(name); })) << name;
  }
  static bool isOpen(const char* name) {
    // The manager is asked for first because this is polled while scenes change, when there may be
    // none.
    return GameUIManager::Instance() && GameUIManager::Instance()->IsActiveUI(name);
  }
  // Dereferences what it finds, so wait for isOpen("StroyPopup") before calling it.
  static UIStroyPopup& screen() { return *GameUIManager::Instance()->GetUI<UIStroyPopup>("StroyPopup"); }
  // The cast is to a reference and throws if the running world isn't a WorldStage.
  static WorldStage& stage() { return dynamic_cast<WorldStage&>(*World::Instance()); }
  static bool isPlaying() {
    return isOpen("GamePlayPanel") && !isOpen("StroyPopup") && !isOpen("GameOffPopup") && !stage().IsPause;
  }
  static bool hasMusic() {
    return SoundManager::Instance()->GetAudioSource(SoundManager::eSoundType::Primary)->isPlaying();
  }
  // Skipping stops at the choice, which has to be answered: the first answer is taken, and then
  // the popup must close by itself. The list exists once its object is active, hence the wait
  // before the slot is read.
  void readToTheEnd() {
    screen().kSkipToggle->OnClickToggle(0);
    ASSERT_TRUE(until([] { return screen().kStorySelectListObj->activeSelf(); }));
    screen()._selListInstance->ListItem()[0].mGameObject->get<UIStorySelectListSlot>()->OnClick_Slot();
    ASSERT_TRUE(until([] { return !isOpen("StroyPopup"); }));
  }
};

TEST_F(StoryInStage, LeavesItAsItWas) {
  play();
  ASSERT_TRUE(until(hasMusic));
  // The camera is held by reference and asked again after the story, while its mode and layers are
  // copied now for comparison.
  const InGameCamera& camera = *stage().InGameCamera;
  const eCameraMode mode = camera.Mode;
  const uint32_t layers = camera.MainCamera->layerMask();
  int32_t ended = 0;
  // The callback only borrows the counter, which lives as long as this test. It has to run exactly
  // once, and already by the time the popup has closed.
  stage().ShowScenario(kEverything, Callback<void()>::unowned([&ended] { ++ended; }));
  EXPECT_TRUE(stage().IsPause);
  EXPECT_TRUE(until([] { return !isOpen("GamePlayPanel"); }));
  EXPECT_TRUE(until([] { return !hasMusic(); }));
  // During the story the camera leaves out the layer of the player; the whole mask has to be back
  // afterwards.
  EXPECT_FALSE(camera.MainCamera->draws(toNumber(eLayer::Player)));
  readToTheEnd();
  EXPECT_EQ(ended, 1);
  EXPECT_TRUE(until(isPlaying));
  EXPECT_TRUE(hasMusic());
  EXPECT_EQ(camera.Mode, mode);
  EXPECT_EQ(camera.MainCamera->layerMask(), layers);
  EXPECT_TRUE(until([&camera] { return camera.MainCamera->enabled(); }));

  // No story has this number, yet the callback must still come, or whoever waits for it would
  // never go on. The counter goes from 1 to 2.
  stage().ShowScenario(77, Callback<void()>::unowned([&ended] { ++ended; }));
  EXPECT_TRUE(until([&ended] { return ended == 2; })) << "a story that isn't there holds nobody";
  EXPECT_TRUE(until(isPlaying));
}

TEST_F(StoryInStage, LeadsHomeFromAWonStage) {
  play();
  // Ending the result opens the closing story. Its exit leads to the lobby and not back into the
  // stage.
  stage().OnEndResult();
  ASSERT_TRUE(until([] { return isOpen("StroyPopup"); }));
  frames(60);
  EXPECT_FALSE(stage().InGameCamera->MainCamera->enabled()) << "the place where they fought is left";
  screen().OnClick_ExitBtn();
  EXPECT_TRUE(until(isHome));
}

TEST_F(StoryInStage, GoesBackToItsCutScene) {
  play();
  Director* scene = GameSupport::CreateDirector("HarbourStart");
  ASSERT_TRUE(scene);
  auto* object = create("Story", scene->object());
  // Inactive before the step is added, so that the step begins only when the test switches the
  // object on, with the scene already under way.
  object->setActive(false);
  auto* step = object->add<ActiveVisualNovel>();
  step->ScenarioGroupID = kEverything;
  // With Pause the director's time has to stand still as long as the story is open; the 60 frames
  // below would otherwise move it on.
  step->pauseDirector = ActiveVisualNovel::eDirectorPauseType::Pause;
  int32_t ended = 0;
  stage().AddDirector("Test", scene);
  ASSERT_TRUE(stage().PlayDirector("Test", Callback<void()>::unowned([&ended] { ++ended; })));
  frames(10);
  object->setActive(true);
  ASSERT_TRUE(until([] { return isOpen("StroyPopup"); }));
  EXPECT_FALSE(isOpen("GameOffPopup")) << "the scene can be seen behind it";
  const double stoodAt = scene->GetTime();
  frames(60);
  EXPECT_EQ(scene->GetTime(), stoodAt);
  readToTheEnd();
  EXPECT_FALSE(isOpen("GameOffPopup"));
  // The scene's own callback comes only at its end, so a count of 1 shows that the director ran on
  // after the pause.
  EXPECT_TRUE(until([&ended] { return ended == 1; })) << "it goes on";
}

TEST_F(StoryInStage, WaitsOnTheWayAndBehindIt) {
  play();
  // The triggers are called by hand with the hero's collider, which spares the walk to them.
  Collider& hero = *stage().Player->object()->getInChildren<Collider>();
  scenes::findAll<BattleAreaScenario>().front()->onTriggerBegin(hero);
  hearAndGoOn("StoryCommunicationPopup");

  BattleArea* area = nullptr;
  for (BattleArea* each : scenes::findAll<BattleArea>())
    if (each->portalEntry && each->portalExit) area = each;
  ASSERT_TRUE(area);
  PortalEntry& way = *area->portalEntry;
  // Type and story are set before Init, and the trigger comes last. The way counts as finished
  // only after the story has been read: the flag is false while the popup is open and becomes true
  // later.
  way.PortalType = PortalEntry::EType::SCENARIO;
  way.ScenarioId = kEverything;
  way.Init(area, area->portalExit);
  way.onTriggerBegin(hero);
  ASSERT_TRUE(until([] { return isOpen("StroyPopup"); }));
  EXPECT_FALSE(way.PortalEntryEnd);
  readToTheEnd();
  EXPECT_TRUE(until([&way] { return way.PortalEntryEnd; }));
}

TEST_F(StoryInStage, ComesBeforeTheBoss) {
  // Set before the test runs a frame. With this stage the fight is reached without a story to
  // close, so play() isn't called.
  account().SelecteStageTableId = 3;
  ASSERT_TRUE(until(isPlaying));
  for (BattleSpawnGroup* wave : scenes::findAll<BattleSpawnGroup>())
    for (const auto& [monster, count] : wave->MonsterInfo())
      if (account().GetMonsterData(monster)->Grade == toNumber(Unit::eGrade::Boss)) wave->SpawnEnemy();
  hearAndGoOn("StoryCommunicationPopup");
}

}  // namespace
