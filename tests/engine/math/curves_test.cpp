/*
 * Checks each curve at both ends, then some against known values. The second test also fixes the
 * numbers behind the names, so reordering the enum fails here.
 */
#include "engine/math/curves.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Curves, AllLeadFromOneEndToTheOther) {
  // Relies on ElasticInOut having the highest number; a curve added after it would not be reached.
  for (int32_t i = 0; i <= toNumber(Curve::ElasticInOut); ++i) {
    const auto curve = static_cast<Curve>(i);
    EXPECT_NEAR(onCurve(curve, 0), 0, 1e-5f) << enumName(curve);
    EXPECT_NEAR(onCurve(curve, 1), 1, 1e-5f) << enumName(curve);
  }
}

TEST(Curves, AreTheUsualOnes) {
  // By hand: QuadIn is 0.5² = 0.25, CubicOut is 1 - 0.5³ = 0.875, and QuintInOut is 16 · 0.25⁵ =
  // 0.0156.
  const struct {
    Curve curve;
    int32_t number;
    float t, way;
  } kCases[] = {
      {Curve::QuadIn, 0, 0.5f, 0.25f},         {Curve::CubicOut, 4, 0.5f, 0.875f},
      {Curve::QuintInOut, 11, 0.25f, 0.0156f}, {Curve::SineInOut, 14, 0.25f, 0.1464f},
      {Curve::ExpoOut, 16, 0.1f, 0.5f},        {Curve::CircIn, 18, 0.6f, 0.2f},
      {Curve::Linear, 21, 0.3f, 0.3f},         {Curve::BounceOut, 24, 0.3636f, 1},
      {Curve::BackIn, 26, 0.5f, -0.0877f},     {Curve::BackInOut, 28, 0.25f, -0.0997f},
      {Curve::ElasticOut, 30, 0.1f, 1.25f},    {Curve::ElasticInOut, 31, 0.75f, 0.9880f},
  };
  for (const auto& c : kCases) {
    EXPECT_EQ(toNumber(c.curve), c.number);
    EXPECT_NEAR(onCurve(c.curve, c.t), c.way, 2e-3f) << enumName(c.curve);
  }
}

}  // namespace
}  // namespace engine
