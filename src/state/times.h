#pragma once
// Times of the server and of the tables, made comparable.
//
// Two frames exist side by side and never mix: the server's (UTC + ServerData.ServerTimeGap), in which
// records and tables come, and the local one (UTC + the device's base offset), into which they are converted
// before anything is compared. "None" stays none.

#include <string_view>

#include "engine/time/date_time.h"
#include "net/records/common.h"

namespace GameSupport {

engine::DateTime GetLocalTimeByUTC0(engine::DateTime utc);
engine::DateTime GetLocalTimeByServerTime(engine::DateTime serverTime);
engine::DateTime GetLocalTime(const PktInfoTime& serverTime);       // the same, as packets bring it
engine::DateTime GetServerTimeByLocalTime(engine::DateTime local);  // for records that the device makes

// --- Now
engine::DateTime GetCurrentServerTime();             // local frame; see also GameInfo::GetNetworkTime
engine::DateTime GetCurrentRealServerTime();         // server frame; without a server, the network time
engine::DateTime GetServerClock();                   // server frame, always by the device's clock
bool IsNightTime(int32_t minHour, int32_t maxHour);  // both hours belong to it; it can't pass midnight

// A table's text "yyyyMMddHH", converted; to the end of that hour when asked. Unreadable text gives none.
engine::DateTime GetTimeWithString(std::string_view text, bool toEndOfHour = false);

engine::TimeSpan GetRemainTime(engine::DateTime end, engine::DateTime now = GetCurrentServerTime());
// What screens show as the end of something: 11:59 for 12:00.
engine::DateTime GetMinusOneMinuteEndTime(engine::DateTime end);

}  // namespace GameSupport
