/*
 * Checks the helpers for UTF-8 text: cutting, conversion to and from UTF-16, splitting and
 * trimming, reading numbers, and Base64. Lengths and positions count UTF-16 units while the text
 * itself is kept in bytes, so much of this is about characters that take several of either. Broken
 * input gives replacement characters or an empty optional.
 */
#include "engine/text/text.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

// "a", a letter of two bytes, one of three, one of four (two units), "z".
const std::string kMixed = "aé日😀z";

TEST(Text, CutsCountUnitsAndSplitNoCharacter) {
  // The letters take 1, 1, 1, 2 and 1 units, 6 in all.
  EXPECT_EQ(textLength(kMixed), 6);
  // A character counts only if both its units are inside the cut: {0, 4} reaches just the first
  // half of the emoji and drops it, and {4, 2} begins in its second half and gives "z". A start of
  // -2 uses up two of the three units before the text begins. The count INT32_MAX must not
  // overflow when the start is added.
  const struct {
    int32_t from, count;
    const char* result;
  } cases[] = {
      {0, 6, "aé日😀z"},
      {1, 2, "é日"},
      {3, 2, "😀"},
      {0, 4, "aé日"},
      {3, 1, ""},
      {4, 2, "z"},
      {-2, 3, "a"},
      {0, -1, ""},
      {6, 1, ""},
      {9, 1, ""},
      {2, INT32_MAX, "日😀z"},
  };
  for (const auto& c : cases)
    EXPECT_EQ(cutText(kMixed, c.from, c.count), c.result) << c.from << ' ' << c.count;
  EXPECT_EQ(textBefore(kMixed, 3), "aé日");
}

TEST(Text, BrokenCharactersReadOneByOne) {
  // Each byte that belongs to no valid character gives one U+FFFD, and reading goes on at the next
  // byte: E6 97 z gives two marks and the z.
  const struct {
    const char* text;
    std::u16string_view units;
  } cases[] = {
      {"aé日😀z", u"aé日😀z"},
      {"\x80x", u"\xFFFDx"},                              // begins in the middle
      {"\xC3", u"\xFFFD"},                                // ends in the middle
      {"\xE6\x97z", u"\xFFFD\xFFFDz"},                    // goes on in the middle
      {"\xC0\xAF", u"\xFFFD\xFFFD"},                      // longer than need be
      {"\xED\xA0\x80", u"\xFFFD\xFFFD\xFFFD"},            // half a pair
      {"\xF4\x90\x80\x80", u"\xFFFD\xFFFD\xFFFD\xFFFD"},  // beyond the last character
  };
  for (const auto& c : cases) EXPECT_EQ(toUtf16(c.text), c.units) << c.text;
  EXPECT_EQ(fromUtf16(toUtf16(kMixed)), kMixed);
  // A second half without a first, a letter, and a first half without a second. The 0 ends the
  // text.
  const char16_t halves[] = {0xDE00, 'a', 0xD83D, 0};
  EXPECT_EQ(fromUtf16(halves), "\uFFFDa\uFFFD");
}

TEST(Text, Pieces) {
  using Pieces = std::vector<std::string>;
  EXPECT_EQ(split("a,,b", ','), Pieces({"a", "", "b"}));
  // There is one piece more than there are separators, so even an empty text gives one.
  EXPECT_EQ(split("", ','), Pieces({""}));
  EXPECT_EQ(split("ア・イ・", U'・'), Pieces({"ア", "イ", ""}));
  // The wide space U+3000 and the no-break space U+00A0 are trimmed like plain ones.
  EXPECT_EQ(trimmed("\t\u3000 a b\u00A0\r\n"), "a b");
  EXPECT_EQ(trimmed(" \u3000"), "");
  // The search goes on behind each replacement, so the new "a" and the one after it are not joined
  // to another "aa". An empty search text changes nothing.
  EXPECT_EQ(replaceAll("aaab", "aa", "a"), "aab");
  EXPECT_EQ(replaceAll("a", "", "b"), "a");
  // Only A to Z are changed; the accented letter stays as it is.
  EXPECT_EQ(lowerCase("ÀB-Z[z"), "Àb-z[z");
  EXPECT_TRUE(equalIgnoringCase("Bundle", "bUNDLE"));
  EXPECT_FALSE(equalIgnoringCase("Bundle", "Bundles"));
}

TEST(Text, NumbersMustFillTheWholeText) {
  // Spaces around the number and a single sign are allowed. 9999123123 is too large for an int32_t
  // and gives nothing, not the nearest limit, and "1e3" is a number but not a whole one.
  const struct {
    const char* text;
    std::optional<int32_t> whole;
    std::optional<double> number;
  } cases[] = {
      {" +12 ", 12, 12.0},
      {"-012", -12, -12.0},
      {"2147483647", 2147483647, 2147483647.0},
      {"9999123123", {}, 9999123123.0},
      {"1e3", {}, 1000.0},
      {"-0.5", {}, -0.5},
      {"", {}, {}},
      {"+-5", {}, {}},
      {"++5", {}, {}},
      {"1,5", {}, {}},
      {"5x", {}, {}},
      {"nan", {}, {}},
      {"inf", {}, {}},
      {"0x10", {}, {}},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(parseInt32(c.text), c.whole) << c.text;
    EXPECT_EQ(parseNumber(c.text), c.number) << c.text;
  }
  EXPECT_EQ(parseInt64("-9223372036854775808"), INT64_MIN);
  EXPECT_EQ(parseUint64("18446744073709551615"), UINT64_MAX);
  EXPECT_EQ(parseUint64("-1"), std::nullopt);
}

TEST(Text, Base64) {
  const std::pair<std::string, std::string> cases[] = {{"", ""},
                                                       {"f", "Zg=="},
                                                       {"fo", "Zm8="},
                                                       {"foo", "Zm9v"},
                                                       {std::string("\0\xFF\xFE\x3E", 4), "AP/+Pg=="}};
  for (const auto& [bytes, text] : cases) {
    EXPECT_EQ(base64Encode(bytes), text);
    EXPECT_EQ(base64Decode(text), bytes);
  }
  // Line breaks inside the text are skipped.
  EXPECT_EQ(base64Decode("Zm\r\n9v"), "foo");
  // Refused are missing or surplus padding, anything after the padding, and a character outside
  // the alphabet that has + and /.
  for (const char* broken : {"Zg", "Zg=", "Z===", "Zg==Zg==", "Zm9-"})
    EXPECT_FALSE(base64Decode(broken)) << broken;
}

}  // namespace
}  // namespace engine
