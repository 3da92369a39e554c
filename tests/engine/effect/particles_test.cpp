/*
 * Checks where and how many particles are drawn at a given moment. A test sets up the emitter,
 * lets time run with wait() and reads the result from a canvas through drawn(), which itself moves
 * no time. Counts follow from rate, burst and lifetime, distances from speed and age, so changing
 * the values in SetUp() shifts the expected numbers.
 */
#include "engine/effect/effect_canvas.h"
#include "engine/effect/particle_emitter.h"
#include "engine/effect/particle_system.h"
#include "engine/timeline/timeline_player.h"
#include "engine/ui/particle_group.h"
#include "support/drawn_shapes.h"
#include "support/test_meshes.h"
#include "support/ui_fixture.h"

namespace engine {
namespace {

// Squares of 0.1 m that fly 1 m a second, seen along z.
class Particles : public UITest {
 protected:
  void SetUp() override {
    UITest::SetUp();
    effect = create("Effect");
    system = effect->add<ParticleSystem>();
    emitter = create("Sparks", effect)->add<ParticleEmitter>();
    emitter->lifetime = 0.5f;
    emitter->variety = 0;
    emitter->speed = 1;
    emitter->sizes = {0.1f};
    create("eye")->add<Camera>()->object()->setPosition({0, 0, -10});
  }
  // Corners come in fours, and the mean of two opposite ones is the middle however the square is
  // rolled. This holds for squares, not for an emitter with a mesh.
  std::vector<Vec3> drawn() const {  // their middles
    EffectCanvas canvas;
    canvas.lookFrom(*scenes::findOfType<Camera>());
    canvas.take(*emitter);
    emitter->draw(canvas);
    std::vector<Vec3> middles;
    for (size_t i = 0; i + 3 < canvas.corners().size(); i += 4)
      middles.push_back((canvas.corners()[i].place + canvas.corners()[i + 2].place) * 0.5f);
    return middles;
  }
  float farthest(const Vec3& from = {}) const {
    float most = 0;
    for (const Vec3& middle : drawn()) most = std::max(most, length(middle - from));
    return most;
  }
  // Plays whole frames of 0.02 s. Stopping at half a frame rounds to the nearest count in spite of
  // float errors, so 0.3 s are 15 frames.
  static void wait(float seconds) {
    for (; seconds > 0.01f; seconds -= 0.02f) frame(0.02f);
  }

  Ref<SceneObject> effect;
  Ref<ParticleSystem> system;
  Ref<ParticleEmitter> emitter;
};

TEST_F(Particles, FlyApartAndVanish) {
  emitter->burst = 12;
  EXPECT_EQ(drawn().size(), 12);
  wait(0.4f);
  EXPECT_NEAR(farthest(), 0.4f, 0.06f);
  EXPECT_EQ(drawn(), drawn()) << "the same however often it is drawn";
  wait(0.2f);
  EXPECT_TRUE(drawn().empty());
  EXPECT_TRUE(system->isPlaying()) << "its second isn't over";

  effect->setActive(false);
  EXPECT_EQ(system->played(), 0);
  effect->setActive(true);
  EXPECT_EQ(drawn().size(), 12) << "it begins again";
}

TEST_F(Particles, KeepComingForAsLongAsTheirSystemLasts) {
  emitter->rate = 100;
  system->duration = 0.3f;
  wait(0.3f);
  // One at the start and 30 in 0.3 s, none of them past its 0.5 s yet. At 0.6 s only those born
  // after 0.1 s are left, about 20, and the last is gone at 0.8 s.
  EXPECT_NEAR(drawn().size(), 31, 1);
  wait(0.3f);
  EXPECT_NEAR(drawn().size(), 20, 2);
  EXPECT_FALSE(system->isPlaying());
  wait(0.3f);
  EXPECT_TRUE(drawn().empty());

  system->loop = true;
  emitter->burst = 5;
  system->play();
  wait(100 * 0.3f);
  // The rate gives 50 within the last 0.5 s, and the bursts of two rounds give 10, as the one
  // before is already 0.6 s old. The 6 leaves room for one burst more or less at the edge of a
  // round.
  EXPECT_NEAR(drawn().size(), 50 + 10, 6);
}

TEST_F(Particles, StopLetsThemFinishAndClearTakesThemAway) {
  auto* inner = create("Inner", effect)->add<ParticleSystem>();
  emitter->object()->setParent(inner->object());
  emitter->burst = 8;
  emitter->rate = 100;
  wait(0.2f);
  system->stop();
  EXPECT_FALSE(inner->isPlaying());
  const size_t living = drawn().size();
  // Even the oldest are only 0.4 s old after this, short of their 0.5 s, so the count could change
  // only through new ones.
  wait(0.2f);
  EXPECT_EQ(drawn().size(), living) << "no new ones";
  system->clear(false);
  EXPECT_EQ(drawn().size(), living) << "alone, without those below";
  system->clear();
  EXPECT_TRUE(drawn().empty());

  inner->object()->setActive(false);
  system->play();
  system->stop();
  inner->object()->setActive(true);
  EXPECT_TRUE(inner->isPlaying()) << "shown, it begins anew";
  system->clear();
  wait(0.1f);
  // These are 0.1 s at 100 a second. The burst of 8 went with the clearing and doesn't come back.
  EXPECT_NEAR(drawn().size(), 10, 2) << "after clearing, others go on coming";
}

TEST_F(Particles, FollowTheSpeedOfAllThatPlaysAboveThem) {
  system->duration = 10;
  auto* inner = emitter->object()->add<ParticleSystem>();
  wait(0.2f);
  system->speed = 0.5f;
  inner->speed = 0.5f;
  wait(0.4f);
  // Speeds multiply on the way down: 0.2 + 0.4 * 0.5 = 0.4 for the outer system, 0.2 + 0.4 * 0.5 *
  // 0.5 = 0.3 for the inner one.
  EXPECT_NEAR(system->played(), 0.4, 0.011);
  EXPECT_NEAR(inner->played(), 0.3, 0.011);
  system->speed = 0;
  wait(0.4f);
  EXPECT_NEAR(system->played(), 0.4, 0.011);
  EXPECT_TRUE(system->isPlaying());

  Timeline scene;
  scene.length = 100;
  auto* player = create("Scene")->add<TimelinePlayer>();
  player->timeline = &scene;
  effect->setParent(player->object());
  system->speed = 1;
  player->play();
  player->speed = 0;
  wait(0.4f);
  EXPECT_NEAR(system->played(), 0.4, 0.011) << "held with the scene around it";
  player->stop();
  wait(0.2f);
  EXPECT_NEAR(system->played(), 0.6, 0.011);
  // The timeline is a local and ends before the player does, so the player has to let go of it
  // first.
  player->timeline = nullptr;
}

TEST_F(Particles, LookTheSameAtTheSameMoment) {
  emitter->rate = 60;
  emitter->variety = 0.5f;
  system->showAt(0.3f);
  const auto then = drawn();
  EXPECT_GT(then.size(), 8);
  // After showAt() passing time changes nothing, and going back and forth finds the same picture
  // again, even with variety.
  wait(0.1f);
  EXPECT_EQ(drawn(), then);
  system->showAt(0.1f);
  EXPECT_NE(drawn(), then);
  system->showAt(0.3f);
  EXPECT_EQ(drawn(), then);
}

TEST_F(Particles, StayBehindOrGoAlong) {
  emitter->speed = 0;
  emitter->rate = 100;
  for (const bool inWorld : {true, false}) {
    emitter->inWorld = inWorld;
    effect->setPosition({});
    system->play();
    for (int i = 0; i < 20; ++i) {  // 50 m a second
      frame(0.02f);
      effect->setPosition({static_cast<float>(i + 1), 0, 0});
    }
    frame(0.001f);
    std::vector<Vec3> places = drawn();
    if (!inWorld) {
      EXPECT_LT(farthest({20, 0, 0}), 0.01f);
      continue;
    }
    ASSERT_GT(places.size(), 30);
    std::sort(places.begin(), places.end(), [](const Vec3& a, const Vec3& b) { return a.x < b.x; });
    // Two are born in each frame of 1 m, so they lie about 0.5 m apart. If they were born only
    // where a frame ends, there would be gaps of 1 m, above the limit.
    for (size_t i = 1; i < places.size(); ++i)
      EXPECT_LT(places[i].x - places[i - 1].x, 0.8f) << "also between two frames";
  }
}

TEST_F(Particles, TakeTheirDirectionFromTheirObject) {
  emitter->burst = 20;
  emitter->spread = 40;
  effect->setRotation(Quat::euler({90, 0, 0}));  // up turns forward
  wait(0.4f);
  // Even 40 degrees off the axis, 0.4 m of flight keep 0.4 * cos 40 = 0.306 m forward.
  for (const Vec3& middle : drawn()) EXPECT_GT(middle.z, 0.3f);
  // No frame is played from here on: the same particles, 0.4 s old, are laid out anew from the
  // changed fields.
  emitter->direction = emitter->spread = 0;
  effect->setRotation({});
  float left = 0, right = 0;
  for (const Vec3& middle : drawn()) {
    EXPECT_NEAR(middle.y, 0, 0.001f);
    left = std::min(left, middle.x);
    right = std::max(right, middle.x);
  }
  EXPECT_LT(left, -0.3f);
  EXPECT_GT(right, 0.3f) << "level, to all sides";
}

TEST_F(Particles, ShowTheirPartOfAPictureOfMany) {
  emitter->burst = 1;
  emitter->columns = 22;
  const auto column = [&] {
    EffectCanvas canvas;
    canvas.lookFrom(*scenes::findOfType<Camera>());
    canvas.take(*emitter);
    emitter->draw(canvas);
    return canvas.corners()[0].uv[0] / 65535.0 * 22;
  };
  for (int32_t frame = 0; frame < 22; ++frame) {
    emitter->frame = frame;
    EXPECT_NEAR(column(), frame, 0.01);
  }
  emitter->frame = -1;
  // 13 frames make 0.26 s, and 0.26 / 0.5 * 22 = 11.44, which lies inside column 11 and not on its
  // edge.
  wait(0.26f);
  EXPECT_NEAR(column(), 11, 0.01) << "half its life is over";
}

TEST_F(Particles, MayBeSmallThings) {
  Mesh* box = Mesh::make(boxes({{"", {}}}));
  emitter->burst = 3;
  emitter->speed = 0;
  emitter->mesh = box;
  EffectCanvas canvas;
  canvas.lookFrom(*scenes::findOfType<Camera>());
  canvas.take(*emitter);
  emitter->draw(canvas);
  EXPECT_EQ(canvas.indices().size(), 3 * 2 * 3) << "the front of each";
  for (const EffectCanvas::Corner& corner : canvas.corners()) EXPECT_NEAR(corner.place.z, -0.05f, 0.001f);
  destroy(box);
}

TEST_F(Particles, LieFlatInTheInterface) {
  auto* group = add<ParticleGroup>("Group");
  effect->setParent(group->object(), false);
  emitter->burst = 300;  // so many that some fly to each side, however they roll
  emitter->speed = 100;
  emitter->sizes = {10};
  group->setAlpha(0.5f);
  const auto shapes = [&] {
    DrawnShapes shapes;
    group->draw(shapes, {1, 1, 1, 0.5f});
    return shapes;
  };
  EXPECT_NEAR(shapes().area(), 30000, 20);
  EXPECT_EQ(shapes().calls, 1);
  wait(0.4f);
  EXPECT_NEAR(shapes().box().width, 88, 4);
  EXPECT_NEAR(shapes().box().height, 88, 4);
  // A particle fades as it ages: at 0.4 of 0.5 s a fifth of its life is left, times the alpha of
  // 0.5.
  EXPECT_NEAR(shapes().shapes[0].corners[0].color.a, 0.5f * 0.2f, 0.05f);
}

}  // namespace
}  // namespace engine
