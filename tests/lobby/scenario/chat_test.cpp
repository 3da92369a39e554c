// Chats, with the game's own content: who speaks on which side, what stays to be read, and each way out.

#include "assets/audio/SoundManager.h"
#include "battle/cutscene/steps.h"
#include "battle/player/Player.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/WorldStage.h"
#include "core/FManager.h"
#include "lobby/scenario/ScenarioMgr.h"
#include "lobby/scenario/UIStoryCommunicationPopup.h"
#include "screens/Director.h"
#include "state/GameInfo.h"
#include "support/whole_program.h"

namespace {

// Plays chats from the first line to the last and checks who is shown, which voices sound, what
// the log holds and that the end is reported once. The lobby tests open a story through
// ScenarioMgr and press the popup's buttons; the stage tests have a chat begin in a fight or in a
// cut scene and check that camera, hero and director get back what they had. Both work on the one
// popup that this function finds, and waits tells when a line is ready for a press.
UIStoryCommunicationPopup& chat() {
  return *FManager::Current()->GetUI<UIStoryCommunicationPopup>("StoryCommunicationPopup");
}

// The first test relies on the order of its lines: an unknown voice, a known speaker, the hero,
// then two at once.
constexpr int32_t kEachCommand = 1950;

class Chats : public WholeProgramTest {
 protected:
  void SetUp() override {
    WholeProgramTest::SetUp();
    ASSERT_TRUE(beginAtHome());
    ASSERT_TRUE(tell());
  }
  // The count goes back to 0 before the story opens, so a test that tells it twice counts the
  // second end from the start.
  static bool tell() {
    ended = 0;
    return ScenarioMgr::Instance()->Open(kEachCommand, Callback<void()>([] { ++ended; }));
  }
  bool waits() {
    return until([] { return chat().kNextBtn->object()->activeSelf(); });
  }
  void press() {  // completes the line, and leads to the next one
    chat().OnClick_NextBtn();
    chat().OnClick_NextBtn();
  }
  static std::string text() { return chat().kMainTalk->kTextLabel->kLabel->text(); }
  static const UIStoryCommunicationTalkFrameUnit& frame(const Ref<UIStoryCommunicationTalkUnit>& side) {
    return *side->kSoloTalk;
  }
  // The line on show isn't counted: 0 at the first line, 1 at the second, 3 at the fourth.
  static int32_t linesBefore() { return chat().kStoryCommunicationLogList->TotalItemCount(); }

  static inline int32_t ended = 0;
};

TEST_F(Chats, ShowWhoSpeaksAndWhatWasSaid) {
  ASSERT_TRUE(waits());
  EXPECT_EQ(chat().kCharRoot->childCount(), 1u) << "somebody listens";
  const auto& others = chat().kMainTalk->kNPCTalk;
  EXPECT_TRUE(frame(others).kVoiceOnlyObj->activeSelf()) << "nobody knows that face";
  // The first press completes the typing, so the text read next is the whole line. The second one,
  // further down, leads on.
  chat().OnClick_NextBtn();
  const std::string line = text();
  EXPECT_FALSE(line.empty());
  EXPECT_EQ(linesBefore(), 0);

  chat().OnClick_NextBtn();
  ASSERT_TRUE(waits());
  EXPECT_TRUE(frame(others).kCharTex->texture());
  EXPECT_FALSE(frame(others).kVoiceOnlyObj->activeSelf());
  EXPECT_TRUE(others->kVoicePlayers[0]->isPlaying());
  EXPECT_EQ(linesBefore(), 1);

  press();
  ASSERT_TRUE(waits());
  EXPECT_TRUE(frame(chat().kMainTalk->kPlayerTalk).object()->active()) << "the hero answers";
  EXPECT_FALSE(frame(others).object()->active());
  EXPECT_FALSE(others->kVoicePlayers[0]->isPlaying());

  press();
  EXPECT_TRUE(others->kMultiTalks[0]->object()->active());
  EXPECT_TRUE(others->kMultiTalks[1]->object()->active());
  EXPECT_TRUE(others->kVoicePlayers[1]->isPlaying()) << "both at once";
  EXPECT_EQ(linesBefore(), 3);
  EXPECT_EQ(ended, 0);
  EXPECT_TRUE(until([] { return ended > 0; })) << "it goes on by itself";
  // Ten frames more would bring a second report of the same end to light.
  frames(10);
  EXPECT_EQ(ended, 1);
  EXPECT_FALSE(chat().object()->activeSelf());
  EXPECT_EQ(chat().kCharRoot->childCount(), 0u);
}

TEST_F(Chats, CanBeSkippedOnceAndToldAgain) {
  ASSERT_TRUE(waits());
  // The source is looked up once and asked again after the end, when its loop has to be silent.
  AudioSource* water = SoundManager::Instance()->GetFxLoopSndSrc("ChatWater");
  ASSERT_TRUE(water && water->isPlaying());
  // Skipping twice and pressing on afterwards must still give one end.
  chat().OnClick_SkipBtn();
  chat().OnClick_SkipBtn();
  press();
  EXPECT_TRUE(until([] { return ended > 0; }));
  frames(10);
  EXPECT_EQ(ended, 1);
  EXPECT_FALSE(water->isPlaying());

  ASSERT_TRUE(tell());
  ASSERT_TRUE(waits());
  // The log starts empty again: nothing of the skipped telling is left in it.
  EXPECT_EQ(linesBefore(), 0);
  chat().OnClickClose();  // the back key
  EXPECT_TRUE(until([] { return ended > 0; }));
}

// --- In a stage

class HeldScene : public Director {
  CLASS(HeldScene, Director)
  int32_t resumed = 0;
  void Play() override {}
  // The count is all this director does. Its other methods are empty, so a resume seen in the test
  // comes from the step.
  void Resume() override { ++resumed; }
  void SetTime(float) override {}
  void ForceQuit(bool) override {}
};
REGISTER_CLASS(HeldScene)

class StageChats : public WholeProgramTest {
 protected:
  void SetUp() override {
    constexpr int32_t kSecondEvening = 2;
    WholeProgramTest::SetUp();
    beginAt("StageAlleys");
    // Set before the first wait, so that the stage comes up with this evening's id.
    account().SelecteStageTableId = kSecondEvening;
    ASSERT_TRUE(until(isFighting));
  }
  static WorldStage& world() { return *dynamic_cast<WorldStage*>(World::Instance()); }
  // Serves twice: to know that the stage is ready, and that a chat has given the fight back, since
  // the world is paused while somebody talks.
  static bool isFighting() {
    const World* world = World::Instance();
    return world && world->Player && !world->IsPause && FManager::Current()->IsActiveUI("GamePlayPanel");
  }
  static bool isTold() { return FManager::Current()->IsActiveUI("StoryCommunicationPopup"); }
  bool skip() {
    chat().OnClick_SkipBtn();
    return until([] { return !isTold(); });
  }
};

TEST_F(StageChats, BringTheHeroForwardAndBack) {
  const InGameCamera& camera = *world().InGameCamera;
  const Player& hero = *world().Player;
  // The chat may change what the camera draws, so the mask is noted now and compared once the chat
  // is over.
  const uint32_t seen = camera.MainCamera->layerMask();
  world().Player->SetInitialPosition({0, 0.1f, -7}, {}, 1);  // where somebody has something to say
  ASSERT_TRUE(until(isTold));
  EXPECT_EQ(camera.Mode, eCameraMode::FOCUS);
  EXPECT_TRUE(hero.LockChangeFace);
  EXPECT_TRUE(world().IsPause);
  EXPECT_FALSE(chat().kHome->active()) << "the stage is there";
  ASSERT_TRUE(skip());
  EXPECT_TRUE(until(isFighting));
  EXPECT_EQ(camera.Mode, eCameraMode::DEFAULT);
  EXPECT_EQ(camera.MainCamera->layerMask(), seen);
  EXPECT_FALSE(hero.LockChangeFace);

  // With the side view set first, the end of a chat has to return to that view and not simply to
  // the default one.
  world().InGameCamera->SetSideMode({7, 2, 0}, {0, 1}, Unit::eAxisType::X, 0.2f);
  world().ShowScenario(1003, {});
  ASSERT_TRUE(skip());
  EXPECT_EQ(camera.Mode, eCameraMode::SIDE) << "as that place is seen";
}

TEST_F(StageChats, LetACutSceneGoOn) {
  auto* scene = create("Scene")->add<HeldScene>();
  SceneObject* place = create("Step", scene->object());
  // Inactive while it is put together, so that the step begins with its fields filled in and not
  // as soon as it is added.
  place->setActive(false);
  auto* step = place->add<ActiveVisualNovel>();
  step->pauseDirector = ActiveVisualNovel::eDirectorPauseType::Pause;
  step->ScenarioGroupID = 1009;
  place->setActive(true);
  ASSERT_TRUE(isTold());
  EXPECT_EQ(scene->resumed, 0);
  ASSERT_TRUE(skip());
  frames(30);
  // Exactly one resume, and none while the chat was open: the director is held for the whole of
  // it.
  EXPECT_EQ(scene->resumed, 1);
}

}  // namespace
