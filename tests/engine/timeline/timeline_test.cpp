/*
 * Plays a small cut-scene frame by frame and looks at what it leaves in the objects, the current
 * camera shot and the list of voices. The fixture builds the scene asleep; begin() wakes it and
 * shows time 0, and play() then moves it on in frames of 0.1 seconds, so the expected numbers
 * follow from the time reached. Tests change the timeline or its bindings before begin(), and pass
 * their own deeds through a static function that SetUp() resets. The last test reads a timeline
 * from text and compares the errors it reports.
 */
#include <gtest/gtest.h>

#include "engine/audio/voices.h"
#include "engine/effect/particle_system.h"
#include "engine/model/animator.h"
#include "engine/model/renderer.h"
#include "engine/object/scenes.h"
#include "engine/render/camera.h"
#include "engine/time/time.h"
#include "engine/time/time_control.h"
#include "engine/timeline/timeline_player.h"
#include "engine/timeline/virtual_camera.h"
#include "support/frames.h"
#include "support/sound_files.h"
#include "support/test_meshes.h"

namespace engine {
namespace {

// What a step of a cut-scene does when it is shown.
class Deed : public Component {
  CLASS(Deed, Component)
  static inline std::function<void()> onShownDo;
  void onShown() override { onShownDo(); }
};
REGISTER_CLASS(Deed)

// Widens the virtual camera on its object once for the shape of the screen, as cut-scenes do.
class Widener : public Component {
  CLASS(Widener, Component)
  static constexpr LateFrame kLateFrame = LateFrame::Models;
  void onLateFrame() override { get<VirtualCamera>()->fieldOfView *= 1.5f; }
};
REGISTER_CLASS(Widener)

// A scene of 4 seconds: "Lamp" is there from 1 to 2, "Step" from 3 to 3.5; the arm of "Hero" rises by 1 a
// second from 1 on.
class Timelines : public testing::Test {
 protected:
  void SetUp() override {
    Lifecycle::reset();
    time::reset();
    // Deed calls this static without looking, and calling an empty std::function throws. Setting
    // it here also drops what the test before left in it.
    Deed::onShownDo = [] {};
    rise.length = 10;
    rise.tracks = {{"arm", {{0, 0, 0}, {0, 10, 0}}, {}, {}}};
    rise.values = {{"", "_Face", {2}}};
    scene.length = 4;
    // Tests reach these tracks by index: 0 is Lamp, 1 is Step, 2 moves the hero and 3 holds the
    // cameras. A change of their order has to be followed there.
    scene.tracks = {{TrackKind::Activation, "Activation Track", "Lamp", {{.start = 1, .length = 1}}},
                    {TrackKind::Activation, "Activation Track (1)", "Step", {{.start = 3, .length = 0.5f}}},
                    {TrackKind::Animation, "Hero", "", {{.start = 1, .length = 3, .motion = &rise}}},
                    {TrackKind::Camera,
                     "Cameras",
                     "",
                     {{.start = 0, .length = 2, .object = "Near"},
                      {.start = 2, .length = 2, .blend = 1, .object = "Far"}}}};
    root = create("Scene");
    // Asleep while it is built, as the player starts once its object is shown and needs its
    // timeline and bindings by then.
    root->setActive(false);
    lamp = create("Lamp", root);
    step = create("Step", root);
    // Off before Deed is added, so that building the scene doesn't count as showing the step. Lamp
    // stays on, which lets tests tell hidden by the scene from put back.
    step->setActive(false);
    step->add<Deed>();
    camera("Near", {0, 0, 0}, 30);
    camera("Far", {10, 0, 0}, 50);
    hero = create("Hero");
    arm = create("arm", hero);
    animator = hero->add<Animator>();
    player = root->add<TimelinePlayer>();
    player->timeline = &scene;
    player->bind(TrackKind::Animation, "Hero", hero);
  }
  // The voices are shared by the whole process and would sound on into the next test.
  void TearDown() override { voices::all().clear(); }

  SceneObject* camera(const char* name, const Vec3& place, float angle) {
    SceneObject* object = create(name, root);
    object->setPosition(place);
    object->add<VirtualCamera>()->fieldOfView = angle;
    return object;
  }
  static void play(float seconds) {
    // The small margin absorbs the rounding of the summed 0.1f; without it, a sum just below the
    // goal would add a frame.
    for (float t = 0; t < seconds - 1e-4f; t += 0.1f) playFrame(0.1f);
  }
  void begin() {
    root->setActive(true);
    playFrame(0.1f);  // shows the beginning
  }

  Motion rise;
  Timeline scene;
  SceneObject *root = nullptr, *lamp = nullptr, *step = nullptr, *hero = nullptr, *arm = nullptr;
  Animator* animator = nullptr;
  TimelinePlayer* player = nullptr;
};

TEST_F(Timelines, ShowWhatHoldsAtEachTime) {
  root->setActive(true);
  EXPECT_TRUE(player->isPlaying());
  EXPECT_TRUE(lamp->activeSelf()) << "the first picture comes with the frame";
  // The first frame shows time 0 and doesn't move on, whatever its length; Lamp's clip begins only
  // at 1.
  playFrame(0.1f);
  EXPECT_FALSE(lamp->activeSelf());
  EXPECT_EQ(player->time(), 0);
  play(1.5f);
  EXPECT_TRUE(lamp->activeSelf());
  EXPECT_NEAR(arm->position().y, 0.5f, 1e-3f);
  EXPECT_EQ(CameraShot::current()->position.x, 0);
  // At 2.5 the blend of one second that began at 2 is half done: x lies between 0 and 10, the
  // angle between 30 and 50.
  play(1);
  EXPECT_FALSE(lamp->activeSelf());
  EXPECT_NEAR(CameraShot::current()->position.x, 5, 1e-2f);
  EXPECT_NEAR(CameraShot::current()->fieldOfView, 40, 1e-2f);
}

TEST_F(Timelines, MoveEachActorAsTheirOwnControllerSays) {
  Controller own;
  own.states = {{"Appear", &rise}};
  animator->controller = &own;
  // The clip names a state instead of a motion, and the bound actor's controller says which motion
  // that is.
  scene.tracks[2].clips = {{.start = 1, .length = 3, .state = "Appear"}};
  begin();
  play(1.5f);
  EXPECT_NEAR(arm->position().y, 0.5f, 1e-3f);
}

TEST_F(Timelines, EndAsTheirWrapSays) {
  begin();
  // Slightly more than the 4 seconds, because the old state returns only with a physics step after
  // the end.
  play(4.2f);
  EXPECT_FALSE(player->isPlaying());
  EXPECT_EQ(player->endCount(), 1u);
  EXPECT_EQ(player->time(), 0);
  EXPECT_TRUE(lamp->activeSelf()) << "as it was";

  player->setWrap(TimelineWrap::Hold);
  player->play();
  play(6);
  // A player that holds its last picture still counts as playing, so this second call must not
  // begin again from 0.
  player->play();
  EXPECT_TRUE(player->isPlaying());
  EXPECT_EQ(player->time(), 4);
  EXPECT_EQ(player->endCount(), 1u);
  EXPECT_FALSE(lamp->activeSelf());
  root->setActive(false);
  EXPECT_FALSE(player->isPlaying());
  EXPECT_TRUE(lamp->activeSelf());

  player->setWrap(TimelineWrap::Loop);
  begin();
  // The end is passed at 4 and at 8, which leaves 1.5 on the clock. The two ends are counted from
  // this start; the one before it isn't added.
  play(9.5f);
  EXPECT_EQ(player->endCount(), 2u);
  EXPECT_NEAR(player->time(), 1.5f, 1e-3f);
  EXPECT_TRUE(lamp->activeSelf());
  EXPECT_NEAR(arm->position().y, 0.5f, 1e-3f);
}

TEST_F(Timelines, WhoIsThereToTheEndStaysInTheLastPicture) {
  // Now the clip ends at 3 + 1 = 4, exactly with the timeline. Held at 4 the step must still be
  // there, although a clip is otherwise over at its end.
  scene.tracks[1].clips[0].length = 1;
  player->setWrap(TimelineWrap::Hold);
  begin();
  play(6);
  EXPECT_TRUE(step->activeSelf());
}

TEST_F(Timelines, CountEndsWithinOneFrameAndAreOverWhenMissing) {
  scene.length = 0.04f;
  scene.tracks.clear();
  begin();
  playFrame(0.1f);
  EXPECT_EQ(player->endCount(), 1u);
  player->setWrap(TimelineWrap::Loop);
  player->play();
  // The first of the two frames shows the beginning. The second passes 0.04 and 0.08 within its
  // 0.1 seconds, and both ends count.
  play(0.2f);
  EXPECT_EQ(player->endCount(), 2u);
  root->setActive(false);

  player->timeline = nullptr;
  begin();
  EXPECT_FALSE(player->isPlaying());
  EXPECT_EQ(player->duration(), 0);
}

// Who waits in physics steps takes over from it without a wrong picture in between.
TEST_F(Timelines, KeepTheirLastPictureUntilTheNextStep) {
  begin();
  play(3.9f);
  playFrame(0.1f);
  ASSERT_FALSE(player->isPlaying());
  // The scene is already over, but so short a frame brings no physics step, so its last picture
  // stays: the arm at 4 - 1 = 3. The frame of 0.02 below brings the step that puts things back.
  playFrame(0.001f);  // without a step
  EXPECT_FALSE(lamp->activeSelf());
  EXPECT_NEAR(arm->position().y, 3, 1e-3f);
  EXPECT_TRUE(CameraShot::current());
  playFrame(0.02f);
  EXPECT_TRUE(lamp->activeSelf());
  EXPECT_FALSE(CameraShot::current());
}

TEST_F(Timelines, StandStillWithAllBelowAndStillPlay) {
  Motion flicker;
  flicker.length = 10;
  flicker.tracks = {{"flame", {{0, 0, 0}, {0, 10, 0}}, {}, {}}};
  Controller controller;
  controller.states = {{"Burn", &flicker, ""}};
  // The flame hangs below the lamp and so below the player's object; its animator, sparks and
  // sound must stop with the scene although no track moves them.
  SceneObject* flame = create("flame", lamp);
  lamp->add<Animator>()->controller = &controller;
  auto* sparks = lamp->add<ParticleSystem>();
  sparks->duration = 100;
  const auto hum = makeClip(60);
  lamp->add<AudioSource>()->setClip(hum.get());

  player->speed = 0;
  begin();
  EXPECT_FALSE(lamp->activeSelf()) << "the first picture comes all the same";
  player->speed = 1;
  play(1);
  // Started only now that time 1 has shown the lamp; before that it was hidden.
  lamp->get<Animator>()->play("Burn");
  lamp->get<AudioSource>()->play();
  play(0.5f);
  player->speed = 0;
  // One frame for the new speed to reach everything before the values are noted.
  playFrame(0.1f);
  const float height = arm->position().y, burnt = flame->position().y;
  const double played = sparks->played(), heard = voices::all().front().positionNow();
  play(1);
  EXPECT_TRUE(player->isPlaying());
  EXPECT_EQ(arm->position().y, height);
  EXPECT_EQ(flame->position().y, burnt);
  EXPECT_NEAR(sparks->played(), played, 1e-6);
  EXPECT_NEAR(voices::all().front().positionNow(), heard, 1e-6);
  player->speed = 1;
  play(0.2f);
  EXPECT_GT(flame->position().y, burnt);
  EXPECT_GT(sparks->played(), played);
  EXPECT_GT(voices::all().front().positionNow(), heard);
}

TEST_F(Timelines, JumpOverWhatLiesBetween) {
  int32_t deeds = 0;
  Deed::onShownDo = [&] { ++deeds; };
  begin();
  // A jump passes over the step from 3 to 3.5 without showing it. The frame after it adds 0.1, so
  // the arm stands at 3.9 - 1 = 2.9.
  player->setTime(3.8f);
  play(0.1f);
  EXPECT_EQ(deeds, 0);
  EXPECT_FALSE(lamp->activeSelf());
  EXPECT_NEAR(arm->position().y, 2.9f, 1e-2f);
  player->setTime(100);
  play(0.1f);
  EXPECT_EQ(player->endCount(), 1u);
}

TEST_F(Timelines, StepsJumpHideThemselvesAndEndTheScene) {
  begin();
  int32_t deeds = 0;
  // The first call hides the step from within its own showing. Its clip runs until 3.5, so the
  // next picture shows it again, and that second call jumps back to 1.5.
  Deed::onShownDo = [&] {
    if (++deeds == 1) return step->setActive(false);  // counts on the next picture
    player->setTime(1.5f);
  };
  play(3);
  playFrame(0.1f);
  EXPECT_EQ(deeds, 2);
  // The margin leaves room for one frame after the jump.
  EXPECT_NEAR(player->time(), 1.5f, 0.11f);
  EXPECT_TRUE(lamp->activeSelf()) << "the frame of a jump shows where it led";
  EXPECT_NEAR(arm->position().y, player->time() - 1, 1e-3f);
  EXPECT_EQ(CameraShot::current()->position.x, 0);
  // A step may also switch off the very scene that is showing it.
  Deed::onShownDo = [&] { root->setActive(false); };
  play(3);
  EXPECT_FALSE(player->isPlaying());
  EXPECT_FALSE(root->activeSelf());
}

TEST_F(Timelines, StepsThatPauseAreNeverMissed) {
  int32_t deeds = 0;
  Deed::onShownDo = [&] {
    ++deeds;
    player->speed = 0;
  };
  begin();
  // Unlike a jump, a long frame must not skip the step: the player halts at 3, where the deed sets
  // the speed to 0, and the rest of the 3.9 seconds is dropped.
  playFrame(3.9f);  // a stall, longer than the step
  playFrame(0.1f);
  EXPECT_EQ(deeds, 1);
  EXPECT_EQ(player->time(), 3);
  player->speed = 1;
  play(0.8f);
  EXPECT_NEAR(player->time(), 3.8f, 1e-3f);
}

TEST_F(Timelines, ActorsGoOnWithTheirOwnLivesAfterwards) {
  Motion sway;
  sway.length = 10;
  sway.tracks = {{"arm", {{0, 0, 0}, {10, 0, 0}}, {}, {}}};
  Controller controller;
  controller.states = {{"Sway", &sway, ""}};
  const std::unique_ptr<Look> look = lookOf(R"({"draw": "figure", "values": {"_Face": 1}})");
  Material* skin = Material::make(look.get());
  hero->add<MeshRenderer>()->materials = {skin};
  animator->controller = &controller;
  // Sway moves the arm along x by 1 a second and runs until the scene's clip takes the arm over at
  // 1.
  animator->play("Sway");
  begin();
  play(1.9f);
  EXPECT_NEAR(arm->position().x, 0, 1e-3f);
  EXPECT_EQ(skin->number("_Face"), 2);
  root->setActive(false);
  playFrame(0.1f);
  // About 1 second of Sway plus this frame gives 1.1; had it run on unseen, x would be near 2.
  EXPECT_NEAR(arm->position().x, 1.1f, 1e-2f) << "from where it stood when the scene took over";
  EXPECT_EQ(skin->number("_Face"), 1);
  // The test made this material, so it also destroys it, while the look it was made from is still
  // alive.
  destroy(static_cast<Asset*>(skin));
}

TEST_F(Timelines, PutBackWhatClipsMoved) {
  Clip opens;
  // The angle goes from 30 to 70 in 4 seconds, which is 40 after one; the single key for Lamp
  // holds x at 5 throughout.
  opens.length = 4;
  opens.tracks = {{"Near", {.property = TweenProperty::FieldOfView}, Ease::Linear, {{0, {30}}, {4, {70}}}},
                  {"Lamp", {.property = TweenProperty::Position}, Ease::Linear, {{0, {5, 0, 0}}}}};
  scene.tracks[2].clips = {{.length = 4, .clip = &opens}};
  // Names in a clip are looked up below the bound object, and Near and Lamp are children of the
  // root, not of the hero.
  player->bind(2, root);
  begin();
  play(1);
  EXPECT_NEAR(CameraShot::current()->fieldOfView, 40, 1e-2f);
  EXPECT_EQ(lamp->position().x, 5);
  root->setActive(false);
  EXPECT_EQ(lamp->position().x, 0);
  EXPECT_EQ(root->child("Near")->get<VirtualCamera>()->fieldOfView, 30);
}

TEST_F(Timelines, RealCamerasTakeTheirShotsAndGoBack) {
  SceneObject* rig = create("Rig");
  rig->setPosition({0, 5, 0});
  SceneObject* eye = create("Eye", rig);
  eye->setPosition({0, 0, 1});
  auto* lens = eye->add<Camera>();
  eye->add<ShotTaker>();
  hero->setParent(root);
  root->child("Near")->setParent(arm);  // moves with an actor
  scene.tracks[3].clips = {{.length = 4, .object = "Hero/arm/Near"}};
  arm->child("Near")->add<Widener>();
  // The widener runs before the real camera takes its shot, or the lens would show 30 for a frame
  // instead of 30 * 1.5 = 45.
  begin();
  EXPECT_EQ(lens->fieldOfView, 45) << "widened in the same frame";
  play(2);
  // At 2 the arm has risen by 1 and carries Near with it. The eye takes that place in the world,
  // whatever its rig's height of 5.
  EXPECT_NEAR(eye->worldPosition().y, 1, 1e-3f);
  root->setActive(false);
  playFrame(0.1f);
  EXPECT_EQ(lens->fieldOfView, 60);
  EXPECT_EQ(eye->position(), (Vec3{0, 0, 1}));
}

TEST_F(Timelines, SoundsLastAsLongAsTheirClips) {
  const auto step = makeClip(1), music = makeClip(20);
  // The sound of 1 second gets a clip of only 0.5, and the music is cut at 3.5, long before its 20
  // seconds are over.
  scene.tracks = {
      {TrackKind::Audio,
       "Sounds",
       "",
       {{.start = 0, .length = 0.5f, .sound = step.get()}, {.start = 1, .length = 1, .sound = step.get()}}},
      {TrackKind::Audio, "Music", "", {{.start = 0.5f, .length = 3, .sound = music.get()}}}};
  EXPECT_FALSE(scene.tracks[0].isMusic());
  EXPECT_TRUE(scene.tracks[1].isMusic());
  auto* effects = hero->add<AudioSource>();
  auto* songs = hero->add<AudioSource>();
  player->bindSound(0, effects);
  player->bindSound(1, songs);

  begin();
  EXPECT_TRUE(effects->isPlaying());
  EXPECT_FALSE(songs->isPlaying());
  play(0.7f);
  EXPECT_FALSE(effects->isPlaying()) << "its clip is shorter than the sound";
  EXPECT_TRUE(songs->isPlaying());

  // The second effect began at 1 and isn't started halfway. The music had played from 0.5 to 0.7
  // and goes on from there: 0.2 plus this frame is 0.3.
  player->setTime(1.5f);  // into the middle of both
  playFrame(0.1f);
  EXPECT_FALSE(effects->isPlaying());
  ASSERT_EQ(voices::all().size(), 1u);
  EXPECT_NEAR(voices::all().front().positionNow(), 0.3f, 0.05) << "music goes on through a jump";
  player->setTime(3.6f);
  playFrame(0.1f);
  EXPECT_FALSE(songs->isPlaying());
  // The music was silent at 3.6, so it now starts at the place that belongs to the time: 2.1 - 0.5
  // = 1.6.
  player->setTime(2);
  playFrame(0.1f);
  EXPECT_NEAR(voices::all().front().positionNow(), 1.6f, 0.05) << "and begins there after one";
  player->stop();
  EXPECT_FALSE(songs->isPlaying());
}

TEST(TimelineContent, IsCheckedAsItIsRead) {
  std::vector<ContentError> errors;
  // The line breaks belong to the test, as each expected message begins with the line of its clip
  // or track. Reading goes on after an error, so one pass collects all four.
  const std::string text = R"({"length": 2, "wrap": "Hold",
 "tracks": [{"kind": "Activation", "name": "A", "object": "Lamp", "clips": [{"start": 1, "length": 0.5},
  {"start": 0.5, "length": 1},
  {"start": 1.5, "length": 1}]},
  {"kind": "Audio", "clips": [
   {"start": 1}]}]})";
  Timeline::open({.name = "Scene", .bytes = text, .errors = &errors});
  std::string told;
  for (const ContentError& error : errors) told += fillIn("{0}: {1}\n", error.line, error.what);
  EXPECT_EQ(told,
            "3: clips stand in the order of their times\n"
            "4: ends behind the timeline, at 2.50\n"
            "5: needs an object, or a name to be found by\n"
            "6: needs a sound\n");
}

}  // namespace
}  // namespace engine
