#pragma once
// How the cost of work grows with what it is done on.

#include <cstddef>
#include <ctime>

// Of this thread alone, so that a busy machine changes little.
inline double secondsOfWork() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

// `work` does it on so many entries and tells how long that took.
//
// Four times the entries take 16 times as long where each is compared with all others. Other work seems to
// grow like that once in a while, when memory gets dearer or another program disturbs: but not each time,
// and it is done long before 40,000 entries could be compared.
template <class Work>
bool growsInProportion(Work work) {
  const auto isInProportion = [&](size_t count, double soon) {
    const double some = work(count), many = work(4 * count);
    return many < soon || many < 9 * some;
  };
  return isInProportion(2'500, 0) || isInProportion(10'000, 0.05) || isInProportion(10'000, 0.05);
}
