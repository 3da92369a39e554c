/*
 * Edits a string whose caret is counted in UTF-16 units, fed by the pointer, the keyboard and an
 * input method. While the input is selected, each early frame takes typed text first, then the
 * text being composed, and handles keys if nothing is being composed. Insertions and removals meet
 * in one place that stores the value, rebuilds the label and then tells the listeners. Composed
 * text is kept apart from the value and merged in at the caret for display.
 */
#include "engine/ui/text_input.h"

#include "engine/input/clipboard.h"
#include "engine/input/input.h"
#include "engine/render/camera.h"
#include "engine/text/text.h"
#include "engine/time/time.h"
#include "engine/ui/canvas.h"
#include "engine/ui/pointer.h"
#include "engine/ui/ui_screen.h"

namespace engine {

REGISTER_CLASS(TextInput)

namespace {

constexpr double kBlink = 0.5;         // seconds
constexpr double kRepeatDelay = 0.4;   // seconds until a held key repeats
constexpr double kRepeatPause = 0.04;  // seconds between two repeats

constexpr int32_t kRightShift = 303, kLeftShift = 304;

class CaretMark final : public Widget {
  CLASS(CaretMark, Widget)
  void draw(Canvas& canvas, const Color& color) const override {
    canvas.rectangle(nullptr, rect(), {}, color, color);
  }
};
REGISTER_CLASS(CaretMark)

int32_t unitsOf(char32_t character) { return character > 0xFFFF ? 2 : 1; }

// The ends of the character before or behind a position.
int32_t positionBefore(std::string_view text, int32_t position) {
  // Walks whole characters, since one above U+FFFF takes two units. With units 1, 2, 1 and
  // position 3 the walk stops at 3 and returns 1, the start of the wide character. Position 0
  // gives 0.
  int32_t units = 0, last = 0;
  for (size_t at = 0; at < text.size() && units < position;) {
    last = units;
    units += unitsOf(nextCharacter(text, at));
  }
  return last;
}
// The same characters give 3 for position 1. At the end of the text it returns the full length, so
// Delete there erases an empty range.
int32_t positionBehind(std::string_view text, int32_t position) {
  int32_t units = 0;
  for (size_t at = 0; at < text.size() && units <= position;) units += unitsOf(nextCharacter(text, at));
  return units;
}

int32_t characterCount(std::string_view text) {
  int32_t count = 0;
  for (size_t at = 0; at < text.size(); ++count) nextCharacter(text, at);
  return count;
}

}  // namespace

void TextInput::onCreated() {
  object()->getOrAdd<TouchArea>();
  if (!label) label = getInChildren<Label>();
  caret_ = textLength(value_);
  refresh();
}

// --- The value

void TextInput::set(std::string value, bool notify) {
  // Filtered before the comparison, so a value that is cut down to the present one neither moves
  // the caret nor sends an event.
  value = accepted(value, maxLength > 0 ? maxLength : INT32_MAX);
  if (value == value_) return;
  value_ = std::move(value);
  caret_ = textLength(value_);
  refresh();
  if (notify) changed();
}

void TextInput::setHint(std::string text) {
  hint = std::move(text);
  refresh();
}

// Drops characters that the kind refuses, but stops at the first fitting one that has no room.
// With room 3, a and b leave 1; a character of two units then ends the loop, and a later c isn't
// tried.
std::string TextInput::accepted(std::string_view text, int32_t room) const {
  std::string result;
  for (size_t at = 0; at < text.size();) {
    const char32_t c = nextCharacter(text, at);
    const bool isDigit = c >= '0' && c <= '9';
    const bool isLetter = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
    // The newline is decided first, so a multi-line Number input takes it too.
    const bool fits = c == '\n'                         ? multiLine
                      : c < ' ' || c == 127             ? false
                      : kind == InputKind::Number       ? isDigit
                      : kind == InputKind::Alphanumeric ? isDigit || isLetter
                                                        : true;
    if (!fits) continue;
    room -= unitsOf(c);
    if (room < 0) break;
    appendCharacter(result, c);
  }
  return result;
}

void TextInput::change(std::string value, int32_t caret) {
  caret_ = caret;
  caretMovedAt_ = time::unscaledNow();
  if (value == value_) return;
  value_ = std::move(value);
  refresh();
  changed();
}

void TextInput::insert(std::string_view text) {
  // The room is what the value leaves of the limit: 8 units of 10 leave 2. A value above the limit
  // leaves 0.
  const std::string added =
      accepted(text, maxLength > 0 ? std::max(maxLength - textLength(value_), 0) : INT32_MAX);
  change(textBefore(value_, caret_) + added + cutText(value_, caret_, INT32_MAX), caret_ + textLength(added));
}

void TextInput::erase(int32_t from, int32_t to) {
  change(textBefore(value_, from) + cutText(value_, to, INT32_MAX), from);
}

// --- The keyboard

bool TextInput::isSelected() const { return pointer::selected() == object(); }

void TextInput::onPress(bool pressed) {
  if (!pressed || !label) return;
  const Rect box = label->rect();
  const Vec2 point = pointer::pointOn(*label->object(), pointer::current().position);
  // The label's y grows upwards, so its top is y plus height and points inside it get a negative
  // y.
  moveCaret(positionAt(point - Vec2{box.x, box.y + box.height}));
}

// From the label's upper left corner.
int32_t TextInput::positionAt(Vec2 point) const {
  if (!label || showsHint_) return 0;
  int32_t position = label->positionAt(point);
  if (kind != InputKind::Secret) return std::min(position, textLength(value_));
  // With units 1, 2, 1, position 2 among the stars leads from 0 over 1 to 3 in the value.
  int32_t caret = 0;  // each star stands for a whole character
  while (position-- > 0) caret = positionBehind(value_, caret);
  return caret;
}

void TextInput::moveCaret(int32_t position) {
  caret_ = position;
  caretMovedAt_ = time::unscaledNow();
  refreshCaret();
}

void TextInput::moveLine(float lines) {
  constexpr float kLine = 1.3f;  // of the font's size; ends in the next line of any font
  if (label)
    moveCaret(positionAt(shownCaret() + Vec2{0, -lines * kLine * static_cast<float>(label->fontSize())}));
}

void TextInput::onSelect(bool selected) {
  input::acceptText(selected);
  composed_.clear();
  // A key still held from an earlier selection must not go on repeating in this one.
  repeatedKey_ = key::kNone;
  caretMovedAt_ = time::unscaledNow();
  refresh();
  // Sent last, when the state is already reset. An input that is hidden or inactive by then
  // submits nothing.
  if (!selected && isShown() && object()->active()) submitted();
}

void TextInput::onHidden() {
  if (isSelected()) pointer::select(nullptr);
}

void TextInput::onEarlyFrame() {
  if (!isSelected()) return;
  if (!input::typedText().empty()) insert(input::typedText());
  if (composed_ != input::composedText()) {
    composed_ = input::composedText();
    refresh();
  }
  if (composed_.empty()) stepKeys();  // else they are the input method's
  if (isSelected()) refreshCaret();
}

void TextInput::stepKeys() {
  const double now = time::unscaledNow();
  const bool control = input::key(key::kLeftControl) || input::key(key::kRightControl);
  for (const KeyEvent& event : input::keyEvents()) {
    if (event.code >= key::kMouse0 || event.code == key::kEscape || !input::keyDown(event.code)) continue;
    input::useUp(event.code);
    repeatedKey_ = event.code;
    // The newest key takes over the repeating: pressed at 0 s, it acts again from 0.4 s on, then
    // after pauses of at least 0.04 s.
    nextRepeat_ = now + kRepeatDelay;
    if (control && input::keyName(event.code) == "V")
      insert(clipboard::text());
    else
      handleKey(event.code);
    // Tab, Return or a listener may have ended the selection; the remaining events are then left
    // to others.
    if (!isSelected()) return;
  }
  if (!input::key(repeatedKey_) || now < nextRepeat_) return;
  // Counted from now, with one repeat a frame, so a slow frame isn't followed by a burst.
  nextRepeat_ = now + kRepeatPause;
  // V has no case there, so holding the keys for pasting inserts the clipboard once.
  handleKey(repeatedKey_);
}

void TextInput::handleKey(int32_t code) {
  switch (code) {
    case key::kBackspace: return erase(positionBefore(value_, caret_), caret_);
    case key::kDelete: return erase(caret_, positionBehind(value_, caret_));
    case key::kLeft: return moveCaret(positionBefore(value_, caret_));
    case key::kRight: return moveCaret(positionBehind(value_, caret_));
    case key::kUp: return moveLine(-1);
    case key::kDown: return moveLine(1);
    case key::kHome: return moveCaret(0);
    case key::kEnd: return moveCaret(textLength(value_));
    case key::kTab: return selectNext(input::key(kLeftShift) || input::key(kRightShift));
    case key::kReturn:
    case key::kKeypadEnter: {
      if (multiLine) return insert("\n");
      const Event<> send = returned;  // the end of the selection may destroy this
      pointer::select(nullptr);
      send();
    }
  }
}

// In the order of the tree, and from the last one to the first.
void TextInput::selectNext(bool backwards) {
  const UIScreen* screen = getInParents<UIScreen>();
  if (!screen) return;
  const std::vector<TextInput*> inputs = screen->object()->getAllInChildren<TextInput>(/*activeOnly=*/true);
  const auto at = static_cast<size_t>(std::find(inputs.begin(), inputs.end(), this) - inputs.begin());
  // Adding the size less one steps back without going below zero: from 0 of 3 inputs, (0 + 2) % 3
  // is the last. A lone input selects itself.
  pointer::select(inputs[(at + (backwards ? inputs.size() - 1 : 1)) % inputs.size()]->object());
}

// --- What the player sees

std::string TextInput::shown(const std::string& text) const {
  return kind == InputKind::Secret ? std::string(static_cast<size_t>(characterCount(text)), '*') : text;
}

void TextInput::refresh() {
  if (!label) return;
  const std::string text = textBefore(value_, caret_) + composed_ + cutText(value_, caret_, INT32_MAX);
  // Composed text counts too, so the hint goes as soon as composing begins.
  showsHint_ = text.empty();
  // Markup is for the hint alone: brackets that the player types are shown as they are.
  label->setMarkup(showsHint_);
  label->setColor(showsHint_ ? hintColor : textColor);
  label->setText(showsHint_ ? hint : shown(text));
  refreshCaret();
}

Vec2 TextInput::shownCaret() const {
  return label->caret(showsHint_ ? 0 : textLength(shown(textBefore(value_, caret_) + composed_)));
}

void TextInput::refreshCaret() {
  if (!isSelected() || !label) return setActive(caretMark_, false);
  if (!caretMark_) {
    SceneObject* mark = create("Caret", label->object());
    if (!mark) return;
    caretMark_ = mark->add<CaretMark>();
    caretMark_->setPivot(Pivot::Left);
  }
  SceneObject& mark = *caretMark_->object();
  const Rect box = label->rect();
  const Vec3 place = Vec2{box.x, box.y + box.height} + shownCaret();
  // Compares with the mark's old position, so it has to come before setPosition; the text is
  // placed anew when the caret has really moved.
  if (const Camera* camera = Camera::ofLayer(mark.layer()); camera && place != mark.position())
    input::placeText(camera->worldToScreen(label->object()->toWorld() * place).xy());
  mark.setPosition(place);
  caretMark_->setSize(2, label->fontSize());
  caretMark_->setDepth(label->depth() + 1);
  caretMark_->setColor(textColor);
  // 1.3 s after the last move the remainder is 0.3 and the mark is shown; after 1.7 s it is 0.7
  // and the mark is hidden.
  const bool blinks = std::fmod(time::unscaledNow() - caretMovedAt_, 2 * kBlink) >= kBlink;
  setActive(caretMark_, !blinks);
}

}  // namespace engine
