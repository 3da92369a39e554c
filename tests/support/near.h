/*
 * Compares vectors by the length of their difference, not axis by axis, and prints both on
 * failure.
 */
#pragma once

#include <gtest/gtest.h>

#include "engine/math/math.h"

namespace engine {

inline void expectNear(const Vec3& a, const Vec3& b, float most = 1e-5f, const char* what = "") {
  EXPECT_LE(length(a - b), most) << what << ": " << a.x << ", " << a.y << ", " << a.z << " for " << b.x
                                 << ", " << b.y << ", " << b.z;
}

}  // namespace engine
