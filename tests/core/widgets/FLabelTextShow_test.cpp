/*
 * Checks a label that types its text over several frames, by playing frames of 0.016 seconds and
 * reading the label after them.
 */
#include "core/widgets/FLabelTextShow.h"

#include "support/screen_fixture.h"

namespace {

TEST_F(ScreenTest, TextsAreTypedLetterByLetter) {
  openTemplates({R"({"name": "Line", "components": [{"class": "Label"},
                     {"class": "FLabelTextShow", "kLabel": ".", "kCharSpeed": 0.05}]})"});
  auto* line = place("Line")->get<FLabelTextShow>();
  const auto after = [&](int32_t frames) {
    for (int32_t i = 0; i < frames; ++i) frame(0.016f);
    return line->kLabel->text();
  };
  line->SetText("Hi!", true);
  // Three frames make 0.048 seconds, just short of the 0.05 for a letter, so the first one appears
  // in the fourth.
  EXPECT_EQ(after(3), "");
  EXPECT_EQ(after(1), "H");
  EXPECT_EQ(after(3), "H") << "what the first letter was late counts for the second";
  EXPECT_EQ(after(1), "Hi");
  EXPECT_TRUE(line->TextScroll());
  EXPECT_EQ(after(5), "Hi!");
  EXPECT_FALSE(line->TextScroll());

  struct Case {
    const char* text;
    bool markup;
    std::vector<std::string> steps;
  };
  // With markup on, a whole tag is one step; with it off, or when the bracket is not closed, its
  // characters come singly. The four-byte character takes two steps, the first showing nothing
  // rather than a broken piece.
  const Case cases[] = {
      {"a[ff0000]b[-]", true, {"a", "a[ff0000]", "a[ff0000]b", "a[ff0000]b[-]"}},
      {"[-]", false, {"[", "[-", "[-]"}},
      {"[a", true, {"[", "[a"}},
      {"\xF0\x9F\x98\x80!", true, {"", "\xF0\x9F\x98\x80", "\xF0\x9F\x98\x80!"}},
  };
  // No delay still means one step per frame, not the whole text at once.
  line->kCharSpeed = 0;
  for (const Case& c : cases) {
    line->SetText(c.text, true, c.markup);
    for (const std::string& step : c.steps) EXPECT_EQ(after(1), step) << c.text;
    EXPECT_FALSE(line->TextScroll()) << c.text;
  }

  line->SetText("All at once", true);
  // Ending the typing shows the full text without waiting for the remaining letters.
  line->EndScroll();
  EXPECT_EQ(after(1), "All at once");
  line->SetText("Shown", false);
  EXPECT_EQ(after(1), "Shown");
  line->ResetText();
  EXPECT_EQ(after(1), "");
}

}  // namespace
