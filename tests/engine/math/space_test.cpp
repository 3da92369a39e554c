/*
 * Checks angles, turns, blends, a follower and noise on inputs whose answers can be worked out by
 * hand, and on those that tempt a formula into dividing by zero or leaving the range of an
 * arccosine. Turns are mostly compared by what they do to a vector, since two different
 * quaternions can stand for the same turn.
 */
#include "engine/math/space.h"

#include "support/near.h"

namespace engine {
namespace {

TEST(Space, AnglesAreNeverNotANumber) {
  EXPECT_NEAR(angleBetween(Vec3{1, 0, 0}, Vec3{0, 0, 5}), 90, 1e-3f);
  EXPECT_EQ(angleBetween(Vec3{1, 1e-8f, 0}, Vec3{1, 0, 0}), 0);
  EXPECT_EQ(angleBetween(Vec3{}, Vec3{0, 1, 0}), 0);
  EXPECT_NEAR(signedAngle({0, 0, 1}, {1, 0, 0}, {0, 1, 0}), 90, 1e-3f);
  EXPECT_NEAR(signedAngle({0, 0, 1}, {-1, 0, 0}, {0, 1, 0}), -90, 1e-3f);
  // 10 and 350 degrees lie 20 apart across 0, not 340.
  EXPECT_NEAR(angleBetween(Quat::euler({0, 10, 0}), Quat::euler({0, 350, 0})), 20, 1e-2f);
  expectNear(turnFromTo({0, 0, 1}, {0, 0, -1}) * Vec3{0, 0, 1}, {0, 0, -1});
  EXPECT_EQ(turnFromTo({}, {0, 1, 0}), Quat{});
  for (const float side : {-1.0f, 1.0f}) {
    const Quat upright = Quat::lookRotation({0, side, 0});  // along what is up
    expectNear(upright * Vec3{0, 0, 1}, {0, side, 0});
    EXPECT_NEAR(length(upright * Vec3{1, 0, 0}), 1, 1e-3f);
  }
}

TEST(Space, BlendsTakeTheShortWay) {
  // From 350 the short way to 10 is 20 upward; half of it gives 360, which isn't folded back to 0.
  EXPECT_NEAR(lerpAngle(350, 10, 0.5f), 360, 1e-3f);
  expectNear(lerpTurn(Quat::euler({0, 350, 0}), Quat::euler({0, 10, 0}), 0.5f) * Vec3{0, 0, 1}, {0, 0, 1});
  expectNear(turnToward({}, Quat::euler({0, 90, 0}), 30) * Vec3{0, 0, 1},
             Quat::euler({0, 30, 0}) * Vec3{0, 0, 1});
  EXPECT_EQ(moveToward({0, 0, 0}, {0, 3, 0}, 5), (Vec3{0, 3, 0}));
  // The lengths 2 and 4 blend to 3 while the direction goes half of the right angle.
  expectNear(lerpOnArc({2, 0, 0}, {0, 0, 4}, 0.5f), normalized(Vec3{1, 0, 1}) * 3);
  expectNear(lerpOnArc({2, 0, 0}, {-2, 0, 0}, 0.5f), {});
  expectNear(lerpOnArc({}, {0, 2, 0}, 0.5f), {0, 1, 0});
}

TEST(Space, AFollowerComesToRestOnItsGoalAtAnyFrameRate) {
  for (const float rate : {15.0f, 60.0f, 240.0f}) {
    Follower follower;
    float at = 0;
    for (float t = 0; t < 0.2f; t += 1 / rate) at = follower.next(at, 10, 0.2f, 1 / rate);
    // The wide margin leaves room for steps as coarse as 1/15 s; below, the follower must neither
    // turn back nor overshoot.
    EXPECT_NEAR(at, 5.94f, 1.5f) << rate;
    for (float t = 0; t < 2; t += 1 / rate) {
      const float next = follower.next(at, 10, 0.2f, 1 / rate);
      EXPECT_TRUE(next >= at && next <= 10);
      at = next;
    }
    EXPECT_NEAR(at, 10, 1e-3f);
  }
  Follower follower;
  EXPECT_EQ(follower.next(3, 8, 0.2f, 0), 3);  // no time has passed
  EXPECT_EQ(follower.next(3, 8, 0, 0.02f), 8);
}

TEST(Space, NoiseIsSmoothAndStaysBetween0And1) {
  EXPECT_EQ(perlinNoise(3, 7), 0.5f);
  float least = 1, most = 0;
  for (float x = -20; x < 20; x += 0.01f) {
    const float value = perlinNoise(x, 0.3f);
    EXPECT_NEAR(value, perlinNoise(x + 0.001f, 0.3f), 0.01f);
    least = std::min(least, value);
    most = std::max(most, value);
  }
  EXPECT_TRUE(least >= 0 && least < 0.3f && most > 0.7f && most <= 1) << least << ' ' << most;
}

}  // namespace
}  // namespace engine
