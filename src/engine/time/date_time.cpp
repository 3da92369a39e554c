/*
 * Turns calendar dates into ticks and back, and reads dates from text. A DateTime holds ticks
 * alone, so its year, month and day are worked out by dateOfDay() on each call, and dayOfDate()
 * makes the way back. Additions go through saturatingSum(), and the DateTime constructor then
 * clamps to its own range. parseDateTime() moves a Reader over the text once, from left to right,
 * and gives none at the first thing that does not fit.
 */
#include "engine/time/date_time.h"

#include "engine/text/format.h"
#include "engine/text/text.h"

namespace engine {

namespace {

constexpr int64_t kTicksPerDay = TimeSpan::kTicksPerSecond * 86400;

// Days are counted from 1 March of the year 0, so that a leap day ends its year, its century and its era of
// 400 years; the months of such a year then begin at day (153 * month + 2) / 5.
constexpr int32_t kDaysBeforeYearOne = 306;
constexpr int32_t kDaysOfEra = 146'097;

struct Date {
  int32_t year, month, day;
};

// The three corrections for leap days let a plain division by 365 find the year, 0 to 399 within
// its era. Day 0 becomes 306: year 0, day 306 of it and month 10 counted from March, which is 1
// January of the next year, year 1.
Date dateOfDay(int32_t day) {
  day += kDaysBeforeYearOne;
  const int32_t era = day / kDaysOfEra;
  const int32_t dayOfEra = day % kDaysOfEra;
  const int32_t yearOfEra = (dayOfEra - dayOfEra / 1460 + dayOfEra / 36524 - dayOfEra / 146096) / 365;
  const int32_t dayOfYear = dayOfEra - (365 * yearOfEra + yearOfEra / 4 - yearOfEra / 100);
  const int32_t month = (5 * dayOfYear + 2) / 153;
  return {yearOfEra + era * 400 + (month >= 10), month < 10 ? month + 3 : month - 9,
          dayOfYear - (153 * month + 2) / 5 + 1};
}

// The inverse of dateOfDay(). January and February belong to the year before, as months 10 and 11.
// 1 March of year 1 gives 365 - 306 = 59.
int32_t dayOfDate(const Date& date) {
  const int32_t year = date.year - (date.month <= 2);
  const int32_t month = (date.month + 9) % 12;
  return 365 * year + year / 4 - year / 100 + year / 400 + (153 * month + 2) / 5 + date.day - 1 -
         kDaysBeforeYearOne;
}

Date dateOf(DateTime time) { return dateOfDay(static_cast<int32_t>(time.ticks() / kTicksPerDay)); }

int64_t saturatingSum(int64_t a, int64_t b) {
  int64_t sum;
  if (!__builtin_add_overflow(a, b, &sum)) return sum;
  // A sum overflows only if both numbers have the same sign, so the sign of one tells which end
  // was passed.
  return b < 0 ? INT64_MIN : INT64_MAX;
}

// Reads a date-time from left to right; each step says whether the text went on as it should.
class Reader {
 public:
  explicit Reader(std::string_view text) : rest_(text) {}

  bool atEnd() const { return rest_.empty(); }
  bool take(char c) {
    if (!rest_.starts_with(c)) return false;
    rest_.remove_prefix(1);
    return true;
  }
  bool number(int32_t& value, size_t leastDigits, size_t mostDigits) {
    value = 0;
    size_t digits = 0;
    for (; digits < mostDigits && digits < rest_.size() && isDigit(rest_[digits]); ++digits)
      value = value * 10 + (rest_[digits] - '0');
    rest_.remove_prefix(digits);
    return digits >= leastDigits;
  }
  // The digits behind the point, however many, as ticks.
  bool fraction(int64_t& ticks) {
    // The first digit is worth 1,000,000 ticks. Behind the seventh `worth` is 0, so further digits
    // are read but add nothing.
    int64_t worth = TimeSpan::kTicksPerSecond;
    const size_t before = rest_.size();
    for (; !rest_.empty() && isDigit(rest_[0]); rest_.remove_prefix(1))
      ticks += (rest_[0] - '0') * (worth /= 10);
    return rest_.size() < before;
  }

 private:
  static bool isDigit(char c) { return c >= '0' && c <= '9'; }
  std::string_view rest_;
};

// "Z", "+09:00" or "-0330"; nothing counts as UTC.
bool readOffset(Reader& reader, TimeSpan& offset) {
  if (reader.atEnd() || reader.take('Z')) return true;
  const bool west = reader.take('-');
  int32_t hours, minutes;
  if (!west && !reader.take('+')) return false;
  if (!reader.number(hours, 2, 2)) return false;
  // The colon may be missing, so the result does not matter.
  reader.take(':');
  if (!reader.number(minutes, 2, 2) || hours > 14 || minutes > 59) return false;
  offset = TimeSpan::fromMinutes(hours * 60 + minutes);
  if (west) offset = -offset;
  return true;
}

}  // namespace

// The bounds are checked as doubles before the cast, since casting a number outside int64 is
// undefined. NaN gives a span of 0.
TimeSpan TimeSpan::fromSeconds(double seconds) {
  const double ticks = std::round(seconds * kTicksPerSecond);
  if (std::isnan(ticks)) return {};
  constexpr double kEnd = 9223372036854775808.0;  // the first number beyond int64
  return TimeSpan(ticks >= kEnd ? INT64_MAX : ticks < -kEnd ? INT64_MIN : static_cast<int64_t>(ticks));
}

TimeSpan TimeSpan::operator+(TimeSpan o) const { return TimeSpan(saturatingSum(ticks_, o.ticks_)); }

DateTime::DateTime(int32_t year, int32_t month, int32_t day, int32_t hour, int32_t minute, int32_t second,
                   int32_t millisecond) {
  const auto within = [](int32_t value, int32_t low, int32_t high) { return value >= low && value <= high; };
  // daysInMonth() gives 0 for a wrong month, so the check of the day refuses it too. The early
  // return leaves tick 0, which is none.
  if (!within(year, 1, 9999) || !within(day, 1, daysInMonth(year, month)) || !within(hour, 0, 23) ||
      !within(minute, 0, 59) || !within(second, 0, 59) || !within(millisecond, 0, 999))
    return;
  const int64_t seconds = int64_t{dayOfDate({year, month, day})} * 86400 + hour * 3600 + minute * 60 + second;
  ticks_ = seconds * TimeSpan::kTicksPerSecond + millisecond * 10'000;
}

int32_t DateTime::year() const { return dateOf(*this).year; }
int32_t DateTime::month() const { return dateOf(*this).month; }
int32_t DateTime::day() const { return dateOf(*this).day; }
// Day 0, 1 January of year 1, is a Monday.
int32_t DateTime::dayOfWeek() const { return static_cast<int32_t>((ticks_ / kTicksPerDay + 1) % 7); }
DateTime DateTime::date() const { return DateTime(ticks_ - ticks_ % kTicksPerDay); }

DateTime DateTime::addMonths(int32_t months) const {
  const Date date = dateOf(*this);
  // Months are counted from January of year 0, so anything below 12 lies before year 1. 31 January
  // 2024 plus 1 gives 24289: year 2024, month 2, and the day is cut to 29.
  const int64_t month = int64_t{date.year} * 12 + date.month - 1 + months;
  if (month < 12) return {};
  if (month >= 10'000 * 12) return kMaxDateTime;
  const auto newYear = static_cast<int32_t>(month / 12), newMonth = static_cast<int32_t>(month % 12 + 1);
  return DateTime(newYear, newMonth, std::min(date.day, daysInMonth(newYear, newMonth))) +
         TimeSpan(ticks_ % kTicksPerDay);
}

DateTime DateTime::operator+(TimeSpan span) const { return DateTime(saturatingSum(ticks_, span.ticks())); }

int32_t daysInMonth(int32_t year, int32_t month) {
  if (month < 1 || month > 12) return 0;
  if (month == 2) return year % 4 == 0 && (year % 100 != 0 || year % 400 == 0) ? 29 : 28;
  return month == 4 || month == 6 || month == 9 || month == 11 ? 30 : 31;
}

std::string toText(DateTime time) { return FormatArg(time).text("yyyy-MM-dd HH:mm:ss"); }
DateTime dateTimeFromText(std::string_view text) { return parseDateTime(text); }

DateTime parseDateTime(std::string_view text) {
  Reader reader(trimmed(text));
  int32_t year, month, day, hour = 0, minute = 0, second = 0;
  int64_t fraction = 0;
  TimeSpan offset;
  if (!reader.number(year, 4, 4)) return {};
  // The first separator decides the second: "2024/05-01" gives none.
  const char separator = reader.take('/') ? '/' : '-';
  if (separator == '-' && !reader.take('-')) return {};
  if (!reader.number(month, 1, 2) || !reader.take(separator) || !reader.number(day, 1, 2)) return {};
  if (!reader.atEnd()) {
    if (!reader.take('T') && !reader.take(' ')) return {};
    if (!reader.number(hour, 1, 2) || !reader.take(':') || !reader.number(minute, 2, 2)) return {};
    if (reader.take(':')) {
      if (!reader.number(second, 2, 2)) return {};
      if (reader.take('.') && !reader.fraction(fraction)) return {};
    }
    if (!readOffset(reader, offset) || !reader.atEnd()) return {};
  }
  const DateTime time(year, month, day, hour, minute, second);
  // A refused date must leave here as it is, or a fraction or a western offset would turn none
  // into a real time. The offset is taken off to reach UTC: 09:00+09:00 becomes 00:00.
  return time.isNone() ? time : time + TimeSpan(fraction) - offset;
}

}  // namespace engine
