#pragma once
// RealTime: as long as one exists, game time runs no faster than time itself, also with --fast. For whoever
// waits for somebody outside of the program and gives up after so many seconds of game time.

#include <cstdint>

namespace engine::time {

class RealTime {
 public:
  RealTime() { ++count_; }
  ~RealTime() { --count_; }
  RealTime(const RealTime&) = delete;
  RealTime& operator=(const RealTime&) = delete;

  static bool isWanted() { return count_ > 0; }

 private:
  static inline int32_t count_ = 0;
};

}  // namespace engine::time
