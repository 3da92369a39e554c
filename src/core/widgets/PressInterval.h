#pragma once
// PressInterval: tells a quick second press. It measures from press to press, and slow motion doesn't count.

#include <limits>

#include "engine/time/time.h"

class PressInterval {
 public:
  // Call it at every press. Seconds since the one before, endless at the first.
  double Press() {
    const double now = engine::time::unscaledNow();
    return now - std::exchange(last_, now);
  }

 private:
  double last_ = -std::numeric_limits<double>::infinity();
};
