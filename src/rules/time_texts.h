#pragma once
// Dates and durations as players read them, in their language. Dates are shown as they are, unconverted.

#include <cstdint>
#include <string>

#include "engine/time/date_time.h"

namespace GameSupport {

// --- Dates. A build for Japan writes them in another order, with the day of the week.
std::string GetDay(engine::DateTime date);  // of the week
std::string GetMonth(int32_t month);        // 1 to 12
std::string GetDateTimeFullString(engine::DateTime time);
std::string GetDateString(engine::DateTime date);  // the day alone, in every build with the month's name
std::string GetStartTime(engine::DateTime start);
std::string GetEndTime(engine::DateTime end, bool addUntil = true);
std::string GetPackageEndTime(engine::DateTime end,
                              bool addUntil = true);  // in every build with the month's name
std::string GetPeriodTime(engine::DateTime start, engine::DateTime end);

// --- Durations
std::string GetTimeString(int32_t seconds);        // hours and minutes, or minutes alone, or seconds alone
std::string GetTimeString(engine::TimeSpan span);  // days if there are any, hours and minutes
std::string GetTimeStringWithDetail(int32_t seconds);  // to the second, without parts that are 0
std::string GetTimeHighestScore(int32_t milliseconds);
std::string GetFacilityTimeString(float seconds);  // as a clock: hours, minutes and seconds

// --- Time left. "-" when it is over; the clock then stands at 0.
std::string GetRemainTimeString(engine::DateTime end, engine::DateTime now);  // by its greatest unit
std::string GetRemainTimeString_DayAndHours(engine::DateTime end, engine::DateTime now);  // days, or hours
std::string GetFacilityRemainTimeString(engine::DateTime end, engine::DateTime now);
std::string GetFacilityRemainTimeString(engine::DateTime end, engine::DateTime now,
                                        const std::string& format);

}  // namespace GameSupport
