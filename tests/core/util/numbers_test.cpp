/*
 * Checks short number texts, stepped random draws and a coroutine that counts from one value to
 * another, driven by playing frames of one physics step.
 */
#include "core/util/numbers.h"

#include <gtest/gtest.h>

#include <set>

#include "engine/math/random.h"
#include "engine/time/time_control.h"
#include "support/frames.h"

namespace {

TEST(UtilityNumbers, ShortCounts) {
  // Digits below the unit are cut toward zero, so 1,999 gives 1K and -1,500 gives -1K. The
  // smallest int32 is included because its positive counterpart does not fit the type.
  const std::pair<int32_t, const char*> cases[] = {
      {0, "0"},
      {999, "999"},
      {1'999, "1K"},
      {-1'500, "-1K"},
      {999'999, "999K"},
      {2'500'000, "2M"},
      {999'999'999, "1000M"},  // rounded up by single precision
      {2'000'000'000, "2B"},
      {INT32_MIN, "-2B"},
  };
  for (const auto& [count, text] : cases) EXPECT_EQ(ExtensionPrimitiveDataType::ToKMB(count), text);
}

TEST(UtilityNumbers, RandomStepsReachBothEnds) {
  random::seed(1);
  std::set<float> drawn;
  // From 0.3 to 1 in tenths there are eight values, both ends included. With 500 draws from a
  // fixed seed, each turns up.
  for (int i = 0; i < 500; ++i) drawn.insert(Utility::GetRandom(0.3f, 1, 10));
  EXPECT_EQ(drawn.size(), 8u);
  EXPECT_EQ(*drawn.begin(), 0.3f);
  EXPECT_EQ(*drawn.rbegin(), 1.0f);
}

class Host : public Component {
  CLASS(Host, Component)
};
REGISTER_CLASS(Host)

TEST(UtilityNumbers, ValuesRunInWholeNumbersByPhysicsSteps) {
  Lifecycle::reset();
  engine::time::reset();
  std::vector<float> told;
  // The callback refers to the local vector, which must outlive the routine.
  const auto tell = Callback<void(float)>::unowned([&told](float value) { told.push_back(value); });
  Host* host = create("host")->add<Host>();

  RoutineHandle routine = host->start(Utility::UpdateCoroutineValue(tell, 0, 100, 1));
  while (routine) playFrame(engine::time::kPhysicsStep);
  EXPECT_EQ(told.size(), 51u);  // the steps add up to a little less than 1 after 50
  // After five steps the value is just short of 10 and is cut to 9, not rounded.
  EXPECT_EQ(told[4], 9);
  EXPECT_EQ(told.back(), 100);

  told.clear();
  // Without a duration the end value is told once, inside start, before a frame is played.
  routine = host->start(Utility::UpdateCoroutineValue(tell, 5, 3, 0));
  EXPECT_EQ(told, std::vector<float>{3});
  Utility::StopCoroutine(host, routine);
  EXPECT_FALSE(routine);
  Lifecycle::reset();
}

}  // namespace
