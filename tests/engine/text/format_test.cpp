/*
 * Checks how values become text. FormatArg holds one value and writes it by a picture such as
 * "#,##0", fillIn puts such arguments into the numbered places of a text, and the ENUM macro gives
 * enums names that both can use. What can't be understood is kept as text or written plainly
 * instead of failing. The marks for thousands and decimals are shared by the whole process.
 */
#include "engine/text/format.h"
#include "engine/text/number_marks.h"

#include <gtest/gtest.h>

#include <limits>

namespace engine {

// LEMON_ follows PEAR and so is 6, while GREEN_APPLE shares the 0 of APPLE. The spelling below
// replaces the name of LEMON_ in both directions.
ENUM(Fruit, int32_t, APPLE, PEAR = 5, LEMON_, GREEN_APPLE = 0)
ENUM_SPELLING(Fruit, {Fruit::LEMON_, "_LEMON_"})

namespace {

// A 0 in a picture forces a digit and a # shows one only if needed, so 0 gives "0" by "#,##0" but
// nothing by "#,#". Halves round away from zero, -0.25 to -0.3, and a result of zero drops its
// sign. The float 0.145f lies just below 0.145 yet gives 0.15, so rounding starts from its short
// decimal digits.
TEST(Format, Numbers) {
  const struct {
    FormatArg value;
    const char* picture;
    const char* text;
  } cases[] = {
      {1234567, "#,##0", "1,234,567"},
      {999, "#,##0", "999"},
      {-1000, "#,##0", "-1,000"},
      {0, "#,##0", "0"},
      {0, "#,#", ""},
      {1000, "###,###", "1,000"},
      {0, "#,0", "0"},
      {INT64_MIN, "#,##0", "-9,223,372,036,854,775,808"},
      {UINT64_MAX, "#,##0", "18,446,744,073,709,551,615"},
      {5, "00", "05"},
      {5, "0#", "05"},
      {-5, "D2", "-05"},
      {1234, "0,000,000", "0,001,234"},
      {0.0f, "#.##", ""},
      {0.5f, "#.##", ".5"},
      {12.3f, "#.##", "12.3"},
      {100.0f, "#.##", "100"},
      {1234.56f, "#,##0.#", "1,234.6"},
      {-0.25f, "0.0", "-0.3"},
      {-0.04f, "0.0", "0.0"},
      {0.145f, "F2", "0.15"},
      {2.5, "D1", "3"},
      {0.5f, "0", "1"},
      {999.95f, "F1", "1000.0"},
      {3, "F1", "3.0"},
      {16777216.0f, "#,##0", "16,777,216"},
      {1e20, "#,##0", "100,000,000,000,000,000,000"},
      {true, "0.0", "True"},
      {"text", "#,##0", "text"},
      // Without a picture, or with none that is known:
      {12.7f, "", "12.7"},
      {20.0f, "", "20"},
      {100000.0f, "", "100000"},
      {0.1f + 0.2f, "", "0.3"},
      {1234567.9f, "", "1234568"},
      {1.5e-7f, "", "0.00000015"},
      {1.0 / 3, "", "0.333333333333333"},
      {-0.0, "", "0"},
      {std::numeric_limits<double>::quiet_NaN(), "0.0", "NaN"},
      {-std::numeric_limits<float>::infinity(), "", "-Infinity"},
      {7, "0x", "7"},
      {7, "D-2", "7"},
      {7, "D1000", "7"},
  };
  for (const auto& c : cases) EXPECT_EQ(c.value.text(c.picture), c.text) << c.picture;
}

TEST(Format, PeopleReadTheMarksOfTheirLanguage) {
  // The first mark parts the thousands, the second the decimals. They apply only where a picture
  // is given: the bare {1} keeps its point.
  setNumberMarks(".,");
  EXPECT_EQ(fillIn("{0:#,##0} {1:0.0} {1}", 1234567, 2.5f), "1.234.567 2,5 2.5");
  // Put back for the tests that follow, as the marks outlive this one.
  setNumberMarks(",.");
}

TEST(Format, DatesAndTimeSpans) {
  // The last number of morning is milliseconds: 45 shows as .045 by "fff".
  const DateTime morning(2024, 3, 1, 0, 7, 9, 45), evening(1987, 12, 13, 15, 30);
  // Midnight is 12 on the clock of h. Text in quotes is copied, but a quote that is never closed
  // stands for itself, and the d after it is still the day.
  const struct {
    DateTime time;
    const char* picture;
    const char* text;
  } cases[] = {
      {morning, "yyyy-MM-dd_HH-mm-ss", "2024-03-01_00-07-09"},
      {morning, "yyyy/MM/dd HH:mm", "2024/03/01 00:07"},
      {morning, "h:mm tt", "12:07 AM"},
      {evening, "hh:mm t", "03:30 P"},
      {evening, "yy/M/d H:m:s", "87/12/13 15:30:0"},
      {morning, "yyyy年M月d日", "2024年3月1日"},
      {morning, "ss.fff", "09.045"},
      {evening, "ddd, dddd d MMM MMMM", "Sun, Sunday 13 Dec December"},
      {evening, "'am' d 'd", "am 13 '13"},
      {evening, "", "1987-12-13 15:30:00"},
  };
  for (const auto& c : cases) EXPECT_EQ(FormatArg(c.time).text(c.picture), c.text) << c.picture;

  EXPECT_EQ(toText(TimeSpan::fromSeconds(3661)), "01:01:01");
  // 49 hours are 2 days and 1 hour, with one sign for the whole.
  EXPECT_EQ(toText(-TimeSpan::fromHours(49)), "-2.01:00:00");
}

TEST(Format, AnythingOddStaysAsText) {
  const struct {
    const char* format;
    const char* text;
  } cases[] = {
      {"{1}{0}{1}", "{1}7{1}"},  // an argument's own braces are left alone
      {"{0:D2} of {2}", "07 of {2}"},
      {"{{0}}", "{7}"},
      {"{0", "{0"},
      {"{", "{"},
      {"}{}{:}{x}{-1}{0x}", "}{}{:}{x}{-1}{0x}"},
      {"{0:wrong}", "{0:wrong}"},
      {"{0:}", "7"},
      {"{99999999999999999999}", "{99999999999999999999}"},
  };
  // Argument 0 is 7 and argument 1 is the text "{1}", which shows that filled-in text is not
  // searched again. Doubled braces are no escape: only the inner pair of "{{0}}" is replaced.
  for (const auto& c : cases) EXPECT_EQ(fillIn(c.format, 7, "{1}"), c.text);
  EXPECT_EQ(fillIn("{0}"), "{0}");
}

TEST(EnumNames, LeadBothWays) {
  EXPECT_EQ(enumName(Fruit::PEAR), "PEAR");
  EXPECT_EQ(enumName(Fruit::LEMON_), "_LEMON_");
  EXPECT_EQ(toNumber(Fruit::LEMON_), 6);
  EXPECT_EQ(enumName(Fruit::GREEN_APPLE), "APPLE");  // the first of that number
  // A number without a name is written as digits, but digits are not read back as a value, as "5"
  // shows below.
  EXPECT_EQ(enumName(static_cast<Fruit>(-3)), "-3");
  EXPECT_EQ(enumValue<Fruit>("GREEN_APPLE"), Fruit::APPLE);
  EXPECT_EQ(enumValue<Fruit>("_LEMON_"), Fruit::LEMON_);
  // Names must match exactly, in case and spaces too, and LEMON_ is known only by its other
  // spelling.
  for (const char* none : {"LEMON_", "pear", "PEAR ", "5", ""}) EXPECT_FALSE(enumValue<Fruit>(none)) << none;
  EXPECT_EQ(enumValue("?", Fruit::PEAR), Fruit::PEAR);
  EXPECT_EQ(fillIn("{0} {1}", Fruit::PEAR, static_cast<Fruit>(9)), "PEAR 9");
}

}  // namespace
}  // namespace engine
