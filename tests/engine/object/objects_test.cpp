#include <gtest/gtest.h>

#include "engine/object/scenes.h"
#include "engine/time/time.h"
#include "engine/time/time_control.h"
#include "support/frames.h"

namespace engine {
namespace {

std::string story;  // what happened, in order

class Witness : public Component {
  CLASS(Witness, Component)
  Ref<Witness> friendOfMine;
  std::vector<Ref<SceneObject>> things;
  int32_t number = 3;
  Event<> called;
  FIELDS(friendOfMine, things, number, called)

  std::function<void()> inShown, inHidden, inCreated;
  int32_t answered = 0;

  void OnAnswer(int32_t value) { answered = value; }
  OPERATIONS(OnAnswer)

  void tell(const char* what) { story += object()->name + what + " "; }
  void onCreated() override {
    tell("+");
    if (inCreated) inCreated();
  }
  void onFirstShown() override { tell("1"); }
  void onShown() override {
    tell("!");
    if (inShown) inShown();
  }
  void onStarted() override { tell("s"); }
  void onHidden() override {
    tell("?");
    if (inHidden) inHidden();
  }
  void onDestroyed() override { tell("-"); }
};
REGISTER_CLASS(Witness)

class Objects : public testing::Test {
 protected:
  void SetUp() override {
    Lifecycle::reset();
    time::reset();
    story.clear();
  }
  void TearDown() override { Lifecycle::reset(); }

  static void frame() { playFrame(); }

  static Witness* witness(const char* name, SceneObject* parent = nullptr) {
    return create(name, parent)->add<Witness>();
  }
  static std::string told() { return std::exchange(story, {}); }
};

TEST_F(Objects, HooksComeInTheirOrder) {
  Witness* a = witness("a");
  Witness* b = witness("b", a->object());
  EXPECT_EQ(told(), "a+ a1 a! b+ b1 b! ");
  a->object()->setActive(false);
  EXPECT_EQ(told(), "b? a? ");
  a->object()->setActive(true);
  EXPECT_EQ(told(), "a! b! ");
  frame();
  EXPECT_EQ(told(), "as bs ");
  const Ref<Witness> ref = b;
  destroy(a->object());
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
  a->inShown = [&] { b->object()->setActive(false); };
  parent->object()->setActive(true);
  EXPECT_EQ(told(), "p! a! ");  // b was hidden before its turn, so it hears of neither
  a->inHidden = [&] { destroy(parent->object()); };
  a->object()->setActive(false);
  EXPECT_EQ(told(), "a? p? b- a- p- ");
  EXPECT_EQ(scenes::findOfType<Witness>(), nullptr);
  frame();
}

TEST_F(Objects, ACopyPointsIntoItself) {
  Witness* a = witness("a");
  Witness* b = witness("b", a->object());
  Witness* outside = witness("o");
  a->friendOfMine = b;
  a->things = {b->object(), outside->object(), nullptr};
  a->number = 7;
  a->called.add(b, &Witness::OnAnswer, 5);
  a->called.add(outside, &Witness::OnAnswer, 6);
  told();

  SceneObject* copy = instantiate(a->object(), nullptr, false);
  EXPECT_EQ(told(), "a(Clone)+ b+ ");
  auto* c = copy->get<Witness>();
  Witness* innerCopy = copy->child("b")->get<Witness>();
  EXPECT_EQ(c->friendOfMine, innerCopy);
  EXPECT_EQ(c->things[0], innerCopy->object());
  EXPECT_EQ(c->things[1], outside->object());
  EXPECT_EQ(c->things[2], nullptr);
  EXPECT_EQ(c->number, 7);
  c->called();
  EXPECT_EQ(innerCopy->answered, 5);
  EXPECT_EQ(b->answered, 0);
  EXPECT_EQ(outside->answered, 6);
}

TEST_F(Objects, RoutinesEndWithTheirHost) {
  Witness* a = witness("a");
  int32_t steps = 0;
  bool cleaned = false;
  struct Guard {
    bool& flag;
    ~Guard() { flag = true; }
  };
  const auto count = [](int32_t& counter, bool& flag) -> Routine {
    const Guard guard{flag};
    for (;;) {
      ++counter;
      co_await nextFrame();
    }
  };
  const RoutineHandle running = a->start(count(steps, cleaned));
  EXPECT_EQ(steps, 1);
  frame();
  frame();
  EXPECT_EQ(steps, 3);
  a->object()->setActive(false);
  EXPECT_FALSE(running);
  EXPECT_TRUE(cleaned);
  a->object()->setActive(true);
  frame();
  EXPECT_EQ(steps, 3);
  a->object()->setActive(false);
  EXPECT_FALSE(a->start(count(steps, cleaned)));
  EXPECT_EQ(steps, 3);
}

TEST_F(Objects, ARoutineMayStopItselfAndItsParts) {
  Witness* a = witness("a");
  RoutineHandle handle;
  std::string order;
  struct Fn {
    static Routine inner(std::string& o) {
      o += "i";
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
  a->callLater(&Witness::onDestroyed, 0.1f);
  a->callLater(&Witness::onStarted, 0.05f);
  a->object()->setActive(false);
  told();
  time::setScale(0);
  for (int32_t i = 0; i < 60; ++i) frame();
  EXPECT_EQ(told(), "");
  time::setScale(1);
  for (int32_t i = 0; i < 10; ++i) frame();
  EXPECT_EQ(told(), "as a- ");
  a->callLater(&Witness::onStarted, 0.05f);
  a->callLater(&Witness::onStarted, 0.1f);
  a->cancelLater(&Witness::onStarted);
  for (int32_t i = 0; i < 10; ++i) frame();
  EXPECT_EQ(told(), "");
}

}  // namespace
}  // namespace engine
