/*
 * Keeps the state of keys, touches, mouse and axes that the game sees during one frame. The
 * functions of inputSource don't change it at once, apart from reset(): they queue small
 * functions, and beginFrame() first ends the old frame and then applies these in order. What would
 * hide a press or a touch's start or end in its channel waits for a later frame. The functions of
 * input read the result, which therefore stays the same throughout a frame, save for capture and
 * used up keys. Mouse and touch feed each other, so a game may listen to either.
 */
#include "engine/input/input.h"

#include <unordered_map>

#include "engine/input/device_events.h"
#include "engine/text/format.h"
#include "engine/text/text.h"

namespace engine {

namespace {

constexpr int32_t kMouseButtons = 7;
constexpr int32_t kPadButtonCount = 20;
constexpr float kMouseAxisPerPixel = 0.05f;

struct KeyState {
  bool held = false;
  bool wentDown = false;
  bool wentUp = false;
  // Hides the press from keyDown() for the rest of the frame; key() and keyUp() don't look at it.
  bool usedUp = false;
  bool captured = false;  // nobody but the capture learns of this press
};

// What a device did. Events of one channel (a key, a finger, the mouse) wait for the next frame once one of
// them closed it, so that no edge is lost to another.
struct PendingEvent {
  int64_t channel;
  std::function<bool()> apply;  // true when it closes the channel
};

struct State {
  std::unordered_map<int32_t, KeyState> keys;
  std::vector<PendingEvent> pending;
  std::vector<KeyEvent> keyEvents;
  std::vector<Touch> touches;
  std::map<std::string, float, std::less<>> axes;
  int32_t mainFinger = -1;  // the one that works the mouse
  Vec2 mouse;
  Vec2 mouseTurn;
  float wheel = 0;
  std::string text;
  std::string composed;
  bool capture = false;
  bool gamePad = false;
} state;

// All mouse buttons and moves share one channel. A move after a press thus waits a frame, and the
// press is seen where it happened.
constexpr int64_t kMouseChannel = key::kMouse0;
constexpr int64_t kOpenChannel = key::kNone;  // of what has no edges
// Lies above all 32-bit codes, so that no finger shares a channel with a key.
int64_t fingerChannel(int32_t finger) { return (int64_t{1} << 32) + finger; }

void addEdge(int64_t channel, std::function<bool()> apply) {
  state.pending.push_back({channel, std::move(apply)});
}
void add(int64_t channel, std::function<void()> apply) {
  addEdge(channel, [apply = std::move(apply)] {
    apply();
    return false;
  });
}

bool isMouseButton(int32_t code) { return code >= key::kMouse0 && code < key::kMouse0 + kMouseButtons; }

bool isOver(const Touch& touch) {
  return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled;
}

// A finger that was lifted stays in the list until the frame ends, but it is no longer found here.
Touch* findTouch(int32_t finger) {
  for (Touch& touch : state.touches)
    if (touch.finger == finger && !isOver(touch)) return &touch;
  return nullptr;
}

// True when the touch begins or ends. A second beginning, or a movement of a finger that isn't
// down, changes nothing.
bool changeTouch(int32_t finger, Vec2 position, TouchPhase phase) {
  Touch* touch = findTouch(finger);
  if (phase == TouchPhase::Began) {
    if (touch) return false;
    state.touches.push_back({finger, position, {}, phase});
    return true;
  }
  if (!touch) return false;
  // Several moves in one frame add up, while the position is simply the last one.
  touch->delta += position - touch->position;
  touch->position = position;
  if (phase != TouchPhase::Stationary) touch->phase = phase;
  return isOver(*touch);
}

bool changeKey(int32_t code, bool down) {
  KeyState& key = state.keys[code];
  // Systems repeat the event of a key that is held. Such a repeat is no new press.
  if (key.held == down) return false;
  key.held = down;
  (down ? key.wentDown : key.wentUp) = true;
  // Settled at the press and kept until the release has passed, so the game doesn't see the rest
  // of a captured press when the capture ends in between.
  if (down) key.captured = state.capture;
  state.keyEvents.push_back({code, down});
  return true;
}

bool changeMouseButton(int32_t code, bool down) {
  if (!changeKey(code, down)) return false;
  if (code != key::kMouse0) return true;
  if (!down)
    changeTouch(kMouseFinger, state.mouse, TouchPhase::Ended);
  else if (std::ranges::all_of(state.touches, isOver) && !state.capture)
    changeTouch(kMouseFinger, state.mouse, TouchPhase::Began);
  return true;
}

void moveMouse(Vec2 position) {
  state.mouseTurn += position - state.mouse;
  state.mouse = position;
  if (findTouch(kMouseFinger)) changeTouch(kMouseFinger, position, TouchPhase::Moved);
}

// The first finger to go down also works the mouse and its left button; further ones are touches
// only. The mouse jumps to the finger without adding to mouseTurn.
bool changeFinger(int32_t finger, Vec2 position, TouchPhase phase) {
  const bool edge = changeTouch(finger, position, phase);
  if (edge && phase == TouchPhase::Began && state.mainFinger < 0) state.mainFinger = finger;
  if (finger != state.mainFinger) return edge;
  state.mouse = position;
  // Calls changeKey() and not changeMouseButton(), which would begin or end a second touch for the
  // same finger.
  if (edge) changeKey(key::kMouse0, phase == TouchPhase::Began);
  // Fingers that are still down don't take over. The next one that goes down does.
  if (edge && phase != TouchPhase::Began) state.mainFinger = -1;
  return edge;
}

void endFrame() {
  for (auto& [code, key] : state.keys) {
    // A key that was let go stays captured through the frame that shows its release, and is free
    // from the next one on.
    if (!key.held) key.captured = false;
    key.wentDown = key.wentUp = key.usedUp = false;
  }
  // Ended touches have been seen for one frame by now. Those that go on rest until a new event
  // moves them.
  std::erase_if(state.touches, isOver);
  for (Touch& touch : state.touches) {
    touch.phase = TouchPhase::Stationary;
    touch.delta = {};
  }
  state.keyEvents.clear();
  state.mouseTurn = {};
  state.wheel = 0;
  state.text.clear();
}

// Null for a key that never had an event, for a captured press, and for all keys while a capture
// runs.
const KeyState* openKey(int32_t code) {
  const auto found = state.keys.find(code);
  if (state.capture || found == state.keys.end() || found->second.captured) return nullptr;
  return &found->second;
}

struct KeyName {
  int32_t code;
  std::string_view name;
};

// Letters, digits, function keys and buttons are named by rule.
constexpr KeyName kKeyNames[] = {
    {key::kBackspace, "Backspace"},
    {key::kTab, "Tab"},
    {12, "Clear"},
    {key::kReturn, "Return"},
    {19, "Pause"},
    {key::kEscape, "Escape"},
    {key::kSpace, "Space"},
    {key::kDelete, "Delete"},
    {266, "Keypad ."},
    {267, "Keypad /"},
    {268, "Keypad *"},
    {269, "Keypad -"},
    {270, "Keypad +"},
    {key::kKeypadEnter, "Keypad Enter"},
    {272, "Keypad ="},
    {key::kUp, "Up"},
    {key::kDown, "Down"},
    {key::kRight, "Right"},
    {key::kLeft, "Left"},
    {277, "Insert"},
    {key::kHome, "Home"},
    {key::kEnd, "End"},
    {280, "Page Up"},
    {281, "Page Down"},
    {300, "Num Lock"},
    {301, "Caps Lock"},
    {302, "Scroll Lock"},
    {303, "Right Shift"},
    {304, "Left Shift"},
    {key::kRightControl, "Right Ctrl"},
    {key::kLeftControl, "Left Ctrl"},
    {307, "Right Alt"},
    {308, "Left Alt"},
    {311, "Left Windows"},
    {312, "Right Windows"},
    {316, "Print Screen"},
    {319, "Menu"},
};

struct KeyRange {
  int32_t first;
  int32_t count;
  std::string_view prefix;
  // The number in the name of the first key. Code 286 lies 4 behind 282, so with 1 as first number
  // it is "F5".
  int32_t firstNumber;
};
constexpr KeyRange kKeyRanges[] = {
    {256, 10, "Keypad ", 0},
    {282, 15, "F", 1},
    {key::kMouse0, kMouseButtons, "Mouse", 0},
    {key::kPad0, kPadButtonCount, "Pad ", 0},
};

}  // namespace

namespace input {

bool keyDown(int32_t code) {
  const KeyState* key = openKey(code);
  return key && key->wentDown && !key->usedUp;
}
bool keyUp(int32_t code) {
  const KeyState* key = openKey(code);
  return key && key->wentUp;
}
bool key(int32_t code) {
  const KeyState* key = openKey(code);
  return key && key->held;
}
void useUp(int32_t code) {
  // Looks the key up without making an entry for one that was never pressed.
  if (const auto found = state.keys.find(code); found != state.keys.end()) found->second.usedUp = true;
}
const std::vector<KeyEvent>& keyEvents() { return state.keyEvents; }
void setCapture(bool capture) { state.capture = capture; }

std::string keyName(int32_t code) {
  for (const KeyName& key : kKeyNames)
    if (key.code == code) return std::string(key.name);
  for (const KeyRange& range : kKeyRanges)
    if (code >= range.first && code < range.first + range.count)
      return fillIn("{0}{1}", range.prefix, code - range.first + range.firstNumber);
  // Characters go by what the player's keyboard shows at that place, or by the code itself where
  // that isn't known.
  if (code > key::kSpace && code < key::kDelete) {
    const std::string printed = inputDevices::printedOn(code);
    return upperCase(printed.empty() ? std::string(1, static_cast<char>(code)) : printed);
  }
  return toText(code);
}

int32_t keyCode(std::string_view name) {
  // A single character is its own code, in lower case: "A" gives 'a'. Longer names are compared
  // with the table and then with each name that keyName() makes for the ranges, so "f5" gives 286.
  if (name.size() == 1 && name[0] > key::kSpace) return lowerCase(name)[0];
  for (const KeyName& key : kKeyNames)
    if (equalIgnoringCase(key.name, name)) return key.code;
  for (const KeyRange& range : kKeyRanges)
    for (int32_t code = range.first; code < range.first + range.count; ++code)
      if (equalIgnoringCase(keyName(code), name)) return code;
  return key::kNone;
}

float axis(std::string_view name) {
  // 20 pixels make 1.
  if (name == "MouseX") return state.mouseTurn.x * kMouseAxisPerPixel;
  if (name == "MouseY") return state.mouseTurn.y * kMouseAxisPerPixel;
  if (name == "Mouse ScrollWheel") return state.wheel;
  // An axis that has had no value yet is at rest, not an error.
  const auto found = state.axes.find(name);
  return found == state.axes.end() ? 0 : found->second;
}

const std::vector<Touch>& touches() { return state.touches; }
Vec2 mousePosition() { return state.mouse; }
bool hasGamePad() { return state.gamePad; }
const std::string& typedText() { return state.text; }
const std::string& composedText() { return state.composed; }

}  // namespace input

namespace inputSource {

void key(int32_t code, bool down) {
  if (code == key::kNone) return;
  if (isMouseButton(code))
    addEdge(kMouseChannel, [=] { return changeMouseButton(code, down) && down; });
  else
    addEdge(code, [=] { return changeKey(code, down) && down; });
}

void mouseMove(Vec2 position) {
  add(kMouseChannel, [=] { moveMouse(position); });
}
void mouseTurn(Vec2 pixels) {
  // Leaves the position alone, unlike mouseMove().
  add(kOpenChannel, [=] { state.mouseTurn += pixels; });
}
void touch(int32_t finger, Vec2 position, TouchPhase phase) {
  addEdge(fingerChannel(finger), [=] { return changeFinger(finger, position, phase); });
}
void wheel(float steps) {
  add(kOpenChannel, [=] { state.wheel += steps; });
}
void axis(std::string_view name, float value) {
  add(kOpenChannel, [name = std::string(name), value] { state.axes[name] = value; });
}

void gamePad(bool connected) {
  add(kOpenChannel, [=] {
    state.gamePad = connected;
    if (!connected) state.axes.clear();
  });
  // A pad that is gone sends no releases, so they are made up here. Buttons that aren't held
  // ignore them.
  if (connected) return;
  for (int32_t i = 0; i < kPadButtonCount; ++i) key(key::kPad0 + i, false);
}

void text(std::string_view characters) {
  add(kOpenChannel, [characters = std::string(characters)] { state.text += characters; });
}

void compose(std::string_view characters) {
  // Replaces the text, where text() adds to it. endFrame() leaves it, as a composition lasts until
  // the next event changes it.
  add(kOpenChannel, [characters = std::string(characters)] { state.composed = characters; });
}

void beginFrame() {
  endFrame();
  std::vector<int64_t> closed;
  // The queue is emptied first, so that waiting events can go back into it in their old order. If
  // a key goes down, up and down at once, the first frame applies the first press and keeps the
  // other two; the next one applies both.
  for (PendingEvent& event : std::exchange(state.pending, {}))
    if (std::find(closed.begin(), closed.end(), event.channel) != closed.end())
      state.pending.push_back(std::move(event));
    else if (event.apply())
      closed.push_back(event.channel);
}

void reset() { state = {}; }

}  // namespace inputSource
}  // namespace engine
