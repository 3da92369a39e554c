#pragma once
// TextLayout: where each character of a text stands, after markup, wrapping and shrinking.
//
// Lines break at spaces, and between characters of Chinese and Japanese, but where punctuation may not end or
// begin a line. Korean has spaces, and its readers want whole words. A word that is longer than a line is
// broken anywhere, and no paragraph ends in a line of a single sign. The lines of a balanced text are about
// as long as each other and end where a sentence does, if they can. Everything is in UI units; x runs from
// the start of a line. Positions count the UTF-16 units of the text as it is read.

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/label.h"

namespace engine {

struct TextStyle {
  Ref<Font> font;  // none: made-up widths, so that rules that measure texts work without fonts
  int32_t fontSize = 24;
  bool bold = false;
  bool markup = true;
  bool multiLine = true;
  bool balanced = false;  // for centred texts
  int32_t maxLines = 0;
  int32_t lineSpacing = 0;
  Overflow overflow = Overflow::Shrink;
  int32_t width = 0;  // of the label, where it limits the text
  int32_t height = 0;
  bool operator==(const TextStyle&) const = default;
};

class TextLayout {
 public:
  static constexpr int32_t kReadableSize = 12;  // no text shrinks below it

  TextLayout(std::string_view text, const TextStyle& style);

  struct Character {
    char32_t code = 0;
    int32_t position = 0;
    bool bold = false;
    bool seen = false;   // has a shape
    uint16_t color = 0;  // its place in colors()
    float advance = 0;   // for a size of 1
    float x = 0;
  };
  struct Line {
    size_t first = 0, end = 0;
    float width = 0;
  };
  // All of the text; those behind the end of the last line were cut.
  const std::vector<Character>& characters() const { return characters_; }
  const std::vector<Line>& lines() const { return lines_; }     // one at least
  const std::vector<Color>& colors() const { return colors_; }  // of markup; the first stands for none

  float size() const { return size_; }          // of the font, shrunk if need be
  float lineStep() const { return lineStep_; }  // from one line to the next
  Vec2 printed() const { return printed_; }
  // Where the character before `index` ends; 0 at the start of the line.
  float endOf(size_t index, size_t line) const;

 private:
  void read(std::string_view text, const TextStyle& style);
  bool readTag(std::string_view text, size_t& at);
  void setSize(int32_t size);
  size_t linesThatFit(const TextStyle& style) const;
  bool fits(const TextStyle& style, int32_t size);
  void breakLines(float width);
  void fillLastLine(float limit);
  void balance(float width);
  void breakBetweenSentences(float width, float least);
  float unevenness() const;
  size_t endBefore(size_t next, size_t first) const;
  float widthOf(size_t first, size_t end) const;
  void cut(size_t lineCount, float width);
  void place();

  std::vector<Character> characters_;
  std::vector<Line> lines_;
  std::vector<Color> colors_{Color{}};
  std::vector<uint16_t> openColors_;
  bool bold_ = false;
  bool brokeWord_ = false;
  float size_ = 0;
  float lineStep_ = 0;
  int32_t lineSpacing_ = 0;
  Vec2 printed_;
};

}  // namespace engine
