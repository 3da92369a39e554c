/*
 * Breaks text into lines for a style and gives its characters their places, all within the
 * constructor. Reading strips the tags and stores advances relative to the font size, so sizes can
 * be tried without reading again. Then the size is settled and the lines are broken, balanced if
 * none has to go, cut to the room and placed. These steps share the characters, the lines and the
 * current size, so lines must be broken anew after a change of size.
 */
#include "engine/ui/text_layout.h"

#include "engine/object/value.h"
#include "engine/text/compose.h"
#include "engine/text/text.h"

namespace engine {

namespace {

constexpr float kNoLimit = std::numeric_limits<float>::infinity();
constexpr float kTolerance = 0.01f;  // UI units, for sums that should be equal

bool isBetween(char32_t c, char32_t first, char32_t last) { return c >= first && c <= last; }

// Chinese and Japanese, with their punctuation and full-width forms.
bool isIdeographic(char32_t c) {
  return isBetween(c, 0x2E80, 0x312F) || isBetween(c, 0x3190, 0xA4CF) || isBetween(c, 0xF900, 0xFAFF) ||
         isBetween(c, 0xFE30, 0xFE4F) || isBetween(c, 0xFF00, 0xFFEF) || isBetween(c, 0x20000, 0x3FFFF);
}
bool isSpace(char32_t c) { return c == ' ' || c == '\t' || c == 0x3000 || c == 0x200B; }
// Has neither a shape nor a width: joiners, marks of direction, variants of emoji.
bool isUnseen(char32_t c) {
  return c < ' ' || isBetween(c, 0x200B, 0x200F) || isBetween(c, 0x2060, 0x206F) ||
         isBetween(c, 0xFE00, 0xFE0F) || c == 0xFEFF;
}

bool mayNotBeginLine(char32_t c) {
  constexpr std::u32string_view characters =
      U"!),.:;?]}%’”…‥‰℃、。々〉》」』】〕〗〙〛〜〟〻゛゜ゝゞ・ー"
      U"ぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶヽヾ！％），．：；？］｝～｡｣､･ｧｨｩｪｫｬｭｮｯｰﾞﾟ";
  return characters.find(c) != characters.npos;
}
bool mayNotEndLine(char32_t c) {
  constexpr std::u32string_view characters = U"$([{£¥‘“〈《「『【〔〖〘〚〝＄（［｛｢￡￥";
  return characters.find(c) != characters.npos;
}

bool endsPhrase(char32_t c) {
  constexpr std::u32string_view characters = U".,:;!?…)”。、，：；！？）」』";
  return characters.find(c) != characters.npos;
}
// In Japanese, words seldom begin with hiragana, and katakana stay together.
bool isWithinWord(char32_t before, char32_t after) {
  const auto isKatakana = [](char32_t c) { return isBetween(c, 0x30A0, 0x30FF); };
  return isBetween(after, 0x3041, 0x309F) || (isKatakana(before) && isKatakana(after));
}

bool mayBreakBetween(char32_t before, char32_t after) {
  if (isSpace(after)) return false;  // spaces stay at the end of their line
  if (isSpace(before)) return true;
  // Latin letters thus part at spaces alone: a line may break between 中 and a, but not between a
  // and b, nor between 中 and 。 which may not begin a line.
  return (isIdeographic(before) || isIdeographic(after)) && !mayNotEndLine(before) && !mayNotBeginLine(after);
}

}  // namespace

TextLayout::TextLayout(std::string_view text, const TextStyle& style) : lineSpacing_(style.lineSpacing) {
  read(text, style);
  const float width = style.overflow == Overflow::Grow ? kNoLimit : static_cast<float>(style.width);
  setSize(style.fontSize);
  if (style.overflow == Overflow::Shrink && !fits(style, style.fontSize)) {
    // A smaller text always fits where a larger one does.
    int32_t low = std::min(kReadableSize, style.fontSize), high = style.fontSize;
    // Narrows the range between the two sizes. From 12 and 20, if 17 is the largest that fits, it
    // tries 16, 18 and 17 and ends with low at 17. The lower bound itself is taken untested, even
    // if the text is too large for it.
    while (high - low > 1) {
      const int32_t middle = (low + high) / 2;
      (fits(style, middle) ? low : high) = middle;
    }
    // The size tried last may be another one, and the lines left from it are replaced below.
    setSize(low);
  }
  breakLines(style.multiLine ? width : kNoLimit);
  if (style.balanced && style.multiLine && lines_.size() <= linesThatFit(style)) balance(width);
  cut(linesThatFit(style), width);
  place();
}

// --- Reading

void TextLayout::read(std::string_view text, const TextStyle& style) {
  characters_.reserve(text.size());
  bold_ = style.bold;
  int32_t position = 0;
  for (size_t at = 0; at < text.size();) {
    if (style.markup && text[at] == '[' && readTag(text, at)) continue;
    Character c{.code = nextCharacter(text, at),
                .position = position,
                .bold = bold_,
                .color = openColors_.empty() ? uint16_t{0} : openColors_.back()};
    // Counts UTF-16 units of the text without its tags: a, U+1F600 and c behind a tag are at 0, 1
    // and 3.
    position += c.code > 0xFFFF ? 2 : 1;
    // Two characters that combine become one with the position, weight and colour of the first.
    // The count has moved on for both, so if e and U+0301 are joined, an x behind them is at 2.
    const char32_t whole = characters_.empty() ? 0 : composed(characters_.back().code, c.code);
    if (whole) {
      c = characters_.back();
      c.code = whole;
      characters_.pop_back();
    }
    if (c.code == '\t' || (c.code == '\n' && !style.multiLine)) c.code = ' ';
    c.seen = !isUnseen(c.code) && !isSpace(c.code);
    // Without a font, characters from U+1100 on count as one font size wide and the others as half
    // of it.
    if (!isUnseen(c.code))
      c.advance = style.font ? style.font->advance(c.code, c.bold) : c.code >= 0x1100 ? 1.0f : 0.5f;
    characters_.push_back(c);
  }
}

// Takes a tag that stands there and moves behind it.
bool TextLayout::readTag(std::string_view text, size_t& at) {
  constexpr size_t kLongest = sizeof("[RRGGBBAA]") - 1;
  const size_t length = text.substr(at, kLongest).find(']');
  if (length == text.npos) return false;
  // In [b] the closing bracket is found at 2, so the tag is one character long and the reading
  // moves on by 3.
  const std::string_view tag = text.substr(at + 1, length - 1);
  if (tag == "b" || tag == "/b") {
    bold_ = tag == "b";
  } else if (tag == "-") {
    if (!openColors_.empty()) openColors_.pop_back();
  } else {
    Color color;
    // Characters keep the index of their colour in 16 bits; when these are used up, further colour
    // tags are read as plain text.
    if (!readColor(Json("#" + std::string(tag)), color) || colors_.size() > 0xFFFF) return false;
    openColors_.push_back(static_cast<uint16_t>(colors_.size()));
    colors_.push_back(color);
  }
  at += length + 1;
  return true;
}

// --- Fitting

void TextLayout::setSize(int32_t size) {
  size_ = static_cast<float>(size);
  lineStep_ = size_ * Font::kLineStep + static_cast<float>(lineSpacing_);
}

// The first line needs the font size, each further one a whole step: height 50, size 20 and step
// 25 leave 30 for one more line, so 2. The result is at least 1, even without room, and cut relies
// on that.
size_t TextLayout::linesThatFit(const TextStyle& style) const {
  size_t count = style.maxLines > 0 ? static_cast<size_t>(style.maxLines) : characters_.size() + 1;
  if (style.overflow == Overflow::Shrink || style.overflow == Overflow::Clamp) {
    const float room = static_cast<float>(style.height) - size_ + kTolerance;
    const float more = room > 0 && lineStep_ > 0 ? room / lineStep_ : 0;
    count = std::min(count, static_cast<size_t>(more) + 1);
  }
  return count;
}

// Leaves the tried size and its lines behind, so the caller has to set and break again. A torn
// word counts as not fitting.
bool TextLayout::fits(const TextStyle& style, int32_t size) {
  setSize(size);
  const auto width = static_cast<float>(style.width);
  if (size_ > static_cast<float>(style.height) + kTolerance) return false;
  breakLines(style.multiLine ? width : kNoLimit);
  return !brokeWord_ && lines_.size() <= linesThatFit(style) &&
         (style.multiLine || lines_.front().width <= width + kTolerance);
}

float TextLayout::widthOf(size_t first, size_t end) const {
  float width = 0;
  for (size_t i = first; i < end; ++i) width += characters_[i].advance * size_;
  return width;
}

// Fills each line as far as it goes. With width 30 and 5 for each character, aaaa bbbb reaches 30
// at the first b; the second would make 35, so the line ends behind aaaa and the next one starts
// with the first b. Empty text still gives one line.
void TextLayout::breakLines(float width) {
  lines_.clear();
  brokeWord_ = false;
  const float limit = width + kTolerance;
  Line line;
  size_t mayBreak = 0;   // the last place in the line where it may end
  size_t paragraph = 0;  // its first line
  const auto endLine = [&](size_t end, size_t next) {
    line.end = end;
    line.width = widthOf(line.first, end);
    lines_.push_back(line);
    line = {.first = next};
  };
  const auto endParagraph = [&](size_t end) {
    endLine(end, end + 1);
    if (lines_.size() > paragraph + 1) fillLastLine(limit);
    paragraph = lines_.size();
  };
  for (size_t i = 0; i < characters_.size(); ++i) {
    const Character& c = characters_[i];
    if (c.code == '\n') {
      endParagraph(i);
      continue;
    }
    if (i > line.first && mayBreakBetween(characters_[i - 1].code, c.code)) mayBreak = i;
    // Spaces may hang over the edge. It loops because what moves to the next line can be too wide
    // again, and it ends at any width because a line keeps at least one character.
    while (!isSpace(c.code) && i > line.first && line.width + c.advance * size_ > limit) {
      // There was no place to break since the line began, so the word is torn before this
      // character.
      const bool isWord = mayBreak <= line.first;
      brokeWord_ |= isWord;
      const size_t next = isWord ? i : mayBreak;
      endLine(endBefore(next, line.first), next);
      line.width = widthOf(next, i);
    }
    line.width += c.advance * size_;
  }
  endParagraph(characters_.size());
}

// Where a line ends that the next one follows at `next`: without the spaces between them.
size_t TextLayout::endBefore(size_t next, size_t first) const {
  while (next > first && isSpace(characters_[next - 1].code)) --next;
  return next;
}

// A single sign on the last line looks lost: the line before gives it its last word or sign.
void TextLayout::fillLastLine(float limit) {
  // Needs two lines of the same paragraph. 今日は晴 and れ。 become 今日は and 晴れ。 because the full stop
  // doesn't count as a sign.
  Line &before = lines_[lines_.size() - 2], &last = lines_.back();
  int32_t signs = 0;
  for (size_t i = last.first; i < last.end; ++i)
    signs += characters_[i].seen && !mayNotBeginLine(characters_[i].code);
  if (signs != 1 || !mayBreakBetween(characters_[last.first - 1].code, characters_[last.first].code)) return;
  size_t next = last.first - 1;
  while (next > before.first && !mayBreakBetween(characters_[next - 1].code, characters_[next].code)) --next;
  // Nothing moves if that would empty the line before or overfill the last one.
  if (next == before.first || widthOf(next, last.end) > limit) return;
  before.end = endBefore(next, before.first);
  before.width = widthOf(before.first, before.end);
  last.first = next;
  last.width = widthOf(next, last.end);
}

// Tries narrower columns for as long as they need no more lines.
void TextLayout::balance(float width) {
  constexpr size_t kMostLines = 6;  // more are read as a column
  const size_t count = lines_.size();
  if (count < 2 || count > kMostLines || brokeWord_ || width == kNoLimit) return;
  float best = width, least = kNoLimit;
  // Starts from the lines as they are, then goes half a sign narrower each time: width 100 and
  // size 20 try 100, 90, 80, until a line is added or a word torn. Among equal costs the widest
  // column stays.
  for (float tried = width; tried > size_ && lines_.size() == count && !brokeWord_; breakLines(tried)) {
    const float cost = unevenness();
    if (cost < least) {
      least = cost;
      best = tried;
    }
    tried -= size_ / 2;
  }
  // The lines are those of the last column tried, so the best one is broken again.
  breakLines(best);
  if (count == 2 && characters_[lines_.front().end].code != '\n') breakBetweenSentences(width, least);
}

// Two lines may also part there when the second one is longer, which no column brings about.
void TextLayout::breakBetweenSentences(float width, float least) {
  for (size_t next = 1; next < characters_.size(); ++next) {
    const size_t end = endBefore(next, 0);
    if (end == 0 || !endsPhrase(characters_[end - 1].code) ||
        !mayBreakBetween(characters_[next - 1].code, characters_[next].code))
      continue;
    const Line first{0, end, widthOf(0, end)};
    const Line second{next, characters_.size(), widthOf(next, characters_.size())};
    if (std::max(first.width, second.width) > width + kTolerance) continue;
    // The cost is reckoned from lines_, so the candidate is put there, and the old lines return
    // unless it is cheaper.
    const std::vector<Line> before = std::exchange(lines_, {first, second});
    const float cost = unevenness();
    if (cost < least)
      least = cost;
    else
      lines_ = before;
  }
}

// How wide the text is, and more for each line that ends within a phrase.
float TextLayout::unevenness() const {
  constexpr float kWithinPhrase = 4, kWithinWord = 6;  // in signs
  // At size 10, a text 80 wide costs 120 if it breaks within a phrase and 140 within a word; one
  // 110 wide that breaks behind a comma costs 110 and wins.
  float cost = 0, widest = 0;
  for (const Line& line : lines_) {
    widest = std::max(widest, line.width);
    if (&line == &lines_.back() || line.end == line.first || characters_[line.end].code == '\n') continue;
    const char32_t last = characters_[line.end - 1].code;
    if (endsPhrase(last)) continue;
    cost += (isWithinWord(last, characters_[line.end].code) ? kWithinWord : kWithinPhrase) * size_;
  }
  return widest + cost;
}

// Leaves so many lines. The last one then takes what fits of the next word too, and none is wider than
// allowed.
void TextLayout::cut(size_t lineCount, float width) {
  if (lines_.size() > lineCount) {
    lines_.resize(lineCount);
    Line& last = lines_.back();
    // With width 30 and 5 for each character, aaaa bbbb cut to one line grows to 45 here and is
    // then trimmed to 30, which leaves aaaa b.
    while (last.end < characters_.size() && characters_[last.end].code != '\n')
      last.width += characters_[last.end++].advance * size_;
  }
  for (Line& line : lines_)
    while (line.width > width + kTolerance && line.end > line.first + 1)
      line.width -= characters_[--line.end].advance * size_;
}

float TextLayout::endOf(size_t index, size_t line) const {
  // The start of a line is 0, not the end of the line before. Other places need the x that place
  // sets.
  if (index <= lines_[line].first) return 0;
  const Character& before = characters_[index - 1];
  return before.x + before.advance * size_;
}

void TextLayout::place() {
  for (Line& line : lines_) {
    float x = 0;
    // Runs up to the start of the next line, so the spaces and newline between two lines get a
    // place too, though the line's width leaves them out.
    const size_t next = &line == &lines_.back() ? line.end : (&line)[1].first;
    for (size_t i = line.first; i < next; ++i) {
      characters_[i].x = x;
      x += characters_[i].advance * size_;
    }
    printed_.x = std::max(printed_.x, line.width);
  }
  // Three lines at size 20 and step 25 are 20 + 50 = 70 high. Empty text has a line but sets no
  // height.
  if (!characters_.empty()) printed_.y = size_ + lineStep_ * static_cast<float>(lines_.size() - 1);
}

}  // namespace engine
