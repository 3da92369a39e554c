/*
 * Tests the life of objects, mostly by a story: components write a mark for each hook into one
 * shared string, and the tests compare all of it, so order counts as much as presence. A mark can
 * set off a reaction, which lets a test change the tree from inside a hook. told() hands the story
 * over and empties it, so each comparison covers what happened since the last. Copies, routines,
 * callbacks and places are checked by their state.
 */
#include <gtest/gtest.h>

#include "engine/object/content.h"
#include "engine/object/scenes.h"
#include "engine/time/time.h"
#include "engine/time/time_control.h"
#include "support/frames.h"

namespace engine {
namespace {

std::string story;                                       // what happened, in order
std::map<std::string, std::function<void()>> reactions;  // to parts of the story, such as "a?"

// The mark is written before its reaction runs, so whatever the reaction causes stands behind it
// in the story.
void tell(const std::string& part) {
  story += part + " ";
  if (const auto reaction = reactions.find(part); reaction != reactions.end()) reaction->second();
}

// Marks are the object's name and a sign: + created, 1 first shown, ! shown, s started, ? hidden,
// - destroyed.
class Witness : public Component {
  CLASS(Witness, Component)
  Ref<Witness> friendOfMine;
  std::vector<Ref<SceneObject>> things;
  int32_t number = 3;
  Event<> called;
  // ACopyPointsIntoItself expects these fields in a copy. answered is not among them, as it
  // records the calls that one instance received.
  FIELDS(friendOfMine, things, number, called)

  int32_t answered = 0;

  void OnAnswer(int32_t value) { answered = value; }
  OPERATIONS(OnAnswer)

  void onCreated() override { tell(object()->name + "+"); }
  void onFirstShown() override { tell(object()->name + "1"); }
  void onShown() override { tell(object()->name + "!"); }
  void onStarted() override { tell(object()->name + "s"); }
  void onHidden() override { tell(object()->name + "?"); }
  void onDestroyed() override { tell(object()->name + "-"); }
};
REGISTER_CLASS(Witness)

class Stepper : public Witness {
  // Adds e for the early frame and f for the frame; the stories of plain witnesses stay free of
  // them.
  CLASS(Stepper, Witness)
  void onEarlyFrame() override { tell(object()->name + "e"); }
  void onFrame() override { tell(object()->name + "f"); }
};
REGISTER_CLASS(Stepper)

Routine everyFrame() {
  // Ticks at once when started and then after each wait. It has no end of its own, so something
  // else must stop it.
  for (;; co_await nextFrame()) story += "tick ";
}

class Objects : public testing::Test {
 protected:
  void SetUp() override {
    Lifecycle::reset();
    time::reset();
    story.clear();
    reactions.clear();
  }
  void TearDown() override {
    // Reactions hold references to locals of the finished test, and the reset may still run hooks,
    // so they must go first.
    reactions.clear();
    Lifecycle::reset();
  }

  static void frame() { playFrame(); }

  static Witness* witness(const char* name, SceneObject* parent = nullptr) {
    return create(name, parent)->add<Witness>();
  }
  static std::string told() { return std::exchange(story, {}); }
};

TEST_F(Objects, HooksComeInTheirOrder) {
  Witness* a = witness("a");
  Witness* b = witness("b", a->object());
  // Creation and showing happen inside add(), while the start waits for the next frame.
  EXPECT_EQ(told(), "a+ a1 a! b+ b1 b! ");
  a->object()->setActive(false);
  // Hiding goes from the children up, showing from the parent down.
  EXPECT_EQ(told(), "b? a? ");
  a->object()->setActive(true);
  EXPECT_EQ(told(), "a! b! ");
  frame();
  EXPECT_EQ(told(), "as bs ");
  const Ref<Witness> ref = b;
  destroy(a->object());
  // The whole tree is hidden before the first part of it is destroyed.
  EXPECT_EQ(told(), "b? a? b- a- ");
  EXPECT_EQ(ref, nullptr);
  destroy(a->object());
  EXPECT_EQ(told(), "");
}

TEST_F(Objects, HooksMayHideAndDestroyWhoeverTheyLike) {
  Witness* parent = witness("p");
  Witness* a = witness("a", parent->object());
  Witness* b = witness("b", parent->object());
  parent->object()->setActive(false);
  told();
  reactions["a!"] = [&] { b->object()->setActive(false); };
  parent->object()->setActive(true);
  EXPECT_EQ(told(), "p! a! ");  // b was hidden before its turn, so it hears of neither
  // The parent goes while a is still being hidden. a has had its ? already and b was hidden
  // before, so only p gets one; then the ends come, last child first.
  reactions["a?"] = [&] { destroy(parent->object()); };
  a->object()->setActive(false);
  EXPECT_EQ(told(), "a? p? b- a- p- ");
  EXPECT_EQ(scenes::findOfType<Witness>(), nullptr);
  frame();
}

TEST_F(Objects, TheEndComesOnceAndLeavesNothing) {
  Witness* a = witness("a");
  // Destroying it again adds no second end, and the routine does not run: everyFrame() would have
  // written a tick at once.
  reactions["a?"] = [a] {
    destroy(a);
    a->start(everyFrame());
  };
  reactions["a-"] = [a] {
    destroy(a);
    destroy(a->object());
  };
  told();
  destroy(a);  // the component alone
  EXPECT_EQ(told(), "a? a- ");

  Witness* parent = witness("p");
  Witness* b = witness("b", parent->object());
  Witness* c = witness("c");
  // Neither moving a dying object among its siblings nor keeping it across scenes may bring it
  // back into the tree.
  reactions["b?"] = [b] { b->object()->setSiblingIndex(0); };
  reactions["c?"] = [c] { scenes::keepAcrossScenes(c->object()); };
  destroy(b->object());
  destroy(c->object());
  EXPECT_EQ(parent->object()->childCount(), 0u);
  EXPECT_EQ(scenes::find("c"), nullptr);
  told();
  frame();
  // b and c went before their first frame, so only p starts.
  EXPECT_EQ(told(), "ps ");
}

TEST_F(Objects, NobodyStepsBeforeItsStart) {
  create("a")->add<Stepper>();
  SceneObject* b = create("b")->add<Stepper>()->object();
  // b is hidden before its first frame and has not started when the reactions begin.
  b->setActive(false);
  frame();
  told();
  reactions["ae"] = [b] {
    b->setActive(true);
    b->setActive(false);
  };
  // b is shown in the middle of the frame but gets no bf in it. In the next frame bs comes ahead
  // of all steps, and only then do be and bf follow.
  reactions["af"] = [b] { b->setActive(true); };
  frame();
  reactions.clear();
  frame();
  EXPECT_EQ(told(), "ae b! b? af b! bs ae be af bf ");
}

TEST_F(Objects, AScenesHooksFindAllOfIt) {
  Lifecycle::setSceneBuilder([](const std::string&) -> std::optional<std::vector<SceneObject*>> {
    // The scene uses neither assets nor templates, so both lookups may answer null.
    struct : ContentSource {
      Asset* asset(std::string_view, std::string_view) override { return nullptr; }
      SceneObject* templateRoot(std::string_view) override { return nullptr; }
    } nothing;
    std::vector<ContentError> errors;
    return buildScene(Json::parse(R"({"objects": [
        {"name": "a", "components": [{"class": "Witness"}]},
        {"name": "b", "active": false, "components": [{"class": "Witness"}], "children": [
          {"name": "c", "components": [{"class": "Witness"}]}]}]})"),
                      nothing, errors);
  });
  const SceneLoadPtr load = scenes::load("next");
  // b is inactive in the scene, yet a can find it while being created. Switching it on there puts
  // the showing of b and c before that of a, and the starts follow the same order.
  reactions["a+"] = [] { scenes::find("b")->setActive(true); };
  // The load must not count as done while the starts are still running.
  reactions["cs"] = [&load] { EXPECT_FALSE(load->done()); };
  frame();
  frame();
  EXPECT_EQ(told(), "a+ b+ c+ b1 b! c1 c! a1 a! bs cs as ");
  EXPECT_TRUE(load->done());

  scenes::load("next");
  reactions.clear();
  // The old scene is hidden as a whole before its first object is destroyed, so c can still be
  // found here.
  reactions["a?"] = [] { EXPECT_TRUE(scenes::find("c")); };
  reactions["a-"] = [] { witness("late"); };  // ends with the scene it was made in
  frame();
  frame();
  // The late object goes through showing, hiding and its end before the new a is created. This
  // time nobody wakes b, so b and c are created but not shown.
  EXPECT_EQ(told(), "a? c? b? a- late+ late1 late! c- b- late? late- a+ b+ c+ a1 a! as ");

  scenes::keepAcrossScenes(witness("kept")->object());
  told();
  reactions.clear();
  // Even an object made by the last hook of quit() is taken down before quit() returns.
  reactions["kept-"] = [] { witness("late"); };
  Lifecycle::quit();
  EXPECT_EQ(told(), "a? kept? a- c- b- kept- late+ late1 late! late? late- ");
}

TEST_F(Objects, MovingInTheTreeKeepsTheLook) {
  SceneObject* parent = create("p");
  parent->setPosition({3, 4, 0});
  parent->setScale({2, 2, 2});
  parent->setRotation(Quat::euler({0, 0, 90}));
  SceneObject* mirrored = create("m");
  mirrored->setScale({-1, 1, 1});
  // The parent is moved, turned by 90 degrees and doubled in size, so the local values must change
  // to keep the world ones: (1, 0, 0) still lands at x = -1, mirrored as before.
  mirrored->setParent(parent);
  const Vec3 side = mirrored->toWorld() * Vec3{1, 0, 0};
  EXPECT_NEAR(side.x, -1, 1e-5f);
  EXPECT_NEAR(side.y, 0, 1e-5f);
}

TEST_F(Objects, CallbacksOfNobodyAreNone) {
  Witness* nobody = nullptr;
  EXPECT_FALSE(Callback<void(int32_t)>(nobody, &Witness::OnAnswer));
  // Wrapping an empty callback must give an empty one, not a wrapper that looks callable.
  EXPECT_FALSE(Callback<void(int32_t)>(Callback<void()>()));
  Witness* a = witness("a");
  const Callback<void(int32_t)> plain(Callback<void()>(a, &Witness::onShown));
  EXPECT_TRUE(plain);
  destroy(a);
  // The wrapper follows the target of the callback inside it and turns empty when that is
  // destroyed.
  EXPECT_FALSE(plain);
}

TEST_F(Objects, ACopyPointsIntoItself) {
  Witness* a = witness("a");
  Witness* b = witness("b", a->object());
  Witness* outside = witness("o");
  a->friendOfMine = b;
  // Three cases in one list: an object inside the copied tree, one outside it, and null.
  a->things = {b->object(), outside->object(), nullptr};
  a->number = 7;
  a->called.add(b, &Witness::OnAnswer, 5);
  a->called.add(outside, &Witness::OnAnswer, 6);
  told();

  // With false as the last argument the copy is created but not shown, hence no ! in the story.
  SceneObject* copy = instantiate(a->object(), nullptr, false);
  EXPECT_EQ(told(), "a(Clone)+ b+ ");
  auto* c = copy->get<Witness>();
  Witness* innerCopy = copy->child("b")->get<Witness>();
  EXPECT_EQ(c->friendOfMine, innerCopy);
  EXPECT_EQ(c->things[0], innerCopy->object());
  EXPECT_EQ(c->things[1], outside->object());
  EXPECT_EQ(c->things[2], nullptr);
  EXPECT_EQ(c->number, 7);
  // The listeners are redirected like the fields: 5 reaches the inner copy and not the original b,
  // while 6 still goes to the object outside.
  c->called();
  EXPECT_EQ(innerCopy->answered, 5);
  EXPECT_EQ(b->answered, 0);
  EXPECT_EQ(outside->answered, 6);
}

TEST_F(Objects, RoutinesEndWithTheirHost) {
  Witness* a = witness("a");
  int32_t steps = 0;
  bool cleaned = false;
  // Its destructor tells that the routine's locals were really cleaned up, not just left waiting.
  struct Guard {
    bool& flag;
    ~Guard() { flag = true; }
  };
  // State comes in as parameters, since captures of a coroutine lambda live in the lambda object
  // and not in the coroutine's frame.
  const auto count = [](int32_t& counter, bool& flag) -> Routine {
    const Guard guard{flag};
    for (;;) {
      ++counter;
      co_await nextFrame();
    }
  };
  const RoutineHandle running = a->start(count(steps, cleaned));
  // start() runs the routine up to its first wait, which makes one step; two frames then make it
  // three.
  EXPECT_EQ(steps, 1);
  frame();
  frame();
  EXPECT_EQ(steps, 3);
  a->object()->setActive(false);
  EXPECT_FALSE(running);
  EXPECT_TRUE(cleaned);
  // Showing the object again does not bring the routine back.
  a->object()->setActive(true);
  frame();
  EXPECT_EQ(steps, 3);
  a->object()->setActive(false);
  // On a hidden host not even the first stretch runs, so the handle is empty and the count stays
  // at 3.
  EXPECT_FALSE(a->start(count(steps, cleaned)));
  EXPECT_EQ(steps, 3);
}

TEST_F(Objects, ARoutineMayEndWithAnotherObject) {
  Witness* a = witness("a");
  Witness* b = witness("b");
  // The routine is started by a but bound to b, so it ends when b is hidden although a stays
  // shown.
  const RoutineHandle running = a->startWith(b, everyFrame());
  EXPECT_TRUE(running);
  b->object()->setActive(false);
  EXPECT_FALSE(running);
  EXPECT_FALSE(a->startWith(b, everyFrame()));
  b->object()->setActive(true);
  a->startWith(b, everyFrame());
  destroy(b);
  EXPECT_EQ(Routines::running(), 0);
}

TEST_F(Objects, ARoutineMayStopItselfAndItsParts) {
  Witness* a = witness("a");
  RoutineHandle handle;
  std::string order;
  struct Fn {
    static Routine inner(std::string& o) {
      o += "i";
      // Even a wait of zero seconds gives up control. Without it outer() would reach h.stop()
      // before start() has returned the handle.
      co_await seconds(0);
      o += "j";
    }
    static Routine outer(std::string& o, RoutineHandle& h) {
      co_await inner(o);
      o += "o";
      h.stop();
      o += "p";  // the running stretch goes on to its next wait
      co_await nextFrame();
      o += "never";
    }
  };
  handle = a->start(Fn::outer(order, handle));
  EXPECT_EQ(order, "i");
  // More frames than the routine needs, so that the last letters would show up if stop() had
  // failed.
  for (int32_t i = 0; i < 4; ++i) frame();
  EXPECT_EQ(order, "ijop");
  EXPECT_EQ(Routines::running(), 0);
}

TEST_F(Objects, DelayedCallsSurviveHiding) {
  class Caller : public Witness {
   public:
    void first() { story += "first "; }
    virtual void second() { story += "second "; }
  };
  Witness* a = witness("a");
  told();
  // The hook methods serve as plain call targets here: a- in the story means that the call came,
  // not that a was destroyed.
  a->callLater(&Witness::onDestroyed, 0.1f);
  a->callLater(&Witness::onStarted, 0.05f);
  a->object()->setActive(false);
  told();
  // Delays count in scaled time, so sixty frames at scale 0 bring neither call nearer.
  time::setScale(0);
  for (int32_t i = 0; i < 60; ++i) frame();
  EXPECT_EQ(told(), "");
  time::setScale(1);
  for (int32_t i = 0; i < 10; ++i) frame();
  // The shorter delay comes first although it was asked for second, and both calls arrive while
  // the object is hidden.
  EXPECT_EQ(told(), "as a- ");
  a->callLater(&Witness::onStarted, 0.05f);
  a->callLater(&Witness::onStarted, 0.1f);
  // One cancel drops both waiting calls of this method.
  a->cancelLater(&Witness::onStarted);
  for (int32_t i = 0; i < 10; ++i) frame();
  EXPECT_EQ(told(), "");
}

// --- Places in the world

struct CountingWatcher final : PlaceWatcher {
  int32_t count = 0;
  void placeChanged() override { ++count; }
};

TEST_F(Objects, TurnAboutPointsAndLookAtThem) {
  SceneObject* room = create("Room");
  // The length is 5, so the normalized y is 3 / 5 = 0.6.
  room->setRotation({0, 3, 0, 4});  // of any length
  EXPECT_NEAR(room->rotation().y, 0.6f, 1e-6f);
  SceneObject* lamp = create("Lamp", room);
  lamp->setWorldPosition({0, 0, 2});
  // A quarter turn about the y axis through the origin takes (0, 0, 2) to (2, 0, 0), in world
  // space despite the turned room.
  lamp->turnAround({0, 0, 0}, {0, 1, 0}, 90);
  EXPECT_LT(length(lamp->worldPosition() - Vec3{2, 0, 0}), 1e-4f);
  lamp->lookAt({2, 0, 5});
  EXPECT_LT(length(lamp->forward() - Vec3{0, 0, 1}), 1e-4f);
  EXPECT_LT(length(lamp->toLocalDirection({0, 0, 3}) - Vec3{0, 0, 3}), 1e-4f);
  // A point at its own place gives no direction, so the lamp keeps the one it had.
  lamp->lookAt(lamp->worldPosition());
  EXPECT_LT(length(lamp->forward() - Vec3{0, 0, 1}), 1e-4f);
}

TEST_F(Objects, SearchesByNameGoDepthFirst) {
  SceneObject* room = create("Room");
  SceneObject* drawer = create("Drawer", create("Table", room));
  SceneObject* inner = create("Lamp", drawer);
  SceneObject* lamp = create("Lamp", room);
  drawer->setActive(false);
  // The inner lamp lies deeper, but its branch comes before the other lamp.
  EXPECT_EQ(room->findInTree("Lamp"), inner) << "hidden ones, too";
  EXPECT_EQ(room->findInTree("Room"), room);
  // The search includes the object it starts from and goes down only, so a child does not find its
  // parent.
  EXPECT_EQ(lamp->findInTree("Room"), nullptr);
}

TEST_F(Objects, WatchersHearOnceOfAPlaceThatChanged) {
  SceneObject* room = create("Room");
  SceneObject* lamp = create("Lamp", room);
  CountingWatcher watcher;
  lamp->watchPlace(watcher);
  // Reading the place arms the watcher. The second move finds nobody who has read since the first
  // and stays silent; worldPosition() below arms it again.
  lamp->toWorld();
  room->setPosition({1, 0, 0});
  room->setPosition({2, 0, 0});
  EXPECT_EQ(watcher.count, 1);
  EXPECT_EQ(lamp->worldPosition().x, 2);
  room->setPosition({3, 0, 0});
  EXPECT_EQ(watcher.count, 2);
  // The watcher is a local and the lamp lives on until TearDown(), so it has to be taken off here.
  lamp->unwatchPlace(watcher);
}

// The group is a constant of the class, so the three components below differ in nothing else.
template <LateFrame group>
class Late : public Component {
 public:
  static constexpr LateFrame kLateFrame = group;
  void onLateFrame() override { tell(object()->name); }
};
class LateRest : public Late<LateFrame::Rest> {
  CLASS(LateRest, Component)
};
class LateCamera : public Late<LateFrame::Cameras> {
  CLASS(LateCamera, Component)
};
class LateModel : public Late<LateFrame::Models> {
  CLASS(LateModel, Component)
};
REGISTER_CLASS(LateRest)
REGISTER_CLASS(LateCamera)
REGISTER_CLASS(LateModel)

TEST_F(Objects, LateFramesMoveModelsThenCamerasThenTheRest) {
  // Made in the reverse of the expected order, so the order of creation cannot explain the result.
  create("bars")->add<LateRest>();
  create("camera")->add<LateCamera>();
  create("model")->add<LateModel>();
  playFrame();
  EXPECT_EQ(story, "model camera bars ");
}

}  // namespace
}  // namespace engine
