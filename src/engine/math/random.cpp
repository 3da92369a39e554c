#include "engine/math/random.h"

#include <algorithm>
#include <array>
#include <bit>
#include <random>

namespace engine::random {

namespace {

// xoshiro256**; its start state comes from splitmix64, as its authors advise. The distributions of the
// standard library are no help here: each platform has its own.
class Generator {
 public:
  explicit Generator(uint64_t seed) {
    for (uint64_t& word : state_) {
      uint64_t z = seed += 0x9E3779B97F4A7C15;
      z = (z ^ z >> 30) * 0xBF58476D1CE4E5B9;
      z = (z ^ z >> 27) * 0x94D049BB133111EB;
      word = z ^ z >> 31;
    }
  }

  uint64_t next() {
    const uint64_t result = std::rotl(state_[1] * 5, 7) * 9;
    const uint64_t shifted = state_[1] << 17;
    state_[2] ^= state_[0];
    state_[3] ^= state_[1];
    state_[1] ^= state_[2];
    state_[0] ^= state_[3];
    state_[2] ^= shifted;
    state_[3] = std::rotl(state_[3], 45);
    return result;
  }

 private:
  std::array<uint64_t, 4> state_;
};

Generator& generator() {
  static Generator instance{uint64_t{std::random_device{}()} << 32 | std::random_device{}()};
  return instance;
}

// 0 ... count - 1, for a count up to 2^32. Scales 32 random bits and draws again where that would favour some
// results.
uint32_t draw(uint64_t count) {
  const uint64_t unfair = ((uint64_t{1} << 32) - count) % count;
  for (;;) {
    const uint64_t scaled = (generator().next() >> 32) * count;
    if ((scaled & 0xFFFFFFFF) >= unfair) return static_cast<uint32_t>(scaled >> 32);
  }
}

}  // namespace

void seed(uint64_t seed) { generator() = Generator(seed); }

int32_t below(int32_t low, int32_t high) { return high > low ? inclusive(low, high - 1) : low; }

int32_t inclusive(int32_t low, int32_t high) {
  if (high <= low) return low;
  return static_cast<int32_t>(low + int64_t{draw(uint64_t(int64_t{high} - low + 1))});
}

float inclusive(float low, float high) {
  if (!(high > low)) return low;
  constexpr double kSteps = (1 << 24) - 1;
  const double part = static_cast<double>(generator().next() >> 40) / kSteps;
  return std::clamp(static_cast<float>(low + (double{high} - low) * part), low, high);
}

}  // namespace engine::random
