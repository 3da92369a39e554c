#pragma once
// The arithmetic behind the stats of characters and equipment. It is in single precision, step by step: the
// server and the texts of the game count the same way.

#include <cstdint>
#include <string_view>
#include <vector>

#include "core/prelude.h"
#include "state/records/shared.h"

// A stat of the tables at some level, before any rate.
inline float grownStat(int32_t atLevel1, float perLevel, int32_t level) {
  const int32_t growth = toInt(perLevel * static_cast<float>(int64_t{level} - 1));
  return static_cast<float>(int64_t{atLevel1} + growth);
}

// An entry of the configuration's lists of rates; 0 where the list ends too early.
inline float rateAt(const std::vector<float>& rates, int32_t index, std::string_view what) {
  const float* rate = entryAt(rates, index, what);
  return rate ? *rate : 0;
}
