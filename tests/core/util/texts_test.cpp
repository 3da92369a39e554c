/*
 * Checks how texts are cut, parsed as numbers, matched to enum members and read out of JSON. What
 * happens to bad input is the main point: depending on the function it gives an empty optional, an
 * untouched output, a None member, or a default.
 */
#include "core/util/texts.h"

#include <gtest/gtest.h>

namespace {

using namespace Utility;

TEST(UtilityTexts, PathsAndPieces) {
  EXPECT_EQ(GetNameFromPath("a/b/c"), "c");
  EXPECT_EQ(GetNameFromPath("a"), "a");
  // The folder is the first piece of the path, not everything before the name.
  EXPECT_EQ(GetFolderFromPath("a/b/c"), "a");
  EXPECT_EQ(GetFolderFromPath("a"), "a");
  // Both functions cut at the last separator: this one keeps the front, the other the end. A text
  // without the separator comes back whole.
  EXPECT_EQ(GetStringFirstIndexOf("a-b-c", '-'), "a-b");
  EXPECT_EQ(GetStringFirstIndexOf("Atlas", '-'), "Atlas");
  EXPECT_EQ(GetStringLastIndexOf("a-b-c", '-'), "c");
  EXPECT_EQ(GetStringLastIndexOf("Atlas", '-'), "Atlas");
  EXPECT_EQ(Split("a,,b", ','), (std::vector<std::string>{"a", "", "b"}));
  EXPECT_EQ(Split("", ',').size(), 1u);
  EXPECT_EQ(AppendString("Icon/", std::string("Item"), ".png"), "Icon/Item.png");

  // The dot in the folder must survive; only the extension after the last one goes.
  std::string name = "folder.old/picture.png";
  DeleteExt(name);
  EXPECT_EQ(name, "folder.old/picture");
  name = "picture";
  DeleteExt(name);
  EXPECT_EQ(name, "picture");
}

TEST(UtilityTexts, NumbersAreReadAsTablesWriteThem) {
  EXPECT_EQ(SafeParse(" -1.5e1 "), -15.0f);
  for (const char* text : {"", "1,5", "12a", "nan", "inf"}) EXPECT_EQ(SafeParse(text), std::nullopt) << text;
  EXPECT_EQ(SafeIntParse("-12"), -12);
  EXPECT_EQ(SafeIntParse("5.0"), std::nullopt);

  int32_t value = 7;
  // Unlike SafeIntParse it accepts decimals and exponents, provided the value is whole and fits:
  // 5.5 and 3e9 fail. A failure leaves the output alone, which the last check shows.
  EXPECT_TRUE(SafeTryIntParse("5.0", value));
  EXPECT_EQ(value, 5);
  EXPECT_TRUE(SafeTryIntParse("1e3", value));
  EXPECT_EQ(value, 1000);
  for (const char* text : {"5.5", "3e9", "x"}) EXPECT_FALSE(SafeTryIntParse(text, value)) << text;
  EXPECT_EQ(value, 1000);
}

// Declared in the middle of things, as the battle's own enumerations are.
struct Creature {
  NESTED_ENUM(eBipedIK, int32_t, Body = 0, LeftHand = 1)
};

TEST(UtilityTexts, NamesOfMembers) {
  EXPECT_EQ(GetEnumByString<eCompareType>("Less"), eCompareType::Less);
  EXPECT_EQ(GetEnumByString<eCompareType>("less"), eCompareType::None);
  EXPECT_EQ(GetAnimationByString("Idle02"), eAnimation::Idle02);
  // The number of a member is accepted as well as its name, but the name must match in case.
  EXPECT_EQ(GetAnimationByString("2"), eAnimation::Idle02);
  EXPECT_EQ(GetAnimationByString("idle02"), std::nullopt);
  EXPECT_EQ(GetBipedIKByString<Creature>("LeftHand"), Creature::eBipedIK::LeftHand);
}

TEST(UtilityTexts, JsonValuesHaveDefaults) {
  const Json data = Json::parse(R"({"name": "Rush", "count": "12", "rate": 0.5, "bad": "x"})");
  EXPECT_EQ(GetJsonValue(data, "name", "none"), "Rush");
  EXPECT_EQ(GetJsonValue(data, "rate", ""), "0.5");
  // The type of the default decides the conversion, so the text "12" is read as a number here and
  // 0.5 became a text above.
  EXPECT_EQ(GetJsonValue(data, "count", 3), 12);
  EXPECT_EQ(GetJsonValue(data, "rate", 1.0f), 0.5f);
  EXPECT_EQ(GetJsonValue(data, "missing", 3), 3);
  EXPECT_EQ(GetJsonValue(Json(), "name", "none"), "none");
  const int warnings = log::warningCount();
  // A value that is present but unreadable gives 0 and one warning, not the default 3, which is
  // kept for missing names.
  EXPECT_EQ(GetJsonValue(data, "bad", 3), 0);
  EXPECT_EQ(log::warningCount(), warnings + 1);
}

}  // namespace
