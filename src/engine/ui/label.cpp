/*
 * Lays out a text, measures it, converts between text positions and places, and draws it. These go
 * through `layout`, which makes the TextLayout anew when the text or a style value differs from
 * the last time. `startOf` turns alignment and pivot into the corner of a line; caret, hit test
 * and drawing build on it, so they agree. `draw` gathers the letters first, then puts out the
 * effect copies and finally the letters themselves.
 */
#include "engine/ui/label.h"

#include "engine/text/text.h"
#include "engine/ui/canvas.h"
#include "engine/ui/panel.h"
#include "engine/ui/text_layout.h"

namespace engine {

REGISTER_CLASS(Label)

struct Label::Layout {
  std::string text;
  TextStyle style;
  TextLayout lines;
};

// Where lines stand in it: 0 at its left, 1 at its right.
static float acrossOf(const Label& label) {
  return label.alignment() == Alignment::Left     ? 0.0f
         : label.alignment() == Alignment::Center ? 0.5f
         : label.alignment() == Alignment::Right  ? 1.0f
                                                  : label.pivotOffset().x;
}

// Compares what it depends on instead of being told of changes, so it is right whoever sets a field.
const TextLayout& Label::layout() const {
  // A side that the label fits to its text is passed as 0, so growing doesn't change the style and
  // the layout stays as it is.
  const bool limitsWidth = overflow_ != Overflow::Grow;
  const bool limitsHeight = overflow_ == Overflow::Shrink || overflow_ == Overflow::Clamp;
  const TextStyle style{.font = font(),
                        .fontSize = fontSize_,
                        .bold = bold_,
                        .markup = markup_,
                        .multiLine = multiLine_,
                        .balanced = acrossOf(*this) == 0.5f,
                        .maxLines = maxLines_,
                        .lineSpacing = lineSpacing_,
                        .overflow = overflow_,
                        .width = limitsWidth ? width_ : 0,
                        .height = limitsHeight ? height_ : 0};
  // A new layout replaces the old one, so a reference from here holds until the next call after a
  // change.
  if (!layout_ || layout_->style != style || layout_->text != text_)
    layout_ = std::make_shared<const Layout>(text_, style, TextLayout(text_, style));
  return layout_->lines;
}

void Label::grow() {
  if (overflow_ != Overflow::Grow && overflow_ != Overflow::GrowHeight) return;
  const Vec2 size = printedSize();
  setSize(overflow_ == Overflow::Grow ? toInt(std::ceil(size.x)) : width_, toInt(std::ceil(size.y)));
}

// --- Setting

void Label::setText(std::string text) {
  text_ = std::move(text);
  grow();
}
void Label::setFont(Font* font) {
  font_ = font;
  grow();
}
void Label::setFontSize(int32_t size) {
  fontSize_ = std::max(size, 1);
  grow();
}
void Label::setBold(bool bold) {
  bold_ = bold;
  grow();
}
void Label::setMarkup(bool markup) {
  markup_ = markup;
  grow();
}
void Label::setMultiLine(bool multiLine) {
  multiLine_ = multiLine;
  grow();
}
void Label::setOverflow(Overflow overflow) {
  overflow_ = overflow;
  grow();
}

Font* Label::font() const { return font_ ? font_.get() : Font::standard(); }

// --- Measures

Vec2 Label::printedSize() const { return layout().printed(); }

std::string Label::shownText() const {
  std::string text;
  for (const TextLayout::Character& c : layout().characters()) appendCharacter(text, c.code);
  return text;
}

// With the pivot at the top the first line starts at 0. Three lines of size 20 and step 24 are 68
// high; in an area of 100 with the pivot half-way up, the first starts at (68 - 100) * 0.5 = -16.
// The layout must have at least one line.
Vec2 Label::startOf(size_t line) const {
  const TextLayout& text = layout();
  const Rect area = rect();
  const float height = text.size() + text.lineStep() * static_cast<float>(text.lines().size() - 1);
  return {(area.width - text.lines()[line].width) * acrossOf(*this),
          (height - area.height) * (1 - pivotOffset().y) - text.lineStep() * static_cast<float>(line)};
}

Vec2 Label::caret(int32_t position) const {
  const TextLayout& text = layout();
  const auto& characters = text.characters();
  const auto& lines = text.lines();
  // Needs the characters in ascending order of position; finds the first at or after the wanted
  // one.
  const auto found = std::partition_point(characters.begin(), characters.end(),
                                          [=](const auto& c) { return c.position < position; });
  const size_t next = std::min(static_cast<size_t>(found - characters.begin()), lines.back().end);
  // Takes the last line that begins at or before that character, so a caret between two lines
  // stands at the start of the lower one.
  size_t line = lines.size() - 1;
  while (line > 0 && lines[line].first > next) --line;
  return startOf(line) + Vec2{text.endOf(next, line), text.size() * -0.5f};
}

int32_t Label::positionAt(Vec2 point) const {
  const TextLayout& text = layout();
  const auto& characters = text.characters();
  const auto& lines = text.lines();
  size_t line = 0;
  while (line + 1 < lines.size() && point.y < startOf(line + 1).y) ++line;
  const float x = point.x - startOf(line).x;
  size_t nearest = lines[line].first;
  // `end` is included, as a caret can stand behind the last character; on a tie the earlier place
  // wins.
  for (size_t i = nearest; i <= lines[line].end; ++i)
    if (std::abs(text.endOf(i, line) - x) < std::abs(text.endOf(nearest, line) - x)) nearest = i;
  if (nearest < characters.size()) return characters[nearest].position;
  return textLength(shownText());
}

// --- Drawing

// Most lines of a text that is scrolled lie outside its window, and looking them up would be for nothing.
// Empty where it makes no difference.
Bounds Label::windowOfLongText() const {
  constexpr size_t kManyLines = 20;
  const Panel* panel = layout().lines().size() > kManyLines ? this->panel() : nullptr;
  if (!panel || !panel->clips()) return {};
  // The window is given in the panel's space, but lines are compared in the label's.
  return boxOf(panel->window(), betweenSpaces(*panel->object(), *object()));
}

void Label::draw(Canvas& canvas, const Color& color) const {
  const Font* font = this->font();
  const TextLayout& text = layout();
  const float pixels = canvas.pixelsPerUnit();
  if (!font || pixels <= 0) return;
  // At size 200 and 2 pixels per unit, 400 are wanted but 256 drawn, so `unit` is 400 / (256 * 2)
  // = 0.78 and the letters are scaled up.
  const int32_t wanted = std::max(roundHalfEven(text.size() * pixels), 1);
  const int32_t pixelSize = std::min(wanted, Font::kLargestGlyph);
  const float unit = static_cast<float>(wanted) / (static_cast<float>(pixelSize) * pixels);  // of one pixel

  struct Shape {
    Texture* page;
    Rect area, uv;
    Color color;
  };
  static std::vector<Shape>& shapes = *new std::vector<Shape>;  // kept for its memory
  shapes.clear();
  const Rect box = rect();
  const Bounds window = windowOfLongText();
  for (size_t line = 0; line < text.lines().size(); ++line) {
    const Vec2 start = startOf(line) + Vec2{box.x, box.y + box.height - text.size() * font->ascent()};
    if (!window.empty() && (start.y - text.size() > window.max.y || start.y + text.size() * 2 < window.min.y))
      continue;
    for (size_t i = text.lines()[line].first; i < text.lines()[line].end; ++i) {
      const TextLayout::Character& c = text.characters()[i];
      if (!c.seen) continue;
      const Font::Glyph glyph = font->glyph(c.code, c.bold, pixelSize);
      if (!glyph.page) continue;
      // The pen is snapped before the offset is added: the offset is a whole number of glyph
      // pixels and must not be rounded by itself.
      const Vec2 corner = canvas.snapped(start + Vec2{c.x, 0}) + glyph.offset * unit;
      const Vec2 size = Vec2{glyph.pixels.width, glyph.pixels.height} * unit;
      const auto width = static_cast<float>(glyph.page->width());
      const auto height = static_cast<float>(glyph.page->height());
      const Color& own = text.colors()[c.color];
      // Colour 0 stands for the label's; one set by markup is still multiplied by the label's
      // alpha, so it fades with the label.
      shapes.push_back({glyph.page,
                        {corner.x, corner.y - size.y, size.x, size.y},
                        {glyph.pixels.x / width, glyph.pixels.y / height, glyph.pixels.width / width,
                         glyph.pixels.height / height},
                        c.color ? own.withAlpha(own.a * color.a) : color});
    }
  }

  // The corners first, as four copies there close the outline of most letters.
  static constexpr Vec2 directions[] = {{1, -1}, {-1, 1}, {1, 1}, {-1, -1}, {1, 0}, {-1, 0}, {0, 1}, {0, -1}};
  // Indexed by the number of the effect, so it must follow the order of TextEffect. Shadow uses
  // the first direction, to the lower right.
  constexpr size_t copies[] = {0, 1, 4, 8};
  const float reach = std::max(text.size() / 24, 1.0f);
  // The copies of all letters come before the letters, so that no shade covers a neighbour.
  for (size_t i = 0; i < copies[toNumber(effect_)]; ++i)
    for (const Shape& s : shapes) {
      const Color shade = effectColor_.withAlpha(effectColor_.a * s.color.a);
      const Rect area{s.area.x + directions[i].x * reach, s.area.y + directions[i].y * reach, s.area.width,
                      s.area.height};
      canvas.rectangle(s.page, area, s.uv, shade, shade);
    }
  for (const Shape& s : shapes) canvas.rectangle(s.page, s.area, s.uv, s.color, s.color);
}

}  // namespace engine
