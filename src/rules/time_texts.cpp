/*
 * Turns dates, durations and time left into localized text. The functions cut a value into whole
 * units and pass them to text(), which fetches the wording by its id; only the clock with a
 * caller's format is filled in directly. Start, end and period texts wrap the result of
 * GetDateTimeFullString(), so they follow its choice of date order. The current time comes in as
 * an argument and is not read here.
 */
#include "rules/time_texts.h"

#include <cstdlib>

#include "core/FLocalizeString.h"

namespace GameSupport {
namespace {

// Added to the month's number: month 1 gives text 1561, month 12 gives 1572.
constexpr int32_t kBeforeJanuary = 1560;
constexpr int32_t kBestTime = 239;
constexpr int32_t kHoursAndMinutes = 261, kMinutes = 262, kMinutesAndSeconds = 264;
constexpr int32_t kUnderAnHour = 1298;
constexpr int32_t kFrom = 302, kUntil = 303, kPeriod = 304, kDate = 307, kOfferUntil = 1720;
constexpr const char* kOver = "-";

template <class Id, class... Args>
std::string text(Id id, const Args&... args) {
  return FLocalizeString::Instance()->GetText(id, args...);
}

std::string dateWithMonthName(DateTime time) {
  return text(eTEXTID::DATE_WITH_MONTH_TEXT, time.day(), GetMonth(time.month()), time.year(), time.hour(),
              time.minute());
}

}  // namespace

// --- Dates

std::string GetDay(DateTime date) { return text(toNumber(eTEXTID::WEEKDAY_SHORT_START) + date.dayOfWeek()); }
std::string GetMonth(int32_t month) { return text(kBeforeJanuary + month); }

std::string GetDateTimeFullString(DateTime time) {
  if (!FLocalizeString::IsJapanService()) return dateWithMonthName(time);
  return text(eTEXTID::DATE_WITH_WEEKDAY_TEXT, time.year(), time.month(), time.day(), GetDay(time),
              time.hour(), time.minute());
}

std::string GetDateString(DateTime date) {
  return text(kDate, date.day(), GetMonth(date.month()), date.year());
}

std::string GetStartTime(DateTime start) { return text(kFrom, GetDateTimeFullString(start)); }

std::string GetEndTime(DateTime end, bool addUntil) {
  const std::string date = GetDateTimeFullString(end);
  return addUntil ? text(kUntil, date) : date;
}

std::string GetPackageEndTime(DateTime end, bool addUntil) {
  const std::string date = dateWithMonthName(end);
  return addUntil ? text(kOfferUntil, date) : date;
}

std::string GetPeriodTime(DateTime start, DateTime end) {
  return text(kPeriod, GetDateTimeFullString(start), GetDateTimeFullString(end));
}

// --- Durations

std::string GetTimeString(int32_t seconds) {
  // 3725 seconds give 1 hour and 2 minutes; the 5 seconds left over are dropped.
  const int32_t hours = seconds / 3600, minutes = seconds % 3600 / 60;
  if (hours != 0) return text(kHoursAndMinutes, hours, minutes);
  // Seconds are reached only below one minute, so the whole value can be shown undivided.
  return minutes != 0 ? text(kMinutes, minutes) : text(eTEXTID::SECONDS_TEXT, seconds);
}

std::string GetTimeString(TimeSpan span) {
  if (span.totalMinutes() < 1) return text(eTEXTID::SECONDS_TEXT, span.seconds());
  const std::string days = span.days() >= 1 ? text(eTEXTID::DAYS_TEXT, span.days()) + " " : "";
  // Asks for the total hours, so that a span of 1 day and 5 minutes still shows 0 hours between
  // the two.
  const std::string hours = span.totalHours() >= 1 ? text(eTEXTID::HOURS_TEXT, span.hours()) + " " : "";
  return days + hours + text(kMinutes, span.minutes());
}

std::string GetTimeStringWithDetail(int32_t seconds) {
  // Every part below is left out when it is 0, which would leave the text empty.
  if (seconds == 0) return text(eTEXTID::SECONDS_TEXT, 0);
  std::string all;
  if (const int32_t hours = seconds / 3600) all += text(eTEXTID::HOURS_TEXT, hours);
  if (const int32_t minutes = seconds % 3600 / 60) all += " " + text(kMinutes, minutes);
  if (const int32_t rest = seconds % 60) all += " " + text(eTEXTID::SECONDS_TEXT, rest);
  return all;
}

std::string GetTimeHighestScore(int32_t milliseconds) {
  // 83456 milliseconds give 1 minute, 23 seconds and 456 milliseconds.
  return text(kBestTime, milliseconds / 60000, milliseconds / 1000 % 60, milliseconds % 1000);
}

std::string GetFacilityTimeString(float seconds) {
  const int32_t whole = toInt(seconds);
  // The hours don't wrap at a day: 90000 seconds show as 25, 0 and 0.
  return text(eTEXTID::CLOCK_TEXT, whole / 3600, whole % 3600 / 60, whole % 60);
}

// --- Time left

std::string GetRemainTimeString(DateTime end, DateTime now) {
  const TimeSpan left = end - now;
  // Only a negative rest is over. At the very end time all units are 0 and the last line shows 0
  // seconds.
  if (left < TimeSpan()) return kOver;
  // The first unit that isn't 0 decides: 1 day and 23 hours show as 1 day.
  if (left.days() != 0) return text(eTEXTID::DAYS_TEXT, left.days());
  if (left.hours() != 0) return text(kHoursAndMinutes, left.hours(), left.minutes());
  if (left.minutes() != 0) return text(kMinutesAndSeconds, left.minutes(), left.seconds());
  return text(eTEXTID::SECONDS_TEXT, left.seconds());
}

std::string GetRemainTimeString_DayAndHours(DateTime end, DateTime now) {
  const TimeSpan left = end - now;
  if (left < TimeSpan()) return kOver;
  if (left.days() != 0) return text(eTEXTID::DAYS_TEXT, left.days());
  // The last hour has a fixed text without a number, also used when exactly nothing is left.
  return left.hours() != 0 ? text(eTEXTID::HOURS_TEXT, left.hours()) : text(kUnderAnHour);
}

std::string GetFacilityRemainTimeString(DateTime end, DateTime now) {
  // Fetched without values here; the overload below fills them in.
  return GetFacilityRemainTimeString(end, now, text(eTEXTID::CLOCK_TEXT));
}

std::string GetFacilityRemainTimeString(DateTime end, DateTime now, const std::string& format) {
  const TimeSpan left = std::max(end - now, TimeSpan());
  // Days go into the hours, as the format gets three numbers only: 2 days and 3 hours make 51
  // hours.
  return fillIn(format, left.days() * 24 + left.hours(), left.minutes(), left.seconds());
}

}  // namespace GameSupport
