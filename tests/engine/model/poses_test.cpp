/*
 * Steps a small figure through frames and compares where its bones end up. The Poses fixture has
 * an animator with a controller to which a test adds states, often made by lift(), so that the
 * arm's height tells the time within a motion; play() then lets frames pass. Starts and fades are
 * given as fractions of a length, not in seconds. The tests after the fixture's check the bytes of
 * motions and the components that pose bones on their own: aiming, reaching limbs and springs.
 */
#include <gtest/gtest.h>

#include "engine/math/random.h"
#include "engine/math/space.h"
#include "engine/model/aim_constraint.h"
#include "engine/model/animator.h"
#include "engine/model/limbs.h"
#include "engine/model/spring_bones.h"
#include "engine/object/scenes.h"
#include "engine/time/time.h"
#include "engine/time/time_control.h"
#include "support/frames.h"
#include "support/near.h"
#include "support/test_meshes.h"

namespace engine {
namespace {

// A figure with the bones "arm" and "hand", and motions that lift the arm: from one height to another. They
// try to move the figure itself, too.
class Poses : public testing::Test {
 protected:
  void SetUp() override {
    Lifecycle::reset();
    time::reset();
    figure = create("Figure");
    arm = create("arm", figure);
    hand = create("hand", arm);
    hand->setPosition({1, 0, 0});
    animator = figure->add<Animator>();
    animator->controller = &controller;
  }
  void TearDown() override {
    for (Motion* motion : motions) destroy(motion);
  }

  // The two keys lie at the beginning and the end, so the height runs evenly between: lift(0, 10,
  // 2) stands at 5 after one second. The track named after the figure would throw it to (9, 9, 9)
  // if the animator obeyed it. The fixture keeps the motion and destroys it in TearDown.
  Motion* lift(float from, float to, float seconds, bool loop = false) {
    Motion* motion = Motion::make();
    motions.push_back(motion);
    motion->length = seconds;
    motion->loop = loop;
    motion->tracks = {{"arm", {{0, from, 0}, {0, to, 0}}, {}, {}}, {"Figure", {{9, 9, 9}}, {}, {}}};
    return motion;
  }
  void add(const std::string& name, Motion* motion, const std::string& next = "") {
    controller.states.push_back({name, motion, next});
  }
  float height() const { return arm->position().y; }
  // 0.4 seconds are 20 frames; the small margin keeps the rounded sum of t from adding one more.
  void play(float seconds) {
    for (float t = 0; t < seconds - 1e-4f; t += 0.02f) playFrame(0.02f);
  }

  Controller controller;
  std::vector<Motion*> motions;
  SceneObject *figure = nullptr, *arm = nullptr, *hand = nullptr;
  Animator* animator = nullptr;
};

TEST_F(Poses, PlayingPosesAtOnceAndSaysTheLength) {
  add("Up", lift(0, 10, 2));
  add("Round", lift(0, 10, 1, true));
  EXPECT_EQ(animator->play("Missing"), 0);
  EXPECT_EQ(animator->current(), nullptr);
  animator->play("Up");
  // Begins at half of the 2 seconds; 0.4 seconds later it is at 1.4 / 2 = 0.7, height 7.
  EXPECT_EQ(animator->play("Up", 0, 0.5f), 2) << "it begins anew";
  EXPECT_EQ(height(), 5);
  play(0.4f);
  EXPECT_NEAR(height(), 7, 1e-3f);
  EXPECT_EQ(animator->play("Missing"), 0);
  EXPECT_EQ(animator->crossFade("Missing", 0.5f), 0);
  EXPECT_NEAR(animator->time(), 0.7, 1e-3) << "what plays goes on";
  EXPECT_EQ(figure->position(), Vec3{}) << "it never moves its own object";

  play(4);  // stays at its last picture while its time goes on
  EXPECT_EQ(height(), 10);
  EXPECT_NEAR(animator->time(), 2.7, 1e-3);

  // A loop shows the part after the point, 0.25 of the way up, but its time goes on counting the
  // rounds.
  animator->play("Round", 0, 1.25f);
  EXPECT_EQ(height(), 2.5f);
  play(1);
  EXPECT_NEAR(height(), 2.5f, 1e-3f);
  EXPECT_NEAR(animator->time(), 2.25, 1e-3);
}

TEST_F(Poses, SpeedHoldsAndHidingKeepsTheTime) {
  add("Up", lift(0, 10, 1));
  animator->speed = 0;
  animator->play("Up", 0, 0.3f);
  arm->setPosition({});
  play(0.5f);
  EXPECT_NEAR(height(), 3, 1e-3f);
  animator->speed = 2;
  // Twice as fast, 0.1 s adds 0.2 to the time: 3 becomes 5. The hidden second adds nothing, so the
  // last 0.1 s leads to 7.
  play(0.1f);
  EXPECT_NEAR(height(), 5, 1e-3f);
  figure->setActive(false);
  play(1);
  figure->setActive(true);
  play(0.1f);
  EXPECT_NEAR(height(), 7, 1e-3f);
}

TEST_F(Poses, AFadeKeepsTheOldStateUntilItsEnd) {
  add("Low", lift(0, 0, 2, true));
  add("High", lift(10, 10, 1, true));
  animator->play("Low");
  EXPECT_EQ(animator->crossFade("High", 0.2f), 1);  // a fifth of the two seconds
  play(0.1f);
  EXPECT_EQ(animator->current()->name, "Low");
  EXPECT_EQ(animator->next()->name, "High");
  // 0.1 s is a quarter of the 0.4 s the fade takes, and a quarter of the way from 0 to 10 is 2.5.
  EXPECT_NEAR(height(), 2.5f, 0.01f);
  const float before = height();
  // The new fade must start from the mixture that is seen now rather than from a plain "Low", or
  // the arm would drop from 2.5 to 0.
  animator->crossFade("Low", 0.5f);  // broken off: no jump
  playFrame(0.001f);
  EXPECT_NEAR(height(), before, 0.05f);
  play(1.1f);
  EXPECT_EQ(animator->current()->name, "Low");
  EXPECT_EQ(animator->next(), nullptr);
  EXPECT_NEAR(height(), 0, 1e-3f);
}

TEST_F(Poses, AFadeToTheSameStateBeginsAnew) {
  add("Up", lift(0, 10, 1));
  animator->play("Up", 0, 0.8f);
  animator->crossFade("Up", 0.2f);
  EXPECT_EQ(animator->next(), animator->current());
  play(0.3f);
  EXPECT_EQ(animator->next(), nullptr);
  EXPECT_NEAR(height(), 3, 1e-3f);
}

TEST_F(Poses, AStateMayLeadToAnother) {
  add("Jump", lift(0, 1, 0.5f), "Fall");
  add("Fall", lift(5, 5, 1, true));
  animator->play("Jump");
  play(0.7f);
  EXPECT_EQ(animator->current()->name, "Fall");
  // The 0.2 s left over after the jump's 0.5 count for "Fall", so no time is lost between them.
  EXPECT_NEAR(animator->time(), 0.2, 1e-3);
}

TEST_F(Poses, AnExchangedControllerGoesOnWithStatesOfTheSameName) {
  add("Up", lift(0, 10, 1));
  animator->play("Up");
  play(0.5f);
  Controller other;
  // "Up" stands in another place of this list, so it has to be found by name; it goes on at 0.5 +
  // 0.1, and 0.6 of 20 is 12.
  other.states = {{"Wave", lift(9, 9, 1), ""}, {"Up", lift(0, 20, 1), ""}};
  animator->controller = &other;
  play(0.1f);
  EXPECT_EQ(animator->current()->name, "Up");
  EXPECT_NEAR(height(), 12, 0.01f);
  // The other controller ends with this test, so the animator must let go of it.
  animator->controller = &controller;
  animator->stop();
}

TEST_F(Poses, LayersLieOverEachOtherByTheirWeight) {
  add("Low", lift(0, 0, 1));
  add("High", lift(10, 10, 1));
  controller.layers = {1, 0};
  animator->play("Low");
  animator->play("High", 1);
  EXPECT_EQ(height(), 0);
  animator->setLayerWeight(1, 0.5f);
  playFrame();
  EXPECT_NEAR(height(), 5, 1e-3f);
  // A weight above 1 is kept as it was set but works like 1.
  animator->setLayerWeight(1, 40);
  playFrame();
  EXPECT_EQ(animator->layerWeight(1), 40);
  EXPECT_NEAR(height(), 10, 1e-3f);
}

TEST_F(Poses, OthersMayPoseForAWhile) {
  add("Up", lift(0, 10, 1));
  animator->play("Up", 0, 0.5f);
  const Motion& far = *lift(100, 100, 1);
  animator->sample(far, 0);
  EXPECT_EQ(height(), 100);
  animator->drive(far, 0);
  // The driven frame doesn't move the state's time on: it stays at 0.5, and the next frame leads
  // to 0.6.
  playFrame(0.1f);
  EXPECT_EQ(height(), 100);
  playFrame(0.1f);  // where it stood
  EXPECT_NEAR(height(), 6, 1e-3f);
  figure->setActive(false);
  animator->drive(far, 0);
  EXPECT_EQ(height(), 100) << "at once while it is hidden";
}

TEST_F(Poses, PartsThatWereExchangedAreFoundAgain) {
  add("Up", lift(0, 10, 1));
  Motion* wave = lift(0, 0, 1);
  wave->tracks = {{"hand", {{1, 2, 0}}, {}, {}}};
  add("Wave", wave);
  animator->play("Wave");
  // "Up" doesn't touch the hand, so the hand returns to rest when it plays. If rebind took the
  // place from "Wave" for rest, the hand would stay at (1, 2, 0).
  animator->rebind();  // a posed hand isn't at rest
  animator->play("Up", 0, 0.5f);
  EXPECT_EQ(hand->position(), (Vec3{1, 0, 0}));
  destroy(arm);
  arm = create("arm", figure);
  animator->rebind();
  EXPECT_EQ(height(), 5);
}

// A second figure in the hand or on the back has bones of the same names.
TEST_F(Poses, LeaveCarriedFiguresAlone) {
  SceneObject* rider = create("Rider", create("Seat", figure));
  // Puts the rider before the figure's own arm, so a search by name alone would meet the wrong
  // "arm" first.
  figure->child("Seat")->setSiblingIndex(0);
  SceneObject* itsArm = create("arm", rider);
  auto* second = rider->add<Animator>();
  add("Up", lift(0, 10, 1));
  second->controller = &controller;
  animator->play("Up", 0, 0.5f);
  second->play("Up", 0, 0.2f);
  EXPECT_EQ(height(), 5);
  EXPECT_EQ(itsArm->position().y, 2);
}

// What rules do with a motion that leads somewhere: they take the way from the bone to the unit.
class Walker : public Component {
  CLASS(Walker, Component)
  static constexpr LateFrame kLateFrame = LateFrame::Models;
  Vec3 before;
  void onLateFrame() override {
    SceneObject* bone = object()->findInTree("arm");
    // The bone's step since the last frame, taken through the object's own turn and scale, leads
    // to the object's new place. exchange gives the old place of the bone and stores the new one
    // in one go.
    object()->setWorldPosition(object()->toWorld() *
                               (bone->position() - std::exchange(before, bone->position())));
    // The object has made the step, so the bone gives it up; otherwise it would count twice.
    bone->setPosition({});
  }
};
REGISTER_CLASS(Walker)

TEST_F(Poses, MayMoveTheWholeFigureByTheirRoot) {
  add("Up", lift(0, 10, 1));
  figure->setRotation(Quat::euler({0, 0, 90}));
  figure->add<Walker>();
  animator->play("Up");
  play(0.5f);
  expectNear(figure->position(), {-5, 0, 0});
  expectNear(arm->worldPosition(), {-5, 0, 0});
}

// Expressions have nothing between them; how far the mouth opens follows the weight of its layer.
TEST_F(Poses, ChangeTheFace) {
  const std::unique_ptr<Look> skin = lookOf(R"({"draw": "figure", "values": {"_Face": 0, "_Mouth": 0}})");
  const auto face = [&](float number, const char* value) {
    Motion* motion = lift(0, 0, 1);
    motion->values = {{"face", value, {number}}};
    return motion;
  };
  add("Calm", face(1, "_Face"));
  add("Angry", face(3, "_Face"));
  add("Ah", face(1, "_Mouth"));
  controller.layers = {1, 0};
  auto* renderer = create("face", hand)->add<MeshRenderer>();
  Material* material = Material::make(skin.get());
  renderer->materials = {material};

  animator->play("Calm");
  animator->play("Ah", 1);
  EXPECT_EQ(material->number("_Face"), 1);
  EXPECT_EQ(material->number("_Mouth"), 0);
  animator->setLayerWeight(1, 0.25f);
  animator->crossFade("Angry", 0.2f);
  play(0.08f);
  EXPECT_EQ(material->number("_Face"), 1);
  EXPECT_EQ(material->number("_Mouth"), 0.25f);
  // At 0.08 s of the 0.2 s fade the face is still 1, at 0.14 s it is 3; a mixture in between would
  // be some other face.
  play(0.06f);
  EXPECT_EQ(material->number("_Face"), 3);
  animator->drive(*controller.state("Calm")->motion, 0);
  playFrame();
  EXPECT_EQ(material->number("_Face"), 1);
  destroy(material);
}

// --- The stored form

TEST(Motions, SurviveTheWayThroughTheirBytes) {
  Motion motion;
  motion.length = 1.5f;
  motion.frameRate = 24;
  motion.loop = true;
  motion.tracks = {{"Bip001 Head", {{1, 2, 3}}, {Quat::euler({10, 20, 30}), {}}, {{2, 2, 2}}},
                   {"root", {}, {}, {}}};
  motion.values = {{"face", "_Face", {0, 2, 1}}};
  const std::string bytes = motion.bytes();
  const auto read = Motion::open({"Wave", bytes});
  ASSERT_TRUE(read);
  const auto& again = static_cast<Motion&>(*read);
  EXPECT_EQ(again.length, 1.5f);
  EXPECT_EQ(again.frameRate, 24);
  EXPECT_TRUE(again.loop);
  ASSERT_EQ(again.tracks.size(), 2u);
  BonePlace place;
  again.placeAt(again.tracks[0], 0, place);
  EXPECT_EQ(place.position, (Vec3{1, 2, 3}));
  EXPECT_LT(angleBetween(place.rotation, Quat::euler({10, 20, 30})), 0.1f);
  // Numbers aren't mixed: between two keys it is a plain 2.
  EXPECT_EQ(again.numberAt(again.values[0], 0.8f), 2);

  // Cut off or changed anywhere, it is refused or harmless.
  for (size_t size = 0; size < bytes.size(); ++size)
    EXPECT_FALSE(Motion::open({"Cut", std::string_view(bytes).substr(0, size)})) << size;
  // The fixed seed makes a failure repeatable. One to four bytes are overwritten in each copy, and
  // if it still opens, its tracks must be readable, too.
  random::seed(1);
  for (int i = 0; i < 5000; ++i) {
    std::string forged = bytes;
    for (int changes = random::inclusive(1, 4); changes > 0; --changes)
      forged[static_cast<size_t>(random::below(0, static_cast<int32_t>(forged.size())))] =
          static_cast<char>(random::inclusive(0, 255));
    if (const auto survivor = Motion::open({"Forged", forged}))
      for (const Motion::Track& track : static_cast<Motion&>(*survivor).tracks)
        static_cast<Motion&>(*survivor).placeAt(track, 0.5f, place);
  }
}

// --- What poses after the animators

TEST(Constraints, AimAtTheirSourcesAndComeBack) {
  Lifecycle::reset();
  time::reset();
  SceneObject* lamp = create("Lamp");
  lamp->setRotation(Quat::euler({0, 0, 20}));
  auto* aim = lamp->add<AimConstraint>();
  SceneObject *left = create("Left"), *right = create("Right");
  left->setPosition({-1, 0, 3});
  right->setPosition({1, 0, 3});
  aim->aim = {0, 1, 0};
  aim->up = {0, 0, 1};
  aim->sources = {{left, 1}, {right, 1}};
  aim->active = true;
  playFrame();
  expectNear(lamp->up(), {0, 0, 1});
  aim->sources[0].weight = 0;
  playFrame();
  expectNear(lamp->up(), normalized(Vec3{1, 0, 3}));
  aim->sources.clear();
  lamp->setRotation({});
  playFrame();
  // Without sources it goes back to the turn it had before it aimed, not to the one just set.
  EXPECT_LT(angleBetween(lamp->rotation(), Quat::euler({0, 0, 20})), 0.1f);
}

TEST(Constraints, TurnAsFarAsTheyMay) {
  const struct {
    const char* what;
    std::function<void(AimConstraint&)> set;
    Vec3 angles;
  } cases[] = {
      {"all the way", [](AimConstraint&) {}, {0, 90, 0}},
      {"a third", [](AimConstraint& a) { a.weight = 1.0f / 3; }, {0, 30, 0}},
      {"beside it",
       [](AimConstraint& a) {
         a.offset = {0, 10, 0};
       },
       {0, 100, 0}},
      {"locked", [](AimConstraint& a) { a.freezeX = a.freezeY = a.freezeZ = true; }, {0, 0, 0}},
      {"about x alone", [](AimConstraint& a) { a.freezeY = true; }, {0, 0, 0}},
      {"off: others may turn it", [](AimConstraint& a) { a.active = false; }, {0, 45, 0}},
  };
  for (const auto& c : cases) {
    Lifecycle::reset();
    SceneObject *head = create("Head"), *goal = create("Goal");
    goal->setPosition({5, 0, 0});
    auto* aim = head->add<AimConstraint>();
    aim->sources = {{goal, 1}};
    aim->active = true;
    c.set(*aim);
    // An active constraint overwrites these 45 degrees and reckons from the rest of 0: a third of
    // the way to 90 is 30, not 60.
    head->setRotation(Quat::euler({0, 45, 0}));
    playFrame();
    EXPECT_LT(angleBetween(head->rotation(), Quat::euler(c.angles)), 0.1f) << c.what;
  }
}

// Takes the place in the world, so that joints can be written down in one space though each hangs
// on its parent.
SceneObject* boneAt(const char* name, SceneObject* parent, const Vec3& place) {
  SceneObject* bone = create(name, parent);
  bone->setWorldPosition(place);
  return bone;
}

TEST(Limbs, ReachForTheirTargetsAsFarAsTheyGo) {
  Lifecycle::reset();
  time::reset();
  SceneObject* figure = create("Figure");
  SceneObject* spine = boneAt("Bip001 Spine", figure, {0, 1, 0});
  SceneObject* arm = boneAt("Bip001 L UpperArm", spine, {0, 1.4f, 0});
  SceneObject* elbow = boneAt("Bip001 L Forearm", arm, {0, 1.1f, 0.02f});
  SceneObject* hand = boneAt("Bip001 L Hand", elbow, {0, 0.8f, 0});
  auto* limbs = figure->add<Limbs>();
  EXPECT_FALSE(limbs->isComplete());
  SceneObject* cup = create("Cup");
  cup->setPosition({0.2f, 1.2f, 0.3f});
  limbs->target(Limbs::Part::LeftHand) = {cup, 1, 0};
  limbs->target(Limbs::Part::LeftFoot) = {cup, 1, 0};  // it has none
  playFrame();
  expectNear(hand->worldPosition(), cup->position(), 5e-3f);
  expectNear(arm->worldPosition(), {0, 1.4f, 0});
  EXPECT_NEAR(length(hand->worldPosition() - elbow->worldPosition()), 0.3f, 2e-3f);
  cup->setPosition({0, 1.4f, 5});
  playFrame();
  expectNear(normalized(hand->worldPosition() - arm->worldPosition()), {0, 0, 1}, 0.02f);

  const Quat open = Quat::euler({0, 0, 80});
  cup->setPosition({0, 1.2f, 0.3f});
  cup->setRotation(open);
  // Back to the hanging pose, from which the weights below are reckoned: 0.5 brings the hand half
  // of the way, 0.25 turns it by 20 of the cup's 80 degrees.
  for (SceneObject* bone : {arm, elbow, hand}) bone->setRotation({});
  const Vec3 hanging = hand->worldPosition();
  limbs->target(Limbs::Part::LeftHand) = {cup, 0.5f, 0.25f};
  playFrame();
  expectNear(hand->worldPosition(), lerp(hanging, cup->position(), 0.5f), 5e-3f);
  EXPECT_NEAR(angleBetween(hand->worldRotation(), Quat{}), 20, 0.1f);
  boneAt("Bip001 Head", spine, {0, 1.6f, 0});
  SceneObject* enemy = create("Enemy");
  enemy->setPosition({3, 1, 0});
  limbs->targets = {};
  limbs->target(Limbs::Part::Body) = {enemy, 0.5f, 0};
  playFrame();
  expectNear(spine->worldPosition(), {0, 1, 0});
  // The enemy is straight to the side, 90 degrees from up; the weight of a half leans the spine by
  // 45.
  expectNear(spine->up(), normalized(Vec3{1, 1, 0}));

  limbs->setEnabled(false);
  for (SceneObject* bone : {spine, arm, elbow, hand}) bone->setRotation({});
  playFrame();
  expectNear(hand->worldPosition(), hanging);
}

TEST(Springs, HangSwingAndKeepClear) {
  Lifecycle::reset();
  time::reset();
  SceneObject* figure = create("Figure");
  SceneObject* tail = create("Tail", figure);
  tail->setPosition({0, 1, 0});
  auto* springs = figure->add<SpringBones>();
  springs->bones = {{tail, {0, -0.3f, 0}}};
  const auto tip = [&] { return tail->toWorld() * Vec3{0, -0.3f, 0}; };
  const auto wait = [](int frames) {
    for (; frames > 0; --frames) playFrame();
  };
  wait(60);
  expectNear(tip(), {0, 0.7f, 0});
  for (int i = 0; i < 10; ++i) {
    // At 0.08 m a frame the tail follows with a lag; the jump of 50 m further down must not swing
    // it at all.
    figure->setPosition({0, 0, 0.08f * static_cast<float>(i + 1)});
    playFrame();
  }
  EXPECT_LT(tip().z, figure->position().z - 0.05f);  // lags behind
  EXPECT_NEAR(length(tip() - tail->worldPosition()), 0.3f, 1e-3f);
  figure->setPosition({50, 0, 0});  // put elsewhere: nothing whips
  playFrame();
  expectNear(tip(), {50, 0.7f, 0}, 0.01f);

  auto* leg = create("Leg", figure)->add<SpringCollider>();
  // The resting tip at (0, 0.7, 0) lies inside this ball, 0.03 m from its middle, so it must be
  // pushed out to the radius, less 5 mm of slack.
  leg->center = {0, 0.72f, 0.02f};
  leg->radius = 0.1f;
  springs->colliders = {leg};
  wait(120);
  EXPECT_GT(length(tip() - figure->toWorld() * leg->center), 0.095f);
  // Switched off, the tail hangs as at rest at once, without a frame in between.
  springs->setEnabled(false);
  expectNear(tip(), {50, 0.7f, 0});
}

}  // namespace
}  // namespace engine
