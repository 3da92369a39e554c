#pragma once
// The one random source of the game. A seed makes every draw that follows repeatable.

#include <cstdint>

namespace engine::random {

void seed(uint64_t seed);

// Both give `low` when the range is empty or turned round.
int32_t below(int32_t low, int32_t high);      // low ... high - 1
int32_t inclusive(int32_t low, int32_t high);  // low ... high
float inclusive(float low, float high);

}  // namespace engine::random
