#pragma once
// ReleaseInterval: tells a quick second press. It measures from the first release to the second, from the
// third to the fourth, and so on, in real time.

#include <optional>

#include "engine/time/clock.h"

class ReleaseInterval {
 public:
  // Call it at every release. Seconds since the one before, or 0 where a measurement begins.
  double Release() {
    const engine::TimeSpan now = engine::clock::monotonic();
    if (!begin_) {
      begin_ = now;
      return 0;
    }
    return (now - *std::exchange(begin_, std::nullopt)).totalSeconds();
  }

 private:
  std::optional<engine::TimeSpan> begin_;
};
