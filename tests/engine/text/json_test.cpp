/*
 * Checks Json in both directions. Parsing is strict and reports the line of the first error, while
 * reading a parsed value is lenient: a wrong kind or a missing member gives null, zero or empty
 * text, so lookups can be chained without checks. Building starts from an empty Json and ends in
 * dump, whose result must parse back to the same thing.
 */
#include "engine/text/json.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Json, KeepsOrderLinesAndDigits) {
  const Json json = Json::parse(R"(
{"z": [1, -2.50, "ü\n\ud83d\ude00"],
 "a": {"yes": true,
       "none": null},
 "uid": 18446744073709551615, "low": -9223372036854775808,
 "long": 1844674407.3709551615, "z": 0}
)");
  EXPECT_EQ(json.line(), 2);
  EXPECT_EQ(json["a"]["none"].line(), 4);
  EXPECT_EQ(json["low"].line(), 5);
  EXPECT_EQ(json.members()[1].first, "a");
  EXPECT_EQ(json.members()[0].second[2].string(), "ü\n😀");
  EXPECT_EQ(json["z"].int32(), 0);  // of two members with one name the last counts
  EXPECT_EQ(json["uid"].uint64(), UINT64_MAX);
  EXPECT_EQ(json["uid"].text(), "18446744073709551615");
  // The value is beyond INT64_MAX, so it doesn't count as an integer, though uint64 and text still
  // give all its digits.
  EXPECT_FALSE(json["uid"].isInteger());
  EXPECT_TRUE(json["uid"].isNumber());
  EXPECT_EQ(json["low"].int64(), INT64_MIN);
  EXPECT_DOUBLE_EQ(json["long"].number(), 1844674407.3709551615);
  // Both members named "z" are written, each in its place, even if a lookup sees only the last.
  // Fractions come out in their shortest form, so -2.50 becomes -2.5.
  EXPECT_EQ(json.dump(), R"({"z":[1,-2.5,"ü\n😀"],"a":{"yes":true,"none":null},"uid":18446744073709551615,)"
                         R"("low":-9223372036854775808,"long":1844674407.3709552,"z":0})");
}

TEST(Json, WhatIsMissingReadsAsNothing) {
  const Json json = Json::parse(R"({"list": [1]})");
  // Each step on a null gives null again, whether it asks by name or by position.
  EXPECT_TRUE(json["no"]["such"][7]["thing"].isNull());
  EXPECT_EQ(json["list"][1].text(), "");
  EXPECT_EQ(json["list"]["key"].int64(), 0);
  EXPECT_EQ(json["list"][0].size(), 0u);
  EXPECT_TRUE(json.has("list"));
  EXPECT_FALSE(json.has("no"));
}

TEST(Json, ValuesReadAsEachOther) {
  // Numbers stop at the limits of the type asked for: 1e30 gives INT64_MAX and UINT64_MAX, and
  // -2.5 gives -2 and, without a sign, 0. The text "0" is true although the number 0.0 is false,
  // while "FALSE" is false in capitals too.
  const struct {
    const char* json;
    const char* text;
    bool boolean;
    int64_t whole;
    uint64_t id;
    double number;
  } cases[] = {
      {"12", "12", true, 12, 12, 12},
      {"-2.5", "-2.5", true, -2, 0, -2.5},
      {"1e30", "1000000000000000000000000000000", true, INT64_MAX, UINT64_MAX, 1e30},
      {"\"-7\"", "-7", true, -7, 0, -7},
      {"\"18446744073709551615\"", "18446744073709551615", true, INT64_MAX, UINT64_MAX,
       18446744073709551615.0},
      {"\"0\"", "0", true, 0, 0, 0},
      {"\"FALSE\"", "FALSE", false, 0, 0, 0},
      {"\"\"", "", false, 0, 0, 0},
      {"true", "True", true, 1, 1, 1},
      {"0.0", "0", false, 0, 0, 0},
      {"null", "", false, 0, 0, 0},
      {"[1]", "", false, 0, 0, 0},
  };
  for (const auto& c : cases) {
    const Json json = Json::parse(c.json);
    EXPECT_EQ(json.text(), c.text) << c.json;
    EXPECT_EQ(json.boolean(), c.boolean) << c.json;
    EXPECT_EQ(json.int64(), c.whole) << c.json;
    EXPECT_EQ(json.uint64(), c.id) << c.json;
    EXPECT_EQ(json.number(), c.number) << c.json;
  }
}

TEST(Json, TellsTheLineOfAnError) {
  const auto nested = [](int depth) { return std::string(depth, '[') + "1" + std::string(depth, ']'); };
  const std::pair<std::string, const char*> cases[] = {
      {"", "line 1:"},
      {" \n", "line 1:"},
      {"{\"a\": 1}\n{\"b\": 2}", "line 2:"},
      {"[1]\n]", "line 2:"},
      {"1],[2", "line 1:"},
      {"{\"a\": 1\n \"b\": 2}", "line 2:"},
      {"[1,\n 2,]", "line 2:"},
      {"[\n\n\"ok\", \"\xC3\"]", "line 3:"},
      {"[\n\"\uFFFD\",\n\"\xFF\"]", "line 3:"},
      {"[\"a\",\n\"b,\n\"c\"]", "line 2:"},
      {"[\"a\",\n\"b]", "line 2:"},
      {"{\"a\":\n tru}", "line 2:"},
      {"[\n01]", "line 2:"},
      {"[\n\"\\x\"\n]", "line 2:"},
      {"[1,\n2", "line 2:"},
      {"\n" + nested(257), "line 2:"},
  };
  for (const auto& [text, start] : cases) {
    std::string error;
    EXPECT_TRUE(Json::parse(text, &error).isNull());
    EXPECT_TRUE(error.starts_with(start)) << text << "\n" << error;
  }
  // 256 levels are the most that parse, as 257 fail above. A byte order mark is skipped, and
  // success leaves the error empty.
  std::string error;
  EXPECT_EQ(Json::parse(nested(256), &error).dump(), nested(256));
  EXPECT_EQ(Json::parse("\xEF\xBB\xBF{}", &error).dump(), "{}");
  EXPECT_EQ(error, "");
}

TEST(Json, Building) {
  Json json;
  // The first set makes an object of the empty Json and the first add an array. Both return the
  // Json, so calls can be chained.
  json.set("name", "a\"\x01\\\t").set("list", Json().add(3.0).add(Json::object())).set("id", uint64_t{5});
  // Setting a known name replaces its value in place, so "name" stays first. The broken byte comes
  // out as U+FFFD.
  json.set("name", Json(json["name"].string() + "\xFF"));
  EXPECT_EQ(json.dump(true),
            "{\n"
            "  \"name\": \"a\\\"\\u0001\\\\\\u0009\uFFFD\",\n"
            "  \"list\": [\n"
            "    3.0,\n"
            "    {}\n"
            "  ],\n"
            "  \"id\": 5\n"
            "}");
  EXPECT_EQ(Json::parse(json.dump()).dump(), json.dump());
  // JSON has no way to write NaN, so it is dumped as null.
  EXPECT_EQ(Json(std::nan("")).int64(), 0);
  EXPECT_EQ(Json(std::nan("")).dump(), "null");
}

}  // namespace
}  // namespace engine
