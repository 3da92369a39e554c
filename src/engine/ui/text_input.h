#pragma once
// TextInput: a line or several that the player types into.
//
// Its value is what was typed; the label shows it, or stars for a secret, or the hint while it is empty.
// Lengths count UTF-16 units. Handlers may set the value again, also with notice.

#include "engine/object/component.h"
#include "engine/ui/label.h"

namespace engine {

ENUM(InputKind, int32_t, Text, Number, Alphanumeric, Secret)

class TextInput : public Component {
  CLASS(TextInput, Component)

  Ref<Label> label;
  std::string hint;
  Color hintColor{0.6f, 0.6f, 0.6f, 1};
  InputKind kind = InputKind::Text;
  int32_t maxLength = 0;  // 0: any
  bool multiLine = false;
  Event<> changed;
  Event<> submitted;  // Return, or another widget was selected

  const std::string& value() const { return value_; }
  void set(std::string value, bool notify = true);  // cut to what the input takes
  void setHint(std::string text);
  bool isSelected() const;

  void onCreated() override;
  void onHidden() override;
  void onFrame() override;
  void onPress(bool pressed) override;
  void onSelect(bool selected) override;

 protected:
  void refresh();

  std::string value_;
  int32_t caret_ = 0;  // UTF-16 units before it
  Color textColor_;
  Ref<Widget> caretMark_;

 public:
  FIELDS(label, hint, hintColor, kind, maxLength, multiLine, changed, submitted, (value_, "value"))
};

}  // namespace engine
