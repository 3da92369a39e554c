/*
 * Converts times between the server's frame and the local one, and corrects the device's clock by
 * what the server last told. That correction is one shared value: KeepServerTime sets it,
 * ForgetServerTime clears it, and the clock functions that speak for the server add it to UTC.
 */
#include "state/times.h"

#include <algorithm>
#include <cmath>

#include "engine/base/log.h"
#include "engine/text/text.h"
#include "engine/time/clock.h"
#include "state/GameInfo.h"
#include "state/server_time.h"

using namespace engine;

namespace {

// Without a store the gap is 0, and the server's frame is plain UTC.
TimeSpan serverOffset() {
  const GameInfo* store = GameInfo::Instance();
  return TimeSpan::fromSeconds(store ? store->ServerData->ServerTimeGap : 0);
}

TimeSpan serverIsAhead;  // of the device's clock

DateTime utcOfServer() { return clock::utcNow() + serverIsAhead; }

}  // namespace

void GameSupport::KeepServerTime(const PktInfoTime& told) {
  constexpr double kSame = 0.05;  // seconds: less than a message takes
  const DateTime serverTime = told.GetTime();
  // A packet without a time leaves the earlier difference in force.
  if (serverTime.isNone()) return;
  // The gap must be in the store before this runs. With a gap of 32400 s, a told 21:00:05 and a
  // device at 12:00:00 UTC, the server is 5 s ahead.
  serverIsAhead = serverTime - serverOffset() - clock::utcNow();
  if (std::abs(serverIsAhead.totalSeconds()) < kSame) serverIsAhead = {};
}
void GameSupport::ForgetServerTime() { serverIsAhead = {}; }

DateTime GameSupport::GetLocalTimeByUTC0(DateTime utc) { return utc + clock::baseUtcOffset(); }

DateTime GameSupport::GetLocalTimeByServerTime(DateTime serverTime) {
  // With the device at UTC+1 and the server at UTC+9, 21:00 becomes 13:00.
  return serverTime.isNone() ? serverTime : serverTime + (clock::baseUtcOffset() - serverOffset());
}

DateTime GameSupport::GetServerTimeByLocalTime(DateTime local) {
  return local.isNone() ? local : local - (clock::baseUtcOffset() - serverOffset());
}

DateTime GameSupport::GetLocalTime(const PktInfoTime& serverTime) {
  return GetLocalTimeByServerTime(serverTime.GetTime());
}

DateTime GameSupport::GetCurrentServerTime() {
  const GameInfo* store = GameInfo::Instance();
  // Both branches give local time; only the first is corrected.
  return store && store->netFlag ? GetLocalTimeByUTC0(utcOfServer()) : clock::localNow();
}

DateTime GameSupport::GetCurrentRealServerTime() {
  // Asked in any case: the answer to this question serves the next one who wants the network time.
  const DateTime network = account().GetNetworkTime();
  return account().netFlag ? GetServerClock() : network;
}

DateTime GameSupport::GetServerClock() { return utcOfServer() + serverOffset(); }

bool GameSupport::IsNightTime(int32_t minHour, int32_t maxHour) {
  // Goes by the device's clock, uncorrected. A maxHour of 23 still includes 23:59.
  const int32_t hour = GetLocalTimeByUTC0(clock::utcNow()).hour();
  return minHour <= hour && hour <= maxHour;
}

static DateTime readSchedule(std::string_view text, bool toEndOfHour) {
  const bool isNumber = std::all_of(text.begin(), text.end(), [](char c) { return '0' <= c && c <= '9'; });
  if (text.size() != 10 || !isNumber) return {};
  // Dereferencing is possible because only ten digits get this far. "2030010112" gives 12:00:00,
  // or 12:59:59 with toEndOfHour.
  const auto part = [&](size_t from, size_t count) { return *parseInt32(text.substr(from, count)); };
  const int32_t last = toEndOfHour ? 59 : 0;
  return {part(0, 4), part(4, 2), part(6, 2), part(8, 2), last, last};
}

DateTime GameSupport::GetTimeWithString(std::string_view text, bool toEndOfHour) {
  const DateTime time = readSchedule(text, toEndOfHour);
  // Empty text means no time and is not reported.
  if (time.isNone() && !text.empty()) log::warnOnce("A table holds times that can't be read: {0}", text);
  return GetLocalTimeByServerTime(time);
}

TimeSpan GameSupport::GetRemainTime(DateTime end, DateTime now) { return end - now; }

DateTime GameSupport::GetMinusOneMinuteEndTime(DateTime end) { return end.addMinutes(-1); }
