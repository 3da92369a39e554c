#pragma once
// Calendar time as a count of 100-nanosecond ticks since the first day of year 1, without a time zone.
//
// Tick 0 means "none" and is also the smallest date; kMaxDateTime means "never ends". Arithmetic saturates at
// both, so an end date in the year 9999 may safely be shifted by a zone offset. Which clock a value belongs
// to (UTC, the server's or the device's) is for the field that holds it to say.

#include <compare>
#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

class TimeSpan {
 public:
  static constexpr int64_t kTicksPerSecond = 10'000'000;

  constexpr TimeSpan() = default;
  constexpr explicit TimeSpan(int64_t ticks) : ticks_(ticks) {}
  static TimeSpan fromSeconds(double seconds);  // saturates
  static TimeSpan fromMinutes(double minutes) { return fromSeconds(minutes * 60); }
  static TimeSpan fromHours(double hours) { return fromSeconds(hours * 3600); }
  static TimeSpan fromDays(double days) { return fromSeconds(days * 86400); }

  constexpr int64_t ticks() const { return ticks_; }

  // The parts of "days hours:minutes:seconds.milliseconds"; all carry the sign of the whole.
  int32_t days() const { return static_cast<int32_t>(ticks_ / kTicksPerSecond / 86400); }
  int32_t hours() const { return static_cast<int32_t>(ticks_ / kTicksPerSecond / 3600 % 24); }
  int32_t minutes() const { return static_cast<int32_t>(ticks_ / kTicksPerSecond / 60 % 60); }
  int32_t seconds() const { return static_cast<int32_t>(ticks_ / kTicksPerSecond % 60); }
  int32_t milliseconds() const { return static_cast<int32_t>(ticks_ / 10'000 % 1000); }

  double totalSeconds() const { return static_cast<double>(ticks_) / kTicksPerSecond; }
  double totalMinutes() const { return totalSeconds() / 60; }
  double totalHours() const { return totalSeconds() / 3600; }
  double totalDays() const { return totalSeconds() / 86400; }

  TimeSpan operator+(TimeSpan o) const;  // saturates
  TimeSpan operator-(TimeSpan o) const {
    return *this + TimeSpan(o.ticks_ == INT64_MIN ? INT64_MAX : -o.ticks_);
  }
  TimeSpan operator-() const { return TimeSpan() - *this; }
  friend constexpr auto operator<=>(TimeSpan, TimeSpan) = default;

 private:
  int64_t ticks_ = 0;
};

class DateTime {
 public:
  static constexpr int64_t kMaxTicks = 3'155'378'975'999'999'999;

  constexpr DateTime() = default;
  constexpr explicit DateTime(int64_t ticks)
      : ticks_(ticks < 0           ? 0
               : ticks > kMaxTicks ? kMaxTicks
                                   : ticks) {}
  // Parts outside the calendar (month 13, 30 February, year 0) give none.
  DateTime(int32_t year, int32_t month, int32_t day, int32_t hour = 0, int32_t minute = 0, int32_t second = 0,
           int32_t millisecond = 0);

  constexpr int64_t ticks() const { return ticks_; }
  constexpr bool isNone() const { return ticks_ == 0; }

  int32_t year() const;
  int32_t month() const;
  int32_t day() const;
  int32_t hour() const { return static_cast<int32_t>(ticks_ / TimeSpan::kTicksPerSecond / 3600 % 24); }
  int32_t minute() const { return static_cast<int32_t>(ticks_ / TimeSpan::kTicksPerSecond / 60 % 60); }
  int32_t second() const { return static_cast<int32_t>(ticks_ / TimeSpan::kTicksPerSecond % 60); }
  int32_t millisecond() const { return static_cast<int32_t>(ticks_ / 10'000 % 1000); }
  int32_t dayOfWeek() const;  // Sunday 0
  DateTime date() const;      // midnight of the same day

  DateTime addSeconds(double seconds) const { return *this + TimeSpan::fromSeconds(seconds); }
  DateTime addMinutes(double minutes) const { return *this + TimeSpan::fromMinutes(minutes); }
  DateTime addHours(double hours) const { return *this + TimeSpan::fromHours(hours); }
  DateTime addDays(double days) const { return *this + TimeSpan::fromDays(days); }
  DateTime addMonths(int32_t months) const;  // the day is cut to the length of the new month

  DateTime operator+(TimeSpan span) const;  // stays between none and kMaxDateTime
  DateTime operator-(TimeSpan span) const { return *this + -span; }
  TimeSpan operator-(DateTime o) const { return TimeSpan(ticks_ - o.ticks_); }
  friend constexpr auto operator<=>(DateTime, DateTime) = default;

 private:
  int64_t ticks_ = 0;
};

// 9999-12-31 23:59:59.9999999
constexpr DateTime kMaxDateTime{DateTime::kMaxTicks};

int32_t daysInMonth(int32_t year, int32_t month);  // 0 for a month outside 1 to 12

// Text for the settings store: one fixed form, exact to the second. Unreadable text gives none.
std::string toText(DateTime time);
DateTime dateTimeFromText(std::string_view text);

// Dates as people and server files write them: ISO forms and "yyyy/MM/dd HH:mm[:ss]", with "-" or "/".
// Anything else gives none.
DateTime parseDateTime(std::string_view text);

}  // namespace engine
