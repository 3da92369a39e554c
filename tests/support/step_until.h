#pragma once
// Waits for what takes real time, such as threads, sockets and disks.

#include <chrono>

// False when the condition still doesn't hold after a time that no test should need, not even on a slow
// machine.
template <class Condition, class Step>
bool stepUntil(Condition condition, Step step) {
  const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(2);
  for (; !condition(); step())
    if (std::chrono::steady_clock::now() > end) return false;
  return true;
}
