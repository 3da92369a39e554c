/*
 * Measures, breaks, shrinks and draws texts with a test font and compares them with widths and
 * lines worked out from it. Most cases use Chinese characters because they are exactly as wide as
 * the font size, which makes the expected numbers plain division. lines() lays a text out without
 * any label; other tests go through a label on the fixture's panel, or draw into a canvas that
 * records the shapes.
 */
#include "engine/ui/label.h"

#include "engine/text/text.h"
#include "engine/ui/text_layout.h"
#include "support/drawn_shapes.h"
#include "support/fonts.h"
#include "support/ui_fixture.h"

namespace engine {
namespace {

class Labels : public UITest {
 protected:
  void SetUp() override {
    UITest::SetUp();
    Font::setStandard(testFont());
    label = add<Label>("label");
  }
  void TearDown() override {
    Font::setStandard(nullptr);
    UITest::TearDown();
  }

  // The lines as they are read, with "|" between them.
  static std::string lines(std::string_view text, TextStyle style) {
    // Sets the font for all callers, so the styles in the cases leave it out.
    style.font = testFont();
    const TextLayout layout(text, style);
    std::string read;
    for (const TextLayout::Line& line : layout.lines()) {
      if (!read.empty()) read += '|';
      // Reads the laid out characters, not the given text, so joined accents and dropped spaces
      // show in the result.
      for (size_t i = line.first; i < line.end; ++i) appendCharacter(read, layout.characters()[i].code);
    }
    return read;
  }

  Label* label = nullptr;
};

TEST_F(Labels, ThePrintedWidthIsKnownAtOnce) {
  label->setText("Lv.");
  const float width = label->printedWidth();
  // The three factors are the widths of the letters for a font size of 1; the margin is a
  // twentieth of the size 24.
  EXPECT_NEAR(width, 24 * (0.543f + 0.523f + 0.278f), 24 * 0.05f);
  label->setText("Lv.Lv.");
  EXPECT_FLOAT_EQ(label->printedWidth(), width * 2);
  EXPECT_EQ(label->printedSize().y, 24);
  label->setText("레벨");
  EXPECT_NEAR(label->printedWidth(), 24 * 2 * 0.92f, 0.01f);  // of the design, whatever the screen
  label->setText("");
  EXPECT_EQ(label->printedSize(), Vec2());

  // A width is then estimated, so it is only known to be more than nothing.
  Font::setStandard(nullptr);  // rules measure texts where there is no font at all
  label->setText("Lv.");
  EXPECT_GT(label->printedWidth(), 0);
}

TEST_F(Labels, MarkupIsNotRead) {
  // Colours have six or eight hex digits, and a [-] too many does no harm. What isn't complete
  // markup, such as [x] or five digits and a g, stays in the text as it is.
  const struct {
    const char* text;
    const char* shown;
  } cases[] = {{"[ff0000]a[-]b", "ab"},
               {"[FF000080]a[00ff00]b[-][-][-]c", "abc"},
               {"[b]a[/b] [x] [ [12345g]", "a [x] [ [12345g]"},
               {"[ff0000", "[ff0000"},
               {"a[]b]", "a[]b]"}};
  for (const auto& c : cases) {
    label->setText(c.text);
    EXPECT_EQ(label->shownText(), c.shown);
  }
  label->setMarkup(false);
  label->setText("[ff0000]a[-]");
  EXPECT_EQ(label->shownText(), label->text());
}

TEST_F(Labels, LinesBreakWhereTheyMay) {
  // At this size about eight letters fit on a line; the spaces at a break vanish, those at the end
  // of the text stay.
  const TextStyle ten{.fontSize = 10, .overflow = Overflow::GrowHeight, .width = 50};
  // Five signs of 20 fill the 100 exactly. The rules for a line's start and end then take a sign
  // down to the next line, so some lines hold only four. Korean breaks at its spaces instead of
  // between any two signs.
  const TextStyle five{.fontSize = 20, .overflow = Overflow::GrowHeight, .width = 100};
  const struct {
    const char* text;
    const char* lines;
    TextStyle style;
  } cases[] = {
      {"one two three", "one two|three", ten},
      {"one two  three ", "one two|three ", ten},
      {"one\n\ntwo\n", "one||two|", ten},
      {"incomprehensible", "incompre|hensible", ten},
      {"a incomprehensible", "a|incompre|hensible", ten},
      {"漢字漢字漢字漢", "漢字漢字漢|字漢", five},
      {"漢字漢字漢。字", "漢字漢字|漢。字", five},  // no full stop at the start of a line
      {"漢字漢字「漢字", "漢字漢字|「漢字", five},  // no bracket at its end
      {"漢字漢字one", "漢字漢字|one", five},
      {"漢字漢字漢字", "漢字漢字|漢字", five},  // no single sign on the last line,
      {"漢字漢字漢字。\n漢", "漢字漢字|漢字。|漢", five},
      {"three four a", "three|four a", ten},
      {"incompre a", "incompre|a", ten},  // but where the line before would be empty
      {"가나 다라마바", "가나|다라마바", five},
  };
  for (const auto& c : cases) EXPECT_EQ(lines(c.text, c.style), c.lines);
}

TEST_F(Labels, BalancedLinesAreAboutAsLongAndEndWithSentences) {
  // A text that fits stays on one line. Otherwise the end of a sentence comes before equal
  // lengths, as in the case of 14 and 20 characters, and words, katakana ones too, stay whole.
  const TextStyle style{.fontSize = 10, .balanced = true, .overflow = Overflow::GrowHeight, .width = 120};
  const std::pair<const char*, const char*> cases[] = {
      {"one two three", "one two three"},
      {"one two three four five six seven", "one two three|four five six seven"},
      {"Sit down with them all? You stay.", "Sit down with them all?|You stay."},
      {"Sit with them? You stay to the end.", "Sit with them?|You stay to the end."},
      {"漢字漢字漢字です。漢字漢字漢字です。", "漢字漢字漢字です。|漢字漢字漢字です。"},
      {"漢字漢字アカウント漢字漢字漢", "漢字漢字アカウント|漢字漢字漢"},
      {"one two three four five six seven\neight", "one two three|four five six seven|eight"},
      {"incomprehensiblenesses of all of it", "incomprehensiblenesses|of all of it"}};
  for (const auto& [text, read] : cases) EXPECT_EQ(lines(text, style), read);
}

TEST_F(Labels, LettersAndTheirAccentsAreOneSign) {
  // Parts that have a composed form become one character: two accents on one letter, or six Korean
  // letters in two syllables. The x with an accent has none and keeps both codes.
  const std::pair<const char*, const char*> cases[] = {{"Ame\u0301lie", "Amélie"},
                                                       {"Vie\u0323\u0302t", "Việt"},
                                                       {"か\u3099", "が"},
                                                       {"\u1112\u1161\u11ab\u1100\u1173\u11af", "한글"},
                                                       {"x\u0301", "x\u0301"}};
  for (const auto& [typed, read] : cases) EXPECT_EQ(lines(typed, {.overflow = Overflow::Grow}), read);

  label->setText("e\u0301a");
  // The accent is the second unit, so the carets before and behind it share one place.
  EXPECT_EQ(label->caret(2).x, label->caret(1).x) << "places still count what was typed";
  EXPECT_GT(label->caret(3).x, label->caret(2).x);
}

TEST_F(Labels, WhatIsTooLongShrinksAndIsThenCut) {
  TextStyle style{.font = testFont(), .fontSize = 30, .width = 200, .height = 30};
  const auto size = [&](const char* text) { return TextLayout(text, style).size(); };
  EXPECT_EQ(size("Short"), 30);
  // Eight signs in 200 make 25 each.
  EXPECT_EQ(size("漢字漢字漢字漢字"), 25);
  EXPECT_EQ(size("incomprehensibleness"), 18);  // rather than in two pieces
  style.height = 20;
  // One line would need letters smaller than can be read, so the size stops at the limit and the
  // rest of the text is cut.
  EXPECT_EQ(size("漢字漢字漢字漢字漢字漢字漢字漢字漢字漢字"), TextLayout::kReadableSize);
  EXPECT_EQ(lines("漢字漢字漢字漢字漢字漢字漢字漢字漢字漢字", style), "漢字漢字漢字漢字漢字漢字漢字漢字");
  // A line's step is 1.2 times the size: 27 + 32.4 = 59.4 still fits, 28 would need 61.6.
  style.height = 60;  // two lines of 27
  EXPECT_EQ(size("漢字漢字漢字漢字漢字漢字"), 27);
  style.maxLines = 1;
  // On one line twelve signs have to share the 200: 16 fits with 192, 17 would need 204.
  EXPECT_EQ(size("漢字漢字漢字漢字漢字漢字"), 16);

  // Clamp keeps the size and cuts at once. Six signs of 30 fit across, and 30 + 36 = 66 is just
  // enough for two lines.
  style = {.fontSize = 30, .overflow = Overflow::Clamp, .width = 200, .height = 66};
  EXPECT_EQ(lines("漢字漢字漢字漢字漢字漢字漢字漢字", style), "漢字漢字漢字|漢字漢字漢字");
  // On a single line the line break becomes a space.
  style.multiLine = false;
  EXPECT_EQ(lines("漢\n字漢字漢字漢字漢字漢字漢字漢字", style), "漢 字漢字漢字");
}

TEST_F(Labels, ALabelGrowsWithItsText) {
  label->setOverflow(Overflow::Grow);
  label->setText("漢字漢字\n漢");
  EXPECT_EQ(label->width(), 96);
  EXPECT_EQ(label->height(), 53);  // 24 and a step of 28.8
  label->setOverflow(Overflow::GrowHeight);
  // Only two signs of 24 fit into 50, so the five take three lines: 24 + 2 * 28.8 = 81.6, rounded
  // up.
  label->setWidth(50);
  EXPECT_EQ(label->height(), 82);
  label->setFontSize(10);
  // The width was set by hand and stays, although four signs of 10 need only 40; the height is 10
  // + 12.
  EXPECT_EQ(label->width(), 50);
  EXPECT_EQ(label->height(), 22);
}

TEST_F(Labels, CaretsStandBetweenCharacters) {
  label->setFontSize(20);
  label->setSize(200, 60);
  label->setAlignment(Alignment::Left);
  label->setPivot(Pivot::TopLeft);
  label->setText("漢😀字\n字");
  // Carets stand at the middle of their line, measured down from the top left corner: half of 20
  // here, and a step of 24 more on the second line.
  EXPECT_EQ(label->caret(0), Vec2(0, -10));
  EXPECT_EQ(label->caret(1), Vec2(20, -10));
  EXPECT_GT(label->caret(3).x, 21);  // behind both units
  EXPECT_EQ(label->caret(5), Vec2(0, -34));
  // Places behind the text mean its end.
  EXPECT_EQ(label->caret(99), Vec2(20, -34));
  // Place 2 is left out because it lies inside the emoji, which takes two units.
  for (const int32_t position : {0, 1, 3, 4, 5, 6})
    EXPECT_EQ(label->positionAt(label->caret(position) + Vec2{2, 3}), position);
  // Far to the right of the first line is its end, before the line break and not behind it.
  EXPECT_EQ(label->positionAt({500, 10}), 4);

  label->setText("");
  label->setAlignment(Alignment::Automatic);
  label->setPivot(Pivot::Center);
  // With no text the caret waits where a centred one would begin, at half of 200 and half of 60.
  EXPECT_EQ(label->caret(0), Vec2(100, -30));
}

TEST_F(Labels, TextIsDrawnInItsColoursOverItsOutline) {
  label->setSize(200, 40);
  label->setText("H[ff0000]I[-] ");
  label->setEffect(TextEffect::Outline8, {0, 0, 1, 1});
  DrawnShapes canvas;
  label->draw(canvas, {1, 1, 1, 0.5f});
  // Two letters, each drawn eight times for the outline and once for itself, with two shapes a
  // time; the space draws nothing.
  ASSERT_EQ(canvas.shapes.size(), 2u * 2 * 9);
  EXPECT_EQ(canvas.shapes.front().corners[0].color, (Color{0, 0, 1, 0.5f}));
  // The outlines come first and so lie below. The last four shapes are the letters themselves, H
  // and then I, and the alpha given to draw() reaches outline and text alike.
  EXPECT_EQ(canvas.shapes[canvas.shapes.size() - 4].corners[0].color, (Color{1, 1, 1, 0.5f}));
  EXPECT_EQ(canvas.shapes.back().corners[0].color, (Color{1, 0, 0, 0.5f}));
  // In the middle of the label, one pixel of the page for one of the screen.
  EXPECT_NEAR(canvas.box().center().x, -3, 3);
  EXPECT_NEAR(canvas.box().center().y, 0, 1.5f);
  const auto& corners = canvas.shapes.back().corners;
  const Texture& page = *canvas.shapes.back().texture;
  const float height = (corners[2].uv.y - corners[0].uv.y) * static_cast<float>(page.height());
  // The screen has two pixels for one unit here, so the glyph's part of the page is twice as high
  // as its shape.
  EXPECT_FLOAT_EQ(height, (corners[0].position.y - corners[2].position.y) * 2);
}

TEST_F(Labels, OnlyTheShownLinesOfALongTextAreDrawn) {
  panel->setClips(true);
  panel->setBaseClip({0, 0, 400, 100});
  label->setOverflow(Overflow::GrowHeight);
  std::string text = "a";
  for (int32_t i = 1; i < 500; ++i) text += "\na";
  label->setText(text);
  DrawnShapes canvas;
  label->draw(canvas, {});
  // The clip of 100 shows three to five steps of 28.8. The bounds leave some room around that, but
  // far less than 500 lines, and the box below makes sure that the view is filled to both edges.
  EXPECT_GE(canvas.shapes.size(), 2u * 4);
  EXPECT_LE(canvas.shapes.size(), 2u * 8);
  EXPECT_GT(canvas.box().y + canvas.box().height, 40);
  EXPECT_LT(canvas.box().y, -40);
}

TEST_F(Labels, FontsHelpOut) {
  // Needs this font on the machine; the check after it stops the test before a null font is used.
  const auto latin = openTestFont(R"({"file": "/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf"})");
  ASSERT_TRUE(latin);
  const auto& font = static_cast<const Font&>(*latin);
  // The font has no such sign, so width, page and place on the page all come from the standard
  // font.
  EXPECT_FLOAT_EQ(font.advance(U'漢', false), 1);  // the standard font's
  EXPECT_GT(font.advance(U'a', true), font.advance(U'a', false));
  EXPECT_EQ(font.glyph(U'漢', false, 32).page, testFont()->glyph(U'漢', false, 32).page);
  EXPECT_EQ(font.glyph(U'漢', false, 32).pixels, testFont()->glyph(U'漢', false, 32).pixels);
  EXPECT_GT(font.glyph(U'l', true, 32).pixels.width, font.glyph(U'l', false, 32).pixels.width);
  EXPECT_NE(font.glyph(0xE123, false, 32).page, nullptr);  // an empty box
  EXPECT_EQ(font.glyph(U' ', false, 32).page, nullptr);
  // A file that is missing and one that is no font both give null.
  EXPECT_EQ(openTestFont(R"({"file": "/nowhere.ttf"})"), nullptr);
  EXPECT_EQ(openTestFont(R"({"file": "/etc/passwd"})"), nullptr);
}

}  // namespace
}  // namespace engine
