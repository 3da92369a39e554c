/*
 * Checks dates, spans of time, their texts and the clock against values worked out by hand or by a
 * plain counter running beside them. The DateTime tests share nothing and need no set-up. The
 * Clock tests change state of the whole process, the source of the clock and the TZ variable, so
 * their fixture puts both back afterwards. Results beyond the calendar are expected to stop at its
 * first or last instant instead of wrapping around.
 */
#include "engine/time/date_time.h"

#include <gtest/gtest.h>

#include "engine/time/clock.h"

namespace engine {
namespace {

TEST(DateTime, EveryDayHasItsDate) {
  const DateTime end(801, 1, 1);  // the calendar repeats itself every 400 years
  // A second calendar of plain integers, moved on by hand below, so that DateTime is not measured
  // by its own arithmetic.
  int32_t year = 1, month = 1, day = 1;
  for (DateTime time; time < end; time = time.addDays(1)) {
    if (time.day() != day || time.month() != month || time.year() != year ||
        DateTime(year, month, day) != time)
      FAIL() << toText(time) << " should be " << year << '-' << month << '-' << day;
    if (++day <= daysInMonth(year, month)) continue;
    day = 1;
    // December gives 12 % 12 + 1 = 1, and only that step to January raises the year.
    month = month % 12 + 1;
    year += month == 1;
  }
  EXPECT_EQ(year, 801);
  EXPECT_EQ(toText(kMaxDateTime), "9999-12-31 23:59:59");
}

TEST(DateTime, Parts) {
  const DateTime time(2024, 2, 29, 23, 59, 58, 7);
  // A tick is 100 nanoseconds, so the 7 milliseconds are the 70'000 at the end.
  EXPECT_EQ(time.ticks(), 638'448'479'980'070'000);
  EXPECT_EQ(time.hour() * 10000 + time.minute() * 100 + time.second(), 235958);
  EXPECT_EQ(time.millisecond(), 7);
  // Days of the week count from Sunday as 0; this one was a Thursday.
  EXPECT_EQ(time.dayOfWeek(), 4);
  EXPECT_EQ(time.date(), DateTime(2024, 2, 29));
  // One part out of range makes the whole date none; it doesn't roll over into the next month or
  // day.
  for (const DateTime none :
       {DateTime(2023, 2, 29), DateTime(2024, 13, 1), DateTime(2024, 0, 1), DateTime(0, 1, 1),
        DateTime(10'000, 1, 1), DateTime(2024, 1, 1, 24), DateTime(2024, 1, 1, 0, 0, -1)})
    EXPECT_TRUE(none.isNone());
}

TEST(DateTime, ArithmeticStaysInTheCalendar) {
  const DateTime time(2024, 1, 31, 6);
  // A day the target month lacks becomes its last one: 31 January goes to 29 February in 2024 and
  // to 28 February in 2023.
  EXPECT_EQ(time.addMonths(1), DateTime(2024, 2, 29, 6));
  EXPECT_EQ(time.addMonths(-11), DateTime(2023, 2, 28, 6));
  EXPECT_EQ(time.addMonths(INT32_MAX), kMaxDateTime);
  EXPECT_EQ(time.addMonths(INT32_MIN), DateTime());
  EXPECT_EQ(time.addSeconds(0.1).ticks() - time.ticks(), 1'000'000);
  EXPECT_EQ(time.addDays(1e300), kMaxDateTime);
  EXPECT_EQ(kMaxDateTime.addHours(9), kMaxDateTime);
  EXPECT_EQ(DateTime().addHours(-9), DateTime());
  EXPECT_EQ(DateTime(INT64_MIN), DateTime());
  EXPECT_EQ(TimeSpan::fromDays(std::nan("")), TimeSpan());
  // The product already stands at the lowest span, and taking one more tick away must not wrap it
  // to a positive one.
  EXPECT_EQ(TimeSpan::fromDays(-1e300) - TimeSpan(1), TimeSpan(INT64_MIN));
  // The difference is -(1 day 3:04:05.006), and its parts are cut towards zero, so they carry the
  // same sign.
  const TimeSpan span = DateTime(2024, 1, 1) - DateTime(2024, 1, 2, 3, 4, 5, 6);
  EXPECT_EQ(span.days(), -1);
  EXPECT_EQ(span.hours(), -3);
  EXPECT_EQ(span.milliseconds(), -6);
}

TEST(DateTime, Texts) {
  const DateTime time(2024, 3, 1, 5, 7, 9);
  EXPECT_EQ(toText(time), "2024-03-01 05:07:09");
  EXPECT_EQ(dateTimeFromText(toText(time)), time);
  EXPECT_EQ(dateTimeFromText(toText(DateTime())), DateTime());

  // An offset is taken off to reach UTC: +09:00 moves the time back by 9 hours, -0330 forward by
  // 210 minutes. Seven digits of a fraction fill the ticks of a second, hence 1'234'567.
  const std::pair<const char*, DateTime> cases[] = {
      {"2024-03-01", time.date()},
      {" 2024/3/1 5:07 ", time.addSeconds(-9)},
      {"2024-03-01T05:07:09", time},
      {"2024-03-01T05:07:09.25", time.addSeconds(0.25)},
      {"2024-03-01T05:07:09.123456789Z", time + TimeSpan(1'234'567)},
      {"2024-03-01T05:07:09Z", time},
      {"2024-03-01T05:07:09+09:00", time.addHours(-9)},
      {"2024-03-01 05:07-0330", time.addSeconds(-9).addMinutes(210)},
  };
  for (const auto& [text, expected] : cases) EXPECT_EQ(toText(parseDateTime(text)), toText(expected)) << text;

  for (const char* text :
       {"", "soon", "2024", "2024-03", "24-03-01", "2024-03/01", "2024-03-01T", "2024-03-01 5",
        "2024-03-01 05:7", "2024-03-01 05:07:09.", "2024-03-01 25:00", "2024-02-30", "2024-03-01 05:07 PM",
        "2024-03-01T05:07+9", "2024-03-01T05:07+25:00", "2024-03-01Z", "20240301"})
    EXPECT_TRUE(parseDateTime(text).isNone()) << text;
}

class Clock : public testing::Test {
 protected:
  void TearDown() override {
    clock::useDevice();
    unsetenv("TZ");
    tzset();
  }
  static void live(const char* zone) {
    // The C library reads TZ again only when told to, so tzset() has to follow.
    setenv("TZ", zone, 1);
    tzset();
  }
};

TEST_F(Clock, StandsWhereItIsSet) {
  const TimeSpan before = clock::monotonic();
  const DateTime start(2024, 7, 1, 20);
  clock::setManual(start, {.baseOffset = TimeSpan::fromHours(1), .daylightSaving = TimeSpan::fromHours(1)});
  const TimeSpan then = clock::monotonic();
  clock::advance(TimeSpan::fromHours(3));
  EXPECT_EQ(clock::utcNow(), start.addHours(3));
  EXPECT_EQ(clock::localNow(), start.addHours(5));
  EXPECT_EQ(clock::baseUtcOffset(), TimeSpan::fromHours(1));
  EXPECT_EQ(clock::monotonic() - then, TimeSpan::fromHours(3));

  // Monotonic time keeps the three hours of the manual clock, while advance() does nothing to the
  // device's.
  clock::useDevice();
  clock::advance(TimeSpan::fromDays(1000));
  EXPECT_GE(clock::monotonic() - before, TimeSpan::fromHours(3));
  EXPECT_LT(clock::monotonic() - before, TimeSpan::fromHours(4));
}

TEST_F(Clock, BaseOffsetLeavesOutDaylightSaving) {
  live("CET-1CEST,M3.5.0,M10.5.0/3");  // at nearly any time of the year one of the two saves daylight
  EXPECT_EQ(clock::baseUtcOffset(), TimeSpan::fromHours(1));
  live("NZST-12NZDT,M9.5.0,M4.1.0/3");
  EXPECT_EQ(clock::baseUtcOffset(), TimeSpan::fromHours(12));
  // POSIX zones count westwards: 3:30 lies behind UTC, at -210 minutes, and KST-9 lies 540 ahead.
  live("NST3:30");
  EXPECT_EQ(clock::baseUtcOffset(), TimeSpan::fromMinutes(-210));
  live("KST-9");
  // The two clocks are read one after the other, so the difference is rounded to whole minutes.
  const TimeSpan shift = clock::localNow() - clock::utcNow();
  EXPECT_EQ(std::round(shift.totalMinutes()), 540);
}

}  // namespace
}  // namespace engine
