#include "engine/time/clock.h"

#include <ctime>

namespace engine::clock {

namespace {

constexpr DateTime kUnixStart(621'355'968'000'000'000);

struct TimeOfDay {
  bool manual = false;
  DateTime utc;
  Zone zone;
  TimeSpan monotonic;
  TimeSpan monotonicShift;  // keeps the device's count from falling behind the manual one
} state;

TimeSpan deviceCount(clockid_t clock) {
  timespec now;
  clock_gettime(clock, &now);
  return TimeSpan(now.tv_sec * TimeSpan::kTicksPerSecond + now.tv_nsec / 100);
}

std::tm localParts(std::time_t time) {
  std::tm parts{};
  localtime_r(&time, &parts);
  return parts;
}

TimeSpan seconds(int64_t count) { return TimeSpan(count * TimeSpan::kTicksPerSecond); }

}  // namespace

DateTime utcNow() { return state.manual ? state.utc : kUnixStart + deviceCount(CLOCK_REALTIME); }

DateTime localNow() {
  if (state.manual) return state.utc + state.zone.baseOffset + state.zone.daylightSaving;
  const DateTime now = utcNow();
  return now + seconds(localParts((now - kUnixStart).ticks() / TimeSpan::kTicksPerSecond).tm_gmtoff);
}

// The offset of the nearest past day without daylight saving. The standard library of our compilers knows no
// zones by name, and the C library's `timezone` forgets that a country's standard time can change.
TimeSpan baseUtcOffset() {
  if (state.manual) return state.zone.baseOffset;
  constexpr std::time_t kStep = 30 * 86400;
  const std::time_t now = std::time(nullptr);
  for (std::time_t time = now; time > now - 13 * kStep; time -= kStep)
    if (const std::tm parts = localParts(time); parts.tm_isdst == 0) return seconds(parts.tm_gmtoff);
  return seconds(localParts(now).tm_gmtoff);
}

TimeSpan monotonic() {
  return state.manual ? state.monotonic : deviceCount(CLOCK_BOOTTIME) + state.monotonicShift;
}

void setManual(DateTime utc, Zone zone) {
  state.monotonic = monotonic();
  state.manual = true;
  state.utc = utc;
  state.zone = zone;
}

void advance(TimeSpan span) {
  if (!state.manual) return;
  state.utc = state.utc + span;
  state.monotonic = state.monotonic + span;
}

bool isManual() { return state.manual; }

void useDevice() {
  if (!state.manual) return;
  state.monotonicShift = state.monotonic - deviceCount(CLOCK_BOOTTIME);
  state.manual = false;
}

}  // namespace engine::clock
