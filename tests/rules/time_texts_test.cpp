/*
 * Checks how dates, durations and remaining times are written. A test first configures the
 * service, which decides the order of a date, and then opens the texts, whose formats stay open as
 * long as the object lives. The expected strings follow from the formats in the fixture, so a
 * changed format changes them too.
 */
#include "rules/time_texts.h"

#include "support/game_fixture.h"
#include "support/texts.h"

using namespace GameSupport;

class TimeTexts : public GameTest {
 protected:
  // Each text shows its kind and all that it is given.
  const std::vector<std::pair<int32_t, const char*>> formats{
      {194, "Thu"},
      {232, "{0}:{1:D2}:{2:D2}"},
      {239, "{0}'{1}.{2}"},
      {261, "{0}h{1}m"},
      {262, "{0}m"},
      {263, "{0}s"},
      {264, "{0}m{1}s"},
      {280, "{0}h"},
      {281, "{0}d"},
      {300, "{0}/{1}/{2} {3} {4}:{5:D2}"},
      {301, "{0} {1} {2} {3}:{4:D2}"},
      {302, "from {0}"},
      {303, "until {0}"},
      {304, "{0} to {1}"},
      {1298, "soon"},
      {1561, "January"},
      {1720, "ends {0}"},
  };
  // The single digits of day, month and minute show where a zero is put in front: just the minute
  // gets one.
  const DateTime date{2020, 1, 2, 13, 5};
};

TEST_F(TimeTexts, writeDatesAsTheBuildsPlayersDo) {
  configure(R"({"m_resLoadType": "Resources", "m_ServiceType": "Global"})");
  const OpenTexts texts(formats);
  // Here the day comes first and the month is a word; in Japan the same date starts with the year
  // and has the weekday.
  EXPECT_EQ(GetStartTime(date), "from 2 January 2020 13:05");
  EXPECT_EQ(GetEndTime(date), "until 2 January 2020 13:05");
  EXPECT_EQ(GetEndTime(date, false), "2 January 2020 13:05");
  EXPECT_EQ(GetPeriodTime(date, date.addMinutes(1)), "2 January 2020 13:05 to 2 January 2020 13:06");
}

TEST_F(TimeTexts, writeDatesInJapanWithTheDayOfTheWeek) {
  configure(R"({"m_resLoadType": "Resources", "m_ServiceType": "Japan"})");
  const OpenTexts texts(formats);
  EXPECT_EQ(GetDateTimeFullString(date), "2020/1/2 " + GetDay(date) + " 13:05");
  // Days are counted from Sunday as 0, so this Thursday is 4.
  EXPECT_EQ(date.dayOfWeek(), 4);
  EXPECT_EQ(GetPackageEndTime(date), "ends 2 " + GetMonth(1) + " 2020 13:05");
}

TEST_F(TimeTexts, writeDurations) {
  configure(R"({"m_resLoadType": "Resources", "m_ServiceType": "Global"})");
  const OpenTexts texts(formats);
  // 93784 seconds are 26 hours, 3 minutes and 4 seconds. The brief form drops the seconds once
  // there are minutes. The detailed one leaves out parts that are zero, and below an hour it
  // begins with a space unless nothing is left at all.
  const struct {
    int32_t seconds;
    const char *brief, *detailed, *clock;
  } cases[] = {{0, "0s", "0s", "0:00:00"},
               {59, "59s", " 59s", "0:00:59"},
               {60, "1m", " 1m", "0:01:00"},
               {3600, "1h0m", "1h", "1:00:00"},
               {93784, "26h3m", "26h 3m 4s", "26:03:04"}};
  for (const auto& [seconds, brief, detailed, clock] : cases) {
    EXPECT_EQ(GetTimeString(seconds), brief);
    EXPECT_EQ(GetTimeStringWithDetail(seconds), detailed);
    // The added half second must be cut off, not rounded up.
    EXPECT_EQ(GetFacilityTimeString(static_cast<float>(seconds) + 0.5f), clock);
    EXPECT_EQ(GetFacilityRemainTimeString(date.addSeconds(seconds), date), clock);
  }
  EXPECT_EQ(GetTimeString(TimeSpan::fromSeconds(59)), "59s");
  EXPECT_EQ(GetTimeString(TimeSpan::fromMinutes(23)), "23m");
  EXPECT_EQ(GetTimeString(TimeSpan::fromMinutes(61)), "1h 1m");
  // Given a TimeSpan, the text splits off days: 26 hours become 1d 2h, where the overload for
  // seconds keeps counting hours.
  EXPECT_EQ(GetTimeString(TimeSpan::fromHours(26)), "1d 2h 0m");
  // The score is in milliseconds: 83456 are 83.456 seconds, or 1 minute and 23.456.
  EXPECT_EQ(GetTimeHighestScore(83456), "1'23.456");
}

TEST_F(TimeTexts, writeWhatIsLeft) {
  configure(R"({"m_resLoadType": "Resources", "m_ServiceType": "Global"})");
  const OpenTexts texts(formats);
  // A time that has passed gives "-", while exactly 0 still counts as left. The rough form says
  // "soon" below an hour and then names the largest unit: 104400 seconds are 29 hours, so 1d.
  const struct {
    int32_t seconds;
    const char *left, *rough;
  } cases[] = {{-1, "-", "-"},         {0, "0s", "soon"},    {1800, "30m0s", "soon"},
               {18600, "5h10m", "5h"}, {104400, "1d", "1d"}, {183600, "2d", "2d"}};
  for (const auto& [seconds, left, rough] : cases) {
    EXPECT_EQ(GetRemainTimeString(date.addSeconds(seconds), date), left);
    EXPECT_EQ(GetRemainTimeString_DayAndHours(date.addSeconds(seconds), date), rough);
  }
  // An end that has passed stops at zero and doesn't go negative.
  EXPECT_EQ(GetFacilityRemainTimeString(date, date.addSeconds(1)), "0:00:00");
  // Hours, minutes and seconds are handed to the given format in this order; 61 seconds fill {1}
  // and {2} with 1 and 1.
  EXPECT_EQ(GetFacilityRemainTimeString(date.addSeconds(61), date, "{1} {2}"), "1 1");
}
