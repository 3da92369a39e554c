/*
 * Holds the draws to fixed numbers for a seed, to an even spread, and to the low end when a range
 * is empty. The calls share one generator, so a test whose values or counts matter seeds it first,
 * and one more draw in between would shift what comes after it.
 */
#include "engine/math/random.h"

#include <gtest/gtest.h>

#include <array>

namespace engine {
namespace {

TEST(Random, ASeedGivesTheSameDrawsEverywhere) {
  random::seed(42);
  const std::array<int32_t, 4> draws = {random::below(0, 1000), random::below(0, 1000),
                                        random::inclusive(-5, 5), random::inclusive(INT32_MIN, INT32_MAX)};
  const float share = random::inclusive(0.0f, 1.0f);
  EXPECT_EQ(draws, (std::array<int32_t, 4>{83, 378, 2, 1824042311}));
  EXPECT_FLOAT_EQ(share, 0.99180406f);
}

TEST(Random, EveryNumberOfTheRangeComesEquallyOften) {
  random::seed(1);
  std::array<int, 7> counts{};
  for (int i = 0; i < 70'000; ++i) ++counts[random::inclusive(-3, 3) + 3];
  for (const int count : counts) EXPECT_NEAR(count, 10'000, 500);

  // A range that 2^32 isn't a multiple of: without a second draw one third would come twice as often.
  int low = 0;
  // The range holds 3 * 2^30 numbers and the lowest third is counted, so 10'000 of 30'000 are due;
  // folding the 2^32 raw values onto it would give that third 15'000.
  for (int i = 0; i < 30'000; ++i) low += random::below(INT32_MIN, 1 << 30) < INT32_MIN + (1 << 30);
  EXPECT_NEAR(low, 10'000, 500);
}

TEST(Random, EmptyRangesGiveTheirLowEnd) {
  EXPECT_EQ(random::below(3, 3), 3);
  EXPECT_EQ(random::below(3, -3), 3);
  EXPECT_EQ(random::below(INT32_MIN, INT32_MIN), INT32_MIN);
  EXPECT_EQ(random::below(3, 4), 3);
  EXPECT_EQ(random::inclusive(3, 2), 3);
  EXPECT_EQ(random::inclusive(1.5f, 1.0f), 1.5f);
  for (int i = 0; i < 1000; ++i) {
    const float value = random::inclusive(0.1f, 0.3f);
    EXPECT_TRUE(value >= 0.1f && value <= 0.3f);
  }
}

}  // namespace
}  // namespace engine
