/*
 * Fixes the conventions of the math types: which way turns go, in which order they combine, and
 * what comes out for input without a proper answer. Rotations are compared by what they do to
 * vectors, because different angles can describe the same turn.
 */
#include "engine/math/math.h"

#include "support/near.h"

namespace engine {
namespace {

constexpr float kNan = std::numeric_limits<float>::quiet_NaN();
constexpr float kInfinity = std::numeric_limits<float>::infinity();

TEST(Math, TurnsAreLeftHanded) {
  expectNear(Quat::euler({0, 90, 0}) * Vec3{0, 0, 1}, {1, 0, 0});
  expectNear(Quat::euler({90, 0, 0}) * Vec3{0, 0, 1}, {0, -1, 0});
  expectNear(Quat::euler({0, 0, 90}) * Vec3{1, 0, 0}, {0, 1, 0});
  // The turn about x takes z to -y, which the turn about y leaves alone. The other order would end
  // at {1, 0, 0}.
  expectNear(Quat::euler({90, 90, 0}) * Vec3{0, 0, 1}, {0, -1, 0});  // about x before y
  expectNear(Quat::lookRotation({1, 0, 0}) * Vec3{0, 0, 1}, {1, 0, 0});
}

TEST(Math, AnglesSurviveTheWayThroughARotation) {
  // Includes straight up and straight down, where y and z turn about the same line and the angles
  // found may differ from those given.
  for (int x = -90; x <= 90; x += 15)
    for (int y = 0; y < 360; y += 45)
      for (int z = 0; z < 360; z += 45) {
        const Quat turn = Quat::euler(Vec3(x, y, z));
        const Vec3 angles = turn.toEuler();
        for (const float angle : {angles.x, angles.y, angles.z})
          EXPECT_TRUE(angle >= 0 && angle < 360) << angle;
        const Quat again = Quat::euler(angles);
        for (const Vec3 axis : {Vec3{1, 0, 0}, Vec3{0, 1, 0}, Vec3{0, 0, 1}})
          expectNear(again * axis, turn * axis, 2e-3f);
        // Forward and up alone must determine the whole turn, so the third axis is checked.
        const Quat looking = Quat::lookRotation(turn * Vec3{0, 0, 1}, turn * Vec3{0, 1, 0});
        expectNear(looking * Vec3{1, 0, 0}, turn * Vec3{1, 0, 0}, 2e-3f);
      }
  expectNear(Quat::euler({10, 200, 30}).toEuler(), {10, 200, 30}, 1e-2f);
}

TEST(Math, AnInverseLeadsBack) {
  const Affine place = Affine::of({3, -4, 5}, Quat::euler({20, 130, 250}), {2, 0.5f, -3});
  const Affine inner = Affine::of({1, 1, 0}, Quat::euler({0, 45, 0}), {1, 2, 1});
  const Vec3 point{7, 8, 9};
  expectNear(place.inverse() * (place * point), point);
  expectNear((place * inner) * point, place * (inner * point));
  expectNear((place * inner).inverse() * (place * (inner * point)), point);

  // A scale of 0 loses z for good. The inverse must still bring back x and y and give 0 for z, not
  // infinity or NaN.
  const Affine flat = Affine::of({1, 2, 3}, Quat::euler({0, 0, 90}), {2, 1, 0});
  expectNear(flat.inverse() * (flat * point), {7, 8, 0});
}

TEST(Math, NumbersOutOfRangeAreHarmless) {
  // Fractions are cut towards zero and numbers too large stop at the limits. A plain cast would be
  // undefined for the last five.
  const std::pair<float, int32_t> cases[] = {{2.9f, 2},
                                             {-2.9f, -2},
                                             {3e9f, INT32_MAX},
                                             {-3e9f, INT32_MIN},
                                             {kNan, 0},
                                             {kInfinity, INT32_MAX},
                                             {-kInfinity, INT32_MIN}};
  for (const auto& [value, expected] : cases) EXPECT_EQ(toInt(value), expected) << value;
  EXPECT_EQ(toInt(2147483647.5), INT32_MAX);
  EXPECT_EQ(clamp01(kNan), 0);
  EXPECT_EQ(clamp01(kInfinity), 1);
  EXPECT_EQ(clamp01(-1), 0);
  // A NaN counts as 0 here too, which gives the start: 2 + (4 - 2) · 0.
  EXPECT_EQ(lerp(2, 4, kNan), 2);
  EXPECT_EQ(roundHalfEven(2.5f), 2);
  EXPECT_EQ(roundHalfEven(-3.5f), -4);
}

}  // namespace
}  // namespace engine
