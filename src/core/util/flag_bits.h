#pragma once
// Flags kept as bits of a number, counted from the lowest; 32 is the first one again.

#include <cstdint>

namespace GameSupport {

inline bool IsOnBitIdx(uint32_t targetVal, int32_t flagIdx) {
  return (targetVal >> (static_cast<uint32_t>(flagIdx) % 32) & 1) != 0;
}
inline void DoOnOffBitIdx(uint32_t& targetVal, int32_t flagIdx, bool on) {
  const uint32_t bit = 1u << (static_cast<uint32_t>(flagIdx) % 32);
  targetVal = on ? targetVal | bit : targetVal & ~bit;
}

}  // namespace GameSupport
