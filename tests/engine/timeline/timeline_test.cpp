#include "engine/timeline/timeline_player.h"

#include <gtest/gtest.h>

#include "engine/model/animator.h"
#include "engine/object/scenes.h"
#include "engine/time/time_control.h"
#include "engine/timeline/virtual_camera.h"
#include "support/frames.h"

namespace engine {
namespace {

// What a step of a cut-scene does when it is shown.
class Deed : public Component {
  CLASS(Deed, Component)
  static inline std::function<void()> onShownDo;
  void onShown() override { onShownDo(); }
};
REGISTER_CLASS(Deed)

// A scene of 4 seconds: "Lamp" is there from 1 to 2, "Step" from 3 to 3.5; the arm of "Hero" rises by 1 a
// second from 1 on.
class Timelines : public testing::Test {
 protected:
  void SetUp() override {
    Lifecycle::reset();
    time::reset();
    Deed::onShownDo = [] {};
    rise.length = 10;
    rise.tracks = {{"arm", {{0, 0, 0}, {0, 10, 0}}, {}, {}}};
    scene.length = 4;
    scene.tracks = {
        {TrackKind::Activation, "Activation Track", "Lamp", {{.start = 1, .length = 1}}},
        {TrackKind::Activation, "Activation Track (1)", "Step", {{.start = 3, .length = 0.5f}}},
        {TrackKind::Animation, "Animation Track", "", {{.start = 1, .length = 3, .motion = &rise}}},
        {TrackKind::Camera,
         "Cameras",
         "",
         {{.start = 0, .length = 2, .object = "Near"},
          {.start = 2, .length = 2, .blend = 1, .object = "Far"}}}};
    root = create("Scene");
    root->setActive(false);
    lamp = create("Lamp", root);
    step = create("Step", root);
    step->add<Deed>();
    camera("Near", {0, 0, 0}, 30);
    camera("Far", {10, 0, 0}, 50);
    hero = create("Hero");
    arm = create("arm", hero);
    hero->add<Animator>();
    player = root->add<TimelinePlayer>();
    player->timeline = &scene;
    player->bind("Animation Track", hero);
  }
  void camera(const char* name, const Vec3& place, float angle) {
    SceneObject* object = create(name, root);
    object->setPosition(place);
    object->add<VirtualCamera>()->fieldOfView = angle;
  }
  void play(float seconds) {
    for (float t = 0; t < seconds - 1e-4f; t += 0.1f) playFrame(0.1f);
  }
  void begin() {
    root->setActive(true);
    playFrame(0.1f);  // shows the beginning
  }

  Motion rise;
  Timeline scene;
  SceneObject *root = nullptr, *lamp = nullptr, *step = nullptr, *hero = nullptr, *arm = nullptr;
  TimelinePlayer* player = nullptr;
};

TEST_F(Timelines, ShowWhatHoldsAtEachTime) {
  root->setActive(true);
  EXPECT_TRUE(player->isPlaying());
  EXPECT_TRUE(lamp->activeSelf()) << "the first picture comes with the frame";
  playFrame(0.1f);
  EXPECT_FALSE(lamp->activeSelf());
  EXPECT_EQ(player->time(), 0);
  play(1.5f);
  EXPECT_TRUE(lamp->activeSelf());
  EXPECT_NEAR(arm->position().y, 0.5f, 1e-3f);
  EXPECT_EQ(CameraShot::current()->position.x, 0);
  play(1);
  EXPECT_FALSE(lamp->activeSelf());
  EXPECT_NEAR(CameraShot::current()->position.x, 5, 1e-2f);
  EXPECT_NEAR(CameraShot::current()->fieldOfView, 40, 1e-2f);
}

TEST_F(Timelines, EndAsTheirWrapSays) {
  begin();
  play(4.2f);
  EXPECT_FALSE(player->isPlaying());
  EXPECT_EQ(player->endCount(), 1u);
  EXPECT_EQ(player->time(), 0);
  EXPECT_TRUE(lamp->activeSelf()) << "as it was";
  playFrame();
  EXPECT_FALSE(CameraShot::current());

  scene.wrap = TimelineWrap::Hold;
  player->play();
  play(6);
  player->play();
  EXPECT_TRUE(player->isPlaying());
  EXPECT_EQ(player->time(), 4);
  EXPECT_EQ(player->endCount(), 1u);
  EXPECT_FALSE(lamp->activeSelf());
  root->setActive(false);
  EXPECT_FALSE(player->isPlaying());
  EXPECT_TRUE(lamp->activeSelf());

  scene.wrap = TimelineWrap::Loop;
  begin();
  play(9.5f);
  EXPECT_EQ(player->endCount(), 2u);
  EXPECT_NEAR(player->time(), 1.5f, 1e-3f);
  EXPECT_TRUE(lamp->activeSelf());
}

TEST_F(Timelines, StandStillAndStillPlay) {
  begin();
  play(2);
  player->speed = 0;
  const float height = arm->position().y;
  play(1);
  EXPECT_TRUE(player->isPlaying());
  EXPECT_EQ(arm->position().y, height);
}

TEST_F(Timelines, JumpOverWhatLiesBetween) {
  int32_t deeds = 0;
  Deed::onShownDo = [&] { ++deeds; };
  root->setActive(true);  // the step's object is active in the template
  deeds = 0;
  playFrame(0.1f);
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
  root->setActive(true);
  playFrame(0.1f);
  int32_t deeds = 0;
  Deed::onShownDo = [&] {
    if (++deeds == 1) return step->setActive(false);  // counts on the next picture
    player->setTime(1.5f);
  };
  play(3.2f);
  EXPECT_EQ(deeds, 2);
  EXPECT_NEAR(player->time(), 1.6f, 0.11f);
  Deed::onShownDo = [&] { root->setActive(false); };
  play(3);
  EXPECT_FALSE(player->isPlaying());
  EXPECT_FALSE(root->activeSelf());
  Deed::onShownDo = [] {};
}

TEST(TimelineContent, IsCheckedAsItIsRead) {
  std::vector<ContentError> errors;
  const std::string text = R"({"length": 2, "wrap": "Hold",
 "tracks": [{"kind": "Activation", "name": "A", "object": "Lamp", "clips": [{"start": 1, "length": 0.5},
  {"start": 0.5, "length": 1},
  {"start": 1.5, "length": 1}]}]})";
  Timeline::open({.name = "Scene", .bytes = text, .errors = &errors});
  ASSERT_EQ(errors.size(), 2u);
  EXPECT_EQ(errors[0].line, 3);
  EXPECT_EQ(errors[1].what, "ends behind the timeline, at 2.50");
}

}  // namespace
}  // namespace engine
