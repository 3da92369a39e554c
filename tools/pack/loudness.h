#pragma once
// How loud people hear a sound, as broadcasters measure it (ITU-R BS.1770): in LUFS, where 6 more is twice
// the sound and full scale lies near 0. What is silent in between doesn't count.

#include <cstdint>
#include <span>

namespace pack {

struct Loudness {
  double whole;    // of all that isn't nearly silent
  double loudest;  // of its loudest 0.4 s; what is shorter counts as so much quieter, as it does to ears
};
Loudness loudnessOf(std::span<const float> stereo, int32_t rate);  // of frames with two values each

}  // namespace pack
