#pragma once
// TextInput: a line or several that the player types into.
//
// Its value is what was typed; the label shows it, or stars for a secret, or the hint while it is empty.
// Lengths count UTF-16 units. Handlers may set the value again, also with notice. While it is selected it
// uses up the keys of a keyboard, but for Escape. Tab goes on to the next input of the screen.

#include "engine/object/component.h"
#include "engine/ui/label.h"

namespace engine {

ENUM(InputKind, int32_t, Text, Number, Alphanumeric, Secret)  // Number: digits alone

class TextInput : public Component {
  CLASS(TextInput, Component)

  Ref<Label> label;  // none: the first one below its object
  std::string hint;
  Color textColor;  // of what is typed; the label's own colour doesn't count
  Color hintColor{0.6f, 0.6f, 0.6f, 1};
  InputKind kind = InputKind::Text;
  int32_t maxLength = 0;  // 0: any
  bool multiLine = false;
  Event<> changed;
  Event<> submitted;  // Return, or another widget was selected; once for each selection
  Event<> returned;   // Return alone, after that: bind it to what sends the form

  const std::string& value() const { return value_; }
  void set(std::string value, bool notify = true);  // cut to what the input takes
  void setHint(std::string text);
  bool isSelected() const;

  void onCreated() override;
  void onHidden() override;
  void onEarlyFrame() override;  // before others see the keys
  void onPress(bool pressed) override;
  void onSelect(bool selected) override;

 private:
  std::string accepted(std::string_view text, int32_t room) const;
  void change(std::string value, int32_t caret);
  void insert(std::string_view text);
  void erase(int32_t from, int32_t to);
  void stepKeys();
  void handleKey(int32_t code);
  void selectNext(bool backwards);
  void moveCaret(int32_t position);
  void moveLine(float lines);
  int32_t positionAt(Vec2 point) const;
  Vec2 shownCaret() const;
  std::string shown(const std::string& text) const;
  void refresh();
  void refreshCaret();

  std::string value_;
  int32_t caret_ = 0;  // UTF-16 units before it
  std::string composed_;
  bool showsHint_ = false;
  Ref<Widget> caretMark_;
  double caretMovedAt_ = 0;
  int32_t repeatedKey_ = 0;
  double nextRepeat_ = 0;

 public:
  FIELDS(label, hint, textColor, hintColor, kind, maxLength, multiLine, changed, submitted, returned,
         (value_, "value"))
};

}  // namespace engine
