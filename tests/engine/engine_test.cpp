/*
 * Plays frames of a small scene in which whatever moves or is called appends a word to one shared
 * string, then compares that string with the expected order. Components write from their callbacks
 * and routines, place watchers when physics or a pose moves their object. The string is cleared
 * once the scene stands, so that only the frame itself is told.
 */
#include <gtest/gtest.h>

#include "engine/model/aim_constraint.h"
#include "engine/model/animator.h"
#include "engine/model/limbs.h"
#include "engine/model/spring_bones.h"
#include "engine/object/scenes.h"
#include "engine/physics/collider.h"
#include "engine/physics/rigid_body.h"
#include "engine/time/time.h"
#include "engine/time/time_control.h"
#include "engine/timeline/timeline_player.h"
#include "support/frames.h"

namespace engine {
namespace {

std::string story;  // what happened in a frame, in order

// Registers itself by reference, so it has to stay where it was built and outlive the frames it
// listens to.
struct MoveTeller final : PlaceWatcher {
  const char* word;
  MoveTeller(SceneObject* of, const char* word) : word(word) {
    of->watchPlace(*this);
    of->toWorld();  // told of the next change
  }
  void placeChanged() override { story += std::string(word) + " "; }
};

class Chronicler : public Component {
  CLASS(Chronicler, Component)
  void onPhysicsStep() override {
    story += "step ";
    // Inside a step the delta is the step's length, even when the frame is longer, as with the 2.5
    // steps below.
    EXPECT_EQ(time::delta(), time::kPhysicsStep);
  }
  void onTriggerBegin(Collider&) override { story += "touch "; }
  void onFrame() override { story += "frame "; }
  void onLateFrame() override { story += "late "; }
  void OnLater() { story += "later "; }
  static Routine waitForStep() {
    co_await nextPhysicsStep();
    story += "stepped ";
  }
  static Routine waitForFrame() {
    co_await nextFrame();
    story += "routine ";
  }
};
REGISTER_CLASS(Chronicler)

class Lamp : public Component {
  CLASS(Lamp, Component)
  void onShown() override { story += "timeline "; }
};
REGISTER_CLASS(Lamp)

SceneObject* at(const char* name, const Vec3& place, SceneObject* parent = nullptr) {
  SceneObject* object = create(name, parent);
  object->setPosition(place);
  return object;
}

TEST(Frames, GoFromRulesToPosesToTheEye) {
  Lifecycle::reset();
  time::reset();
  // A body falls in a zone.
  SceneObject* body = at("Body", {0, 5, 0});
  body->add<BoxCollider>();
  body->add<RigidBody>();
  // The zone overlaps the body from the start, so the very first step already reports the touch.
  at("Zone", {0, 5, 0})->add<BoxCollider>()->trigger = true;
  auto* chronicler = body->add<Chronicler>();
  chronicler->start(Chronicler::waitForStep());
  chronicler->start(Chronicler::waitForFrame());
  chronicler->callLater(&Chronicler::OnLater, 0);

  // A timeline lights a lamp.
  Timeline scene;
  scene.length = 1;
  scene.tracks = {{TrackKind::Activation, "Lamps", "Lamp", {{.start = 0, .length = 1}}}};
  SceneObject* stage = create("Stage");
  // The stage stays hidden while it is put together, so the player has its timeline by the time it
  // is shown. No call to play() follows.
  stage->setActive(false);
  SceneObject* lamp = create("Lamp", stage);
  // Hidden as well, so that onShown() comes only when the timeline's track turns the lamp on.
  lamp->setActive(false);
  lamp->add<Lamp>();
  stage->add<TimelinePlayer>()->timeline = &scene;
  stage->setActive(true);

  // A figure nods, leans toward a goal, looks at it, and its hair hangs down.
  SceneObject *figure = create("Figure"), *goal = at("Goal", {3, 0, 0});
  SceneObject *head = create("head", figure), *spine = create("Bip001 Spine", figure);
  at("Bip001 Head", {0, 1, 0}, spine);
  SceneObject *eye = create("eye", figure), *hair = create("hair", figure);
  Motion nod;
  nod.length = 1;
  nod.tracks = {{"head", {{0, 1, 0}, {0, 2, 0}}, {}, {}}};
  Controller controller;
  controller.states = {{"Nod", &nod, ""}};
  auto* animator = figure->add<Animator>();
  animator->controller = &controller;
  animator->play("Nod");
  figure->add<Limbs>()->target(Limbs::Part::Body) = {goal, 1, 0};
  auto* aim = eye->add<AimConstraint>();
  aim->sources = {{goal, 1}};
  aim->active = true;
  figure->add<SpringBones>()->bones = {{hair, {0.3f, 0, 0}}};

  [[maybe_unused]] const MoveTeller moves[] = {
      {body, "fall"}, {head, "animator"}, {spine, "limbs"}, {eye, "aim"}, {hair, "hair"}};
  story.clear();
  playFrame(time::kPhysicsStep);
  EXPECT_EQ(story, "step fall touch stepped frame routine later timeline animator limbs aim hair late ");

  // Between two steps nobody moves: what is drawn is the place itself.
  const Vec3 place = body->worldPosition();
  // The first frame used up its one step, so this half runs none and is kept. With the 2.5 of the
  // next frame it makes the three steps expected below.
  playFrame(time::kPhysicsStep / 2);
  EXPECT_EQ(body->worldPosition(), place);
  story.clear();
  playFrame(time::kPhysicsStep * 2.5f);
  EXPECT_TRUE(story.starts_with("step fall step fall step fall frame ")) << story;
  // The timeline, motion, controller and watchers are locals that the objects refer to, so the
  // objects have to go first.
  Lifecycle::reset();
}

}  // namespace
}  // namespace engine
