// Hooks, routines and delayed calls do anything to anybody; whatever they do, everybody must hear of it in
// order, and the tree must agree with what it heard.

#include <gtest/gtest.h>

#include "engine/math/random.h"
#include "engine/object/scenes.h"
#include "engine/time/time_control.h"
#include "support/frames.h"

namespace engine {
namespace {

// Refs turn null when their object goes, so the list may hold dead entries until doAnything()
// clears them out.
std::vector<Ref<SceneObject>> objects;
int32_t depth = 0;  // of hooks inside hooks

void doAnything();
// Gives 0 to count - 1. The result serves as an index, so count itself must not come up.
int32_t pick(int32_t count) { return random::below(0, count); }

// Checks the order of its own hooks.
class Meddler : public Component {
  CLASS(Meddler, Component)
  enum class Stage { Made, Hidden, Shown, Ended } stage = Stage::Made;
  bool started = false;

  // Hidden stands both for not yet shown and for no longer shown. That is why onFirstShown()
  // leaves the stage as it is, and why onDestroyed() is accepted only after onHidden() if the
  // component was shown.
  void onCreated() override { pass(Stage::Made, Stage::Hidden); }
  void onFirstShown() override { pass(Stage::Hidden, Stage::Hidden); }
  void onShown() override { pass(Stage::Hidden, Stage::Shown); }
  void onStarted() override {
    EXPECT_FALSE(std::exchange(started, true));
    pass(Stage::Shown, Stage::Shown);
  }
  void onHidden() override { pass(Stage::Shown, Stage::Hidden); }
  void onDestroyed() override { pass(Stage::Hidden, Stage::Ended); }
  void onEarlyFrame() override { step(); }
  void onPhysicsStep() override { step(); }
  void onFrame() override { step(); }
  void onLateFrame() override { step(); }
  // Target of the delayed calls. It may come while the component is hidden or not yet started, but
  // not after its end.
  void call() {
    EXPECT_NE(stage, Stage::Ended);
    doAnything();
  }

 private:
  // The stage changes before doAnything(), which may set off further hooks of this same component;
  // they would otherwise check against the old stage.
  void pass(Stage from, Stage to) {
    EXPECT_EQ(stage, from);
    stage = to;
    doAnything();
  }
  void step() {
    EXPECT_TRUE(started);
    pass(Stage::Shown, Stage::Shown);
  }
};
REGISTER_CLASS(Meddler)

struct Scope {
  // A destructor also runs when a routine is stopped halfway, so the meddling reaches into the
  // stopping itself.
  ~Scope() { doAnything(); }
};

// Begins at the given kind and goes through the later ones: work(4) waits for a whole work(5),
// then takes kind 5 itself. The inner routine starts past kind 4, so the nesting ends there.
Routine work(int32_t kind) {
  const Scope scope;
  for (; kind < 6; ++kind) {
    if (kind == 0) co_await nextFrame();
    if (kind == 1) co_await seconds(0.03f);
    if (kind == 2) co_await nextPhysicsStep();
    if (kind == 3) co_await endOfFrame();
    if (kind == 4) co_await work(5);
    if (kind == 5)
      co_await until([] {
        doAnything();
        return pick(2) == 0;
      });
    doAnything();
  }
}

// May be null, as the list can be empty or the chosen object gone.
SceneObject* anyObject() {
  return objects.empty() ? nullptr
                         : objects[static_cast<size_t>(pick(static_cast<int32_t>(objects.size())))].get();
}

void doAnything() {
  // Hooks call this again from inside, so the depth is limited to five levels; a third of the
  // calls do nothing.
  if (depth > 4 || pick(3) == 0) return;
  ++depth;
  // Thirty draws may hit the same object twice or a dead entry, so fewer than thirty may go.
  if (objects.size() > 60) {
    for (int32_t i = 0; i < 30; ++i) destroy(anyObject());
    std::erase_if(objects, [](const auto& object) { return !object; });
  }
  const Ref<SceneObject> object = anyObject(), other = anyObject();
  const Ref<Meddler> meddler = object ? object->get<Meddler>() : nullptr;
  const bool yes = pick(2) == 0;
  // The range keeps null pointers out of the cases: without an object only 0 and 1 can come up,
  // with one 0 to 8, and the cases from 9 on need a Meddler.
  switch (pick(meddler ? 18 : object ? 9 : 2)) {
    case 0: objects.push_back(create("made", other)); break;
    case 1: scenes::load(""); break;
    case 2: objects.push_back(instantiate(object, yes ? other : nullptr, pick(2) == 0)); break;
    case 3:
    case 4: object->setActive(yes); break;
    case 5: object->setParent(yes ? other : nullptr); break;
    case 6: object->setSiblingIndex(1); break;
    case 7: object->add<Meddler>(); break;
    case 8: destroy(object); break;
    case 9: destroy(meddler); break;
    case 10: meddler->setEnabled(yes); break;
    case 11: meddler->start(work(pick(6))); break;
    case 12: meddler->startWith(other, work(pick(6))); break;
    case 13: meddler->restart("slot", work(pick(6))); break;
    case 14: meddler->stopRoutines(); break;
    case 15: meddler->callLater(&Meddler::call, yes ? 0.0f : 0.03f); break;
    case 16: meddler->cancelLater(&Meddler::call); break;
    case 17: meddler->getInParents<Meddler>()->object()->setActive(yes); break;
  }
  --depth;
}

// Parent and scene come from the walk downwards, so each object's own links are compared with the
// way it was reached.
void check(const SceneObject& object, const SceneObject* parent, const Scene* scene) {
  EXPECT_TRUE(object.isAlive());
  EXPECT_EQ(object.parent(), parent);
  EXPECT_EQ(object.scene(), scene);
  EXPECT_EQ(object.active(), object.activeSelf() && (!parent || parent->active()));
  for (const Meddler* meddler : object.getAll<Meddler>()) {
    EXPECT_EQ(meddler->isShown(), object.active() && meddler->enabled());
    // Between frames no hook is under way, so a living Meddler must rest in one of these two
    // stages.
    EXPECT_EQ(meddler->stage, meddler->isShown() ? Meddler::Stage::Shown : Meddler::Stage::Hidden);
  }
  for (size_t i = 0; i < object.childCount(); ++i) check(*object.childAt(i), &object, scene);
}

TEST(AnyHook, MayDoAnythingToAnybody) {
  // Each seed replays the same choices. The loop ends after the first seed that fails, and the
  // trace names it.
  for (uint32_t seed = 1; seed <= 200 && !testing::Test::HasFailure(); ++seed) {
    SCOPED_TRACE(seed);
    random::seed(seed);
    Lifecycle::reset();
    Lifecycle::setSceneBuilder([](const std::string&) { return std::vector<SceneObject*>(); });
    time::reset();
    for (int32_t frame = 0; frame < 60; ++frame) {
      // These calls come from outside the hooks; playFrame() then adds those from within.
      for (int32_t i = 0; i < 10; ++i) doAnything();
      playFrame();
      for (const Scene* scene : Lifecycle::allScenes())
        for (const SceneObject* root : scene->roots()) check(*root, nullptr, scene);
    }
    Lifecycle::quit();
    EXPECT_EQ(Routines::running(), 0);
    for (const Scene* scene : Lifecycle::allScenes()) EXPECT_TRUE(scene->roots().empty());
    objects.clear();
  }
  Lifecycle::reset();
}

}  // namespace
}  // namespace engine
