/*
 * Checks a cut-scene from its start to its end: the actors go to their marks, the battle pauses,
 * the callbacks are called and things are put back. SetUp builds a hero, a boss and a timeline of
 * 4 seconds whose tracks name objects of the scene. A test calls begin(), which runs Init and then
 * Play on the director, and moves time on with play(), playUntil() or tap(). The callbacks add
 * words to one string, which shows their order as well as their number. Later tests put components
 * on the step object, which act while its track shows it.
 */
#include "battle/cutscene/PlayOr.h"
#include "battle/cutscene/steps.h"
#include "battle/player/Player.h"
#include "battle/unit/AniEvent.h"
#include "battle/world/factory.h"
#include "core/FManager.h"
#include "core/input/CustomPCInput.h"
#include "engine/asset/bundle.h"
#include "engine/render/camera.h"
#include "support/fight_fixture.h"
#include "support/frames.h"

namespace {

// CreatePlayer finds this for the model Test/Hero of row 7. Animator and AniEvent sit on the
// child, so that child is what the animation track is bound to.
constexpr const char* kHeroTemplate = R"({"name": "Hero_G", "layer": 8, "components": [{"class": "Player"},
  {"class": "CapsuleCollider", "radius": 0.4, "height": 1.8, "center": [0, 0.9, 0]}, {"class": "RigidBody"},
  {"class": "CmptMovement"}, {"class": "CmptRotateByDirection"}, {"class": "CmptJump"}, {"class": "ActionIdle"}],
  "children": [{"name": "Model", "components": [{"class": "Animator"}, {"class": "AniEvent"}],
                "children": [{"name": "root"}]}]})";

// A cut-scene of 4 seconds with the hero on a mark, one camera, and a step that is shown from 2 to 3.
class CutScenes : public FightTest {
 protected:
  void SetUp() override {
    FightTest::SetUp();
    boss = fighter(eLayer::Enemy, {0, 0, 5});
    // The actor list says Boss, without the suffix, and the director has to find this unit by it.
    boss->object()->name = "Boss(Clone)";
    BundleWriter writer;
    writer.add("template", "Hero_G", kHeroTemplate, false);
    assets::open("update", Bundle::openBytes(writer.bytes()));
    store().UserData->SetTutorial(11, 1);
    config->CharGradeStatRate = {1, 1};
    battle->HPRateMag = battle->ATKRateMag = battle->DEFRateMag = battle->CRIRateMag = 1;
    row(table->Characters, 7) = {.ID = 7, .Model = "Test/Hero", .MoveSpeed = 4, .HP = 1000, .ATK = 100};
    hero = GameSupport::CreatePlayer(addChar(1, 7), false, false);
    ASSERT_TRUE(hero);
    world->Player = hero;
    hero->OnGameStart();

    AppMgr::Instance()->SceneType = AppMgr::eSceneType::Stage;
    inputSource::reset();
    auto* keys = create("Input")->add<CustomPCInput>();
    keys->Init(false);
    AppMgr::Instance()->CustomInput = keys;
    Camera::main()->object()->add<ShotTaker>();
    play(0.1f);

    scene = create("Scene");
    scene->setActive(false);
    mark = create("Mark", scene);
    mark->setPosition({3, 0, 0});
    shot = create("Shot", scene)->add<VirtualCamera>();
    shot->object()->setPosition({0, 1, -4});
    shot->fieldOfView = 30;
    step = create("Step", scene);
    step->setActive(false);
    timeline.length = 4;
    // An actor is matched by the end of the track's name: the boss, with trackNumber " (1)", gets
    // the second track, and the hero, with none set, the first.
    timeline.tracks = {{TrackKind::Animation, "Animation Track", "", {}},
                       {TrackKind::Animation, "Animation Track (1)", "", {}},
                       {TrackKind::Activation, "Step", "Step", {{.start = 2, .length = 1}}},
                       {TrackKind::Camera, "Shots", "", {{.start = 0, .length = 4, .object = "Shot"}}}};
    // The player keeps a pointer to the fixture's timeline, so a test can change wrap or length
    // between plays.
    scene->add<TimelinePlayer>()->timeline = &timeline;
    director = scene->add<TimelineDirector>();
    director->listAnimationActorInfo = {{.prefabName = "player", .parent = mark},
                                        {.trackNumber = " (1)", .prefabName = "Boss"}};
    director->showUIAfterEnd = false;
    director->SetCallbackOnEnd2(Callback<void()>::unowned([this] { told += "end "; }));
    director->SetCallbackOnEnd3(Callback<void()>::unowned([this] { told += "then "; }));
    director->SetSkipBtnCallback(Callback<void()>::unowned([this] { told += "skipped "; }));
  }
  void TearDown() override {
    inputSource::reset();
    FightTest::TearDown();
  }

  // With an owner the scene is laid where that unit stands, unless startPos says otherwise: for
  // the boss the mark at 3, 0, 0 comes to 3, 0, 5.
  void begin(Unit* owner = nullptr) {
    director->Init(owner);
    director->Play();
  }
  static void tap() {
    const int32_t key =
        AppMgr::Instance()->CustomInput->GetKeyMapping(BaseCustomInput::eKeyKind::Select)->GetPCKey();
    // The press and the release each need a frame of their own to be seen; one more frame follows
    // them.
    for (const bool down : {true, false}) {
      inputSource::key(key, down);
      playFrame(time::kPhysicsStep, [] { inputSource::beginFrame(); });
    }
    playFrame(time::kPhysicsStep, [] { inputSource::beginFrame(); });
  }
  static Vec3 where(const Component* who) { return who->object()->worldPosition(); }

  Fighter* boss = nullptr;
  Player* hero = nullptr;
  SceneObject *scene = nullptr, *mark = nullptr, *step = nullptr;
  VirtualCamera* shot = nullptr;
  TimelineDirector* director = nullptr;
  Timeline timeline;
  std::string told;
};

TEST_F(CutScenes, TheCastComesAndGoesBack) {
  const Vec3 heroWas = where(hero), bossWas = where(boss);
  const Camera& camera = *Camera::main();
  const Vec3 cameraWas = where(&camera);
  // The scale must not stretch the scene: the mark lies 3 from the boss, not 6.
  boss->object()->setScale({2, 2, 2});
  begin(boss);
  play(1);
  EXPECT_TRUE(Director::IsPlaying() && world->IsPause);
  EXPECT_LT(length(where(hero) - (bossWas + Vec3{3, 0, 0})), 0.01f)
      << "on its mark, which lies where the boss stands";
  EXPECT_LT(length(where(&camera) - (bossWas + Vec3{0, 1, -4})), 0.01f);
  EXPECT_TRUE(hero->rigidBody->isKinematic && boss->rigidBody->isKinematic);
  EXPECT_EQ(boss->object()->layer(), toNumber(eLayer::Default))
      << "so that the camera can leave out all others";
  EXPECT_EQ(director->GetUnitOrNullByName("player"), hero);
  EXPECT_EQ(director->playableDirector()->boundTo(0), hero->aniEvent->object());

  ASSERT_TRUE(playUntil([&] { return director->isEnd; }));
  play(0.1f);
  EXPECT_EQ(told, "end then ");
  EXPECT_FALSE(Director::IsPlaying() || world->IsPause || scene->active());
  EXPECT_LT(length(where(hero) - heroWas), 0.01f);
  EXPECT_LT(length(where(boss) - bossWas), 0.01f);
  EXPECT_EQ(boss->object()->scale().x, 2);
  EXPECT_FALSE(hero->object()->parent() || boss->object()->parent());
  EXPECT_FALSE(hero->rigidBody->isKinematic || boss->rigidBody->isKinematic);
  EXPECT_EQ(boss->object()->layer(), toNumber(eLayer::Enemy));
  EXPECT_LT(length(where(&camera) - cameraWas), 10);
  EXPECT_EQ(camera.fieldOfView, 60);
  EXPECT_EQ(shot->fieldOfView, 30);
}

TEST_F(CutScenes, SomeLeaveTheirActorsWhereTheyStand) {
  director->backToActorOriginalPos = false;
  // This wins over the owner's place: 0, 0, -5 plus the mark gives 3, 0, -5.
  director->startPos = {0, 0, -5};
  begin(boss);
  play(0.5f);
  director->ForceQuit(true);
  EXPECT_EQ(told, "end then skipped ");
  EXPECT_LT(length(where(hero) - Vec3{3, 0, -5}), 0.01f);
  EXPECT_LT(length(where(boss) - Vec3{0, 0, 5}), 0.01f) << "the owner returns from another place";
  director->ForceQuit(true);
  director->End();
  EXPECT_EQ(told, "end then skipped ") << "once a play";
}

TEST_F(CutScenes, GoRoundUntilATap) {
  int32_t rounds = 0;
  director->loopStartTime = 1;
  director->loopEndTime = 2;
  director->SetCallbackOnEndLoopOnce(Callback<void()>::unowned([&] { ++rounds; }));
  begin();
  tap();
  EXPECT_LT(director->GetTime(), 0.2f) << "the loop hasn't begun";
  // Longer than the whole timeline, so only the loop can keep it from ending. It goes round
  // several times, but the callback comes once.
  play(5);
  EXPECT_EQ(rounds, 1);
  EXPECT_GE(director->GetTime(), 1);
  EXPECT_LE(director->GetTime(), 2.03f);
  director->LockInput(true);
  tap();
  play(1);
  EXPECT_LE(director->GetTime(), 2.03f);
  director->LockInput(false);
  // The tap moves on to loopEndTime. From there 1.5 more gives about 3.5, and another 1 passes the
  // end at 4.
  tap();
  EXPECT_GE(director->GetTime(), 2);
  play(1.5f);
  EXPECT_GT(director->GetTime(), 3.4f);
  play(1);
  EXPECT_TRUE(director->isEnd);
}

TEST_F(CutScenes, EndWhenTheyAreMeantTo) {
  bool held = false;
  timeline.wrap = TimelineWrap::Hold;
  begin();
  EXPECT_FALSE(Director::IsPlaying()) << "nobody waits for what doesn't end";
  play(6);
  EXPECT_FALSE(director->isEnd);
  // The timeline has already stood at its end for a while. The next frame must still call this and
  // end the scene.
  director->SetHoldCallbackOnHoldCallback(Callback<void()>::unowned([&] { held = true; }));
  play(0.1f);
  EXPECT_TRUE(held && director->isEnd && scene->active()) << "its last picture stays";
  director->Hide();

  timeline.wrap = TimelineWrap::None;
  // Frames are counted at 60 a second: 210 of them begin the scene at 3.5.
  director->StartFrame = 60 * 3.5f;
  director->forceQuit = true;
  director->Play();
  play(0.1f);
  EXPECT_GE(director->GetTime(), 3.5f);
  director->SetTime(1);
  EXPECT_GE(director->GetTime(), 3.5f) << "never back";
  director->Pause();
  tap();
  // Were it running, 3.5 plus 1 would pass the end at 4.
  play(1);
  EXPECT_FALSE(director->isEnd) << "a tap resumes the game, and not more";
  director->Resume();
  tap();
  EXPECT_TRUE(director->isEnd);

  told.clear();
  const auto next = Callback<void()>::unowned([&] { told += "next "; });
  // PlayOr falls back on next when there is no director, or one whose timeline has no length.
  PlayOr(nullptr, next);
  timeline.length = 0;
  PlayOr(director, next);
  EXPECT_EQ(told, "next next ");
  director->Play();
  EXPECT_EQ(told, "next next end then ") << "without a picture it ends at once";
}

TEST_F(CutScenes, StepsActWhileTheyAreShown) {
  SceneObject* screens = create("Screens");
  SceneObject* popup = create("CinematicPopup", screens);
  popup->add<Panel>();
  auto* overlay = popup->add<UICinematicPopup>();
  overlay->BtnSkip = create("Skip", popup)->add<Button>();
  overlay->BossNames = {create("Card", popup)->add<UIBossName>()};
  screens->add<FManager>();
  play(0.1f);
  popup->setActive(false);
  boss->tableId = 5;
  client->Monsters.fill({{.ID = 5}});
  step->add<ActiveSkipButton>();
  step->add<ActiveBossName>()->Anchor = UICinematicPopup::EAnchorBossName::TOP_LEFT;
  const auto isShown = [&](const char* name) { return popup->active() && popup->child(name)->active(); };

  begin(boss);
  // The step is shown from 2 to 3, so the checks fall at 1.5, 2.5 and 3.5, and the last second
  // runs past the end.
  play(1.5f);
  EXPECT_FALSE(isShown("Skip") || isShown("Card"));
  play(1);
  EXPECT_TRUE(isShown("Skip") && isShown("Card"));
  play(1);
  EXPECT_FALSE(isShown("Skip") || isShown("Card"));
  play(1);

  popup->setActive(false);  // as the next stage does
  director->Play();
  play(2.5f);
  EXPECT_TRUE(isShown("Skip"));
  overlay->OnBtnSkip();
  // The first play ended by itself, the second by the button, which adds its word after the two
  // end callbacks.
  EXPECT_EQ(told, "end then end then skipped ");
  EXPECT_FALSE(isShown("Skip"));
}

TEST_F(CutScenes, StoriesHoldThem) {
  using enum ActiveVisualNovel::eDirectorPauseType;
  auto* story = step->add<ActiveVisualNovel>();
  story->ScenarioGroupID = 3;
  story->loopStartTime = 2.2f;
  story->loopEndTime = 2.8f;
  // This hides the fixture's string of the same name for the rest of the test.
  Ref<ActiveVisualNovel> told;
  int32_t lines = 0;
  bool hasLines = true;
  // The answer tells the step whether there is a story to wait for; with false the timeline runs
  // on.
  ActiveVisualNovel::OpenStory = Callback<bool(ActiveVisualNovel*)>::unowned([&](ActiveVisualNovel* by) {
    told = by;
    return hasLines;
  });
  ActiveVisualNovel::AdvanceStory = Callback<void()>::unowned([&] { ++lines; });
  // Pause stops at 2, where the step appears, and goes on from there. Looping goes round between
  // 2.2 and 2.8 and leaves at 2.8. Either way 2.1 seconds more reach the end at 4.
  for (const auto how : {Pause, Looping}) {
    story->pauseDirector = how;
    lines = 0;
    begin();
    play(5);
    EXPECT_EQ(told, story);
    EXPECT_LE(director->GetTime(), 2.83f);
    if (how == Pause) {
      tap();
      EXPECT_EQ(lines, 1);
      EXPECT_NEAR(director->GetTime(), 2, 0.03f);
    }
    ASSERT_FALSE(director->isEnd);
    story->EndVisualNovel();
    EXPECT_NEAR(director->GetTime(), how == Pause ? 2 : 2.8f, 0.03f);
    play(2.1f);
    EXPECT_TRUE(director->isEnd);
  }
  hasLines = false;
  story->pauseDirector = Pause;
  begin();
  play(4.2f);
  EXPECT_TRUE(director->isEnd) << "a story without lines holds nobody";
  // The callbacks are static and refer to locals of this test, so they have to be cleared before
  // it returns.
  ActiveVisualNovel::OpenStory = nullptr;
  ActiveVisualNovel::AdvanceStory = nullptr;
}

TEST_F(CutScenes, PresentationsCountAsOne) {
  {
    // It counts for as long as the object lives, so the braces end it. No director is running,
    // hence CurrentPlaying gives nothing.
    const Director::Presentation shown;
    EXPECT_TRUE(Director::IsPlaying());
    EXPECT_FALSE(Director::CurrentPlaying());
  }
  EXPECT_FALSE(Director::IsPlaying());
}

}  // namespace
