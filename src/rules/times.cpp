/*
 * Converts UTC and server times to the device's local time, and supplies the current time for
 * comparing with end times.
 */
#include "rules/times.h"

#include "engine/text/text.h"
#include "engine/time/clock.h"
#include "state/GameInfo.h"

using namespace engine;

namespace {

TimeSpan serverOffset() {
  const GameInfo* store = GameInfo::Instance();
  return TimeSpan::fromSeconds(store ? store->ServerData->ServerTimeGap : 0);
}

}  // namespace

DateTime GameSupport::GetLocalTimeByUTC0(DateTime utc) { return utc + clock::baseUtcOffset(); }

DateTime GameSupport::GetLocalTimeByServerTime(DateTime serverTime) {
  // Takes off the server's offset and adds the device's: with 9 hours there and 1 here, 18:00
  // becomes 10:00. A time that is none stays none, so it can still be recognized.
  return serverTime.isNone() ? serverTime : serverTime + (clock::baseUtcOffset() - serverOffset());
}

DateTime GameSupport::GetLocalTime(const PktInfoTime& serverTime) {
  return GetLocalTimeByServerTime(serverTime.GetTime());
}

DateTime GameSupport::GetCurrentServerTime() {
  const GameInfo* store = GameInfo::Instance();
  return store && store->netFlag ? GetLocalTimeByUTC0(clock::utcNow()) : clock::localNow();
}

DateTime GameSupport::GetTimeWithString(std::string_view text, bool toEndOfHour) {
  // Four digits of year, then two each for month, day and hour; another length gives an empty
  // time.
  if (text.size() != 10) return {};
  const auto part = [&](size_t from, size_t count) {
    return parseInt32(text.substr(from, count)).value_or(-1);
  };
  const int32_t last = toEndOfHour ? 59 : 0;
  return GetLocalTimeByServerTime(DateTime(part(0, 4), part(4, 2), part(6, 2), part(8, 2), last, last));
}

TimeSpan GameSupport::GetRemainTime(DateTime end, DateTime now) { return end - now; }
