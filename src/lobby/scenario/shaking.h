#pragma once
// How things of a story shake: each frame they are somewhere else around their own place.

#include <cmath>

#include "engine/math/math.h"
#include "engine/math/random.h"

namespace story {

// Anywhere within a circle around it, as far away as `amount` says at the most.
inline Vec3 Shaken(const Vec3& place, float amount) {
  const float angle = random::inclusive(0.0f, 2 * kPi);
  const float distance = amount * std::sqrt(random::inclusive(0.0f, 1.0f));
  return place + Vec3{distance * std::cos(angle), distance * std::sin(angle)};
}

}  // namespace story
