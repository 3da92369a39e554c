/*
 * Checks how a singleton tied to a scene is found, made, kept and ended, how a plain one starts
 * again after its release, and how a locked variable ignores new values. The fixture resets
 * Lifecycle around each test and installs a scene builder that yields no objects, so a test finds
 * only what it has caused itself. The counter of creations is zeroed there too.
 */
#include "core/Singleton.h"

#include <gtest/gtest.h>

#include "support/frames.h"

namespace {

int32_t made = 0;
class Ledger : public MonoSingleton<Ledger> {
  CLASS(Ledger, MonoSingleton<Ledger>)
  void onCreated() override {
    ++made;
    EXPECT_EQ(Instance(), this);  // its own beginning may ask for it
  }
};
REGISTER_CLASS(Ledger)

class Singletons : public testing::Test {
 protected:
  void SetUp() override {
    Lifecycle::reset();
    Lifecycle::setSceneBuilder([](const std::string&) { return std::vector<SceneObject*>(); });
    made = 0;
  }
  void TearDown() override { Lifecycle::reset(); }
  static void switchScene() {
    scenes::load("next");
    for (int i = 0; i < 3; ++i) playFrame();
  }
};

TEST_F(Singletons, AreFoundBeforeTheyAreMade) {
  create("Ledger");  // an object of that name takes the component
  Ledger* ledger = Ledger::Instance();
  EXPECT_EQ(Ledger::Instance(), ledger);
  EXPECT_EQ(made, 1);
  EXPECT_EQ(ledger->object(), scenes::find("Ledger"));
  destroy(ledger->object());

  // A component placed by hand becomes the instance, so asking for it makes no third one.
  Ledger* placed = create("somewhere")->add<Ledger>();
  EXPECT_EQ(Ledger::Instance(), placed);
  EXPECT_EQ(made, 2);
}

TEST_F(Singletons, EndWithTheirSceneUnlessTheyAreKept) {
  // A Ref turns false when its object is destroyed, which a raw pointer could not tell after the
  // scene switch.
  Ref<Ledger> first = Ledger::Instance();
  switchScene();
  EXPECT_FALSE(first);
  Ref<Ledger> second = Ledger::Instance();
  second->DontDestroyOnLoad();
  switchScene();
  EXPECT_TRUE(second);
  EXPECT_EQ(Ledger::Instance(), second.get());

  Lifecycle::quit();
  // After quitting, asking gives null and makes nothing, so the count stays at two.
  EXPECT_EQ(Ledger::Instance(), nullptr);
  EXPECT_EQ(made, 2);
}

struct Board : FSingleton<Board> {
  int32_t value = 3;
  Board* known = nullptr;
  void onInstance() override { known = Instance(); }
};

TEST_F(Singletons, PlainOnesBeginAnewAfterTheirRelease) {
  Board::Instance()->value = 5;
  EXPECT_EQ(Board::Instance()->known, Board::Instance());
  Board::Release();
  EXPECT_EQ(Board::Instance()->value, 3);
  Board::Release();
}

TEST(LockableVariables, KeepTheirValueWhileLocked) {
  sLockableVariable<int32_t> speed;
  speed.Set(1);
  speed.Lock();
  speed.Set(2);
  EXPECT_EQ(speed.Value, 1);
  speed.Unlock();
  speed.Set(2);
  EXPECT_EQ(speed.Value, 2);
}

}  // namespace
