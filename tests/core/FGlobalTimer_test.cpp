/*
 * Tests timers that run on frames and call back when their time is up. A test adds them through
 * the shared FGlobalTimer, plays frames of 0.25 seconds and compares the letters the callbacks
 * left, one group for each frame. Time and the singleton are reset before each test, so numbering
 * starts at 1.
 */
#include "core/FGlobalTimer.h"

#include <gtest/gtest.h>

#include "engine/time/time_control.h"
#include "support/frames.h"

namespace {

class GlobalTimers : public testing::Test {
 protected:
  void SetUp() override {
    Lifecycle::reset();
    engine::time::reset();
    timers = FGlobalTimer::Instance();
  }
  void TearDown() override { Lifecycle::reset(); }

  Callback<void()> tell(char letter) {
    return Callback<void()>::unowned([this, letter] { told += letter; });
  }
  // What was called in frames of a quarter of a second, which end at the spaces.
  std::string after(int32_t frames) {
    told.clear();
    for (int32_t i = 0; i < frames; ++i) {
      playFrame(0.25f);
      told += ' ';
    }
    return told;
  }

  FGlobalTimer* timers = nullptr;
  std::string told;
};

TEST_F(GlobalTimers, FireAtTheirRateAndEndAfterTheirTicks) {
  EXPECT_EQ(timers->AddTimer(0.5f, 3, tell('a'), false), 1);
  EXPECT_EQ(timers->AddTimer(-1, tell('b'), false), 2);
  // Timer a is due at 0.5, 1 and 1.5 seconds, in frames 2, 4 and 6, and then ends; b with its
  // negative rate fires in each frame.
  EXPECT_EQ(after(8), "b ab b ab b ab b b ");
  EXPECT_FALSE(timers->GetIsLiveTimer(1));

  timers->RemoveTimer(2);
  timers->RemoveTimer(77);
  EXPECT_TRUE(timers->GetIsLiveTimer(2));  // until the next frame
  EXPECT_EQ(after(1), " ");
  EXPECT_FALSE(timers->GetIsLiveTimer(2));
  EXPECT_EQ(timers->AddTimer(1, tell('c'), false), 3);
}

TEST_F(GlobalTimers, BeginAgainAndKnowTwoKindsOfTime) {
  const int32_t scaled = timers->AddTimer(0.5f, tell('s'), false);
  timers->AddTimer(0.5f, tell('r'), true);
  after(1);
  timers->ResetTimer(scaled);
  // r is due at 0.5 seconds, but s was reset at 0.25 and so comes one frame later.
  EXPECT_EQ(after(2), "r s ");
  engine::time::setScale(0);
  EXPECT_EQ(after(3), "r  r ");
  engine::time::setScale(1);
}

TEST_F(GlobalTimers, MayChangeInTheMiddleOfAPass) {
  timers->AddTimer(0, 1, Callback<void()>::unowned([this] {
                     told += 'x';
                     timers->AddTimer(0, 1, tell('y'), false);  // fires in the same frame
                   }),
                   false);
  EXPECT_EQ(after(2), "xy  ");

  timers->AddTimer(0, Callback<void()>::unowned([this] {
                     told += 'x';
                     // The running callback still finishes, so z is told, but y behind it no
                     // longer gets its turn.
                     timers->RemoveAllTimer();
                     told += 'z';
                   }),
                   false);
  timers->AddTimer(0, tell('y'), false);
  EXPECT_EQ(after(2), "xz  ");
}

}  // namespace
