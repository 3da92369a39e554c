#pragma once
// Label: a text in its rectangle.
//
// Markup: "[RRGGBB]" or "[RRGGBBAA]" colours what follows until "[-]", colours nest; "[b]" and "[/b]" make it
// bold; any other bracket is text. Texts of other players are shown with markup off.
//
// A text stands in its rectangle as the pivot does: at the top, in the middle or at the bottom. Positions
// count the UTF-16 units of the text as players read it, and places lead from the label's upper left corner,
// with y up.

#include <string>
#include <vector>

#include "engine/ui/font.h"
#include "engine/ui/widget.h"

namespace engine {

// Shrink: the text gets smaller until it fits; once it can hardly be read it is cut. Clamp: what doesn't fit
// is cut. Grow: the label takes the text's size. GrowHeight: the width stays, the height follows the lines.
ENUM(Overflow, int32_t, Shrink, Clamp, Grow, GrowHeight)
ENUM(Alignment, int32_t, Automatic, Left, Center, Right)    // Automatic follows the pivot
ENUM(TextEffect, int32_t, None, Shadow, Outline, Outline8)  // the outlines in four and eight directions

class TextLayout;

class Label : public Widget {
  CLASS(Label, Widget)

  const std::string& text() const { return text_; }
  void setText(std::string text);
  // The size of the laid-out text in UI units, right at once after setting it.
  Vec2 printedSize() const;
  float printedWidth() const { return printedSize().x; }

  Font* font() const;  // its own, else the standard one
  void setFont(Font* font);
  int32_t fontSize() const { return fontSize_; }
  void setFontSize(int32_t size);
  void setBold(bool bold);
  void setMarkup(bool markup);
  void setMultiLine(bool multiLine);  // off: line breaks are spaces, and nothing wraps
  Overflow overflow() const { return overflow_; }
  void setOverflow(Overflow overflow);
  Alignment alignment() const { return alignment_; }
  void setAlignment(Alignment alignment) { alignment_ = alignment; }
  void setEffect(TextEffect effect, const Color& color = {0, 0, 0, 1}) {
    effect_ = effect;
    effectColor_ = color;
  }

  Vec2 caret(int32_t position) const;    // half-way up the line, where the next character would begin
  int32_t positionAt(Vec2 point) const;  // the nearest place for a caret
  std::string shownText() const;         // as players read it, without markup

  Vec2 naturalSize() const override { return printedSize(); }
  void draw(Canvas& canvas, const Color& color) const override;

  void onCreated() override { grow(); }

 protected:
  void onSizeChanged() override { grow(); }

  std::string text_;
  Ref<Font> font_;
  int32_t fontSize_ = 24;
  bool bold_ = false;
  bool markup_ = true;
  bool multiLine_ = true;
  int32_t maxLines_ = 0;  // 0: as many as there are
  int32_t lineSpacing_ = 0;
  Overflow overflow_ = Overflow::Shrink;
  Alignment alignment_ = Alignment::Automatic;
  TextEffect effect_ = TextEffect::None;
  Color effectColor_{0, 0, 0, 1};

 private:
  void grow();  // as the overflow says
  const TextLayout& layout() const;
  Vec2 startOf(size_t line) const;  // its upper left corner, from that of the label

  Bounds windowOfLongText() const;

  struct Layout;
  mutable std::shared_ptr<const Layout> layout_;  // and what it was made of

 public:
  FIELDS((text_, "text"), (font_, "font"), (fontSize_, "fontSize"), (bold_, "bold"), (markup_, "markup"),
         (multiLine_, "multiLine"), (maxLines_, "maxLines"), (lineSpacing_, "lineSpacing"),
         (overflow_, "overflow"), (alignment_, "alignment"), (effect_, "effect"),
         (effectColor_, "effectColor"))
};

}  // namespace engine
