#pragma once
// Keys, buttons, axes and touches of the current frame.
//
// Key codes are stored in players' settings and never change: letters and digits are their lower-case
// character, Escape 27, Space 32, Return 13, arrows 273 to 276, function keys from 282, mouse buttons 323 to
// 329, buttons of the first game pad 350 to 369. Code 0 is no key; any other number is safe to ask for.
// Positions are pixels from the lower left corner.
//
// Edges last one frame; a press and release that come within one frame are reported in two. A press is used
// up by the first that acts on it: screens use useUp(), and the manager's back key, which runs last, then
// sees none.

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/math.h"
#include "engine/text/enum_names.h"

namespace engine {

ENUM(TouchPhase, int32_t, Began, Moved, Stationary, Ended, Cancelled)

struct Touch {
  int32_t finger = -1;  // -1: no touch
  Vec2 position;
  Vec2 delta;
  TouchPhase phase = TouchPhase::Began;
};

struct KeyEvent {
  int32_t code;
  bool down;
};

namespace key {
constexpr int32_t kNone = 0, kBackspace = 8, kTab = 9, kReturn = 13, kEscape = 27, kSpace = 32, kDelete = 127;
constexpr int32_t kUp = 273, kDown = 274, kRight = 275, kLeft = 276, kHome = 278, kEnd = 279;
constexpr int32_t kMouse0 = 323, kPad0 = 350;
}  // namespace key

namespace input {

bool keyDown(int32_t code);                // went down this frame
bool keyUp(int32_t code);                  // went up this frame
bool key(int32_t code);                    // is held
void useUp(int32_t code);                  // its press is over for everyone who asks later in this frame
const std::vector<KeyEvent>& keyEvents();  // of this frame, in order, mouse and pad buttons too
std::string keyName(int32_t code);       // as players read it: "Space", "Mouse2"; the number when it has none
int32_t keyCode(std::string_view name);  // the other way round, in any case; 0 when there is none

// While a capture lasts every key goes to keyEvents() alone; keyDown, keyUp and key answer false.
void setCapture(bool capture);

// "MouseX", "MouseY", "Mouse ScrollWheel", and "GamePad L XAxis" and its like; 0 for an unknown name.
float axis(std::string_view name);

// In a stable order. A held left mouse button counts as a touch where there is no touch screen.
const std::vector<Touch>& touches();
Vec2 mousePosition();
bool hasGamePad();

const std::string& typedText();  // characters typed this frame, as the input method composed them
void showCursor(bool visible);
void lockCursor(bool locked);
void vibrate(float seconds);

}  // namespace input

// What feeds it: the window, the scripted player, tests. Takes effect with the next frame.
namespace inputSource {
void key(int32_t code, bool down);
void mouseMove(Vec2 position);
void touch(int32_t finger, Vec2 position, TouchPhase phase);
void wheel(float steps);
void axis(std::string_view name, float value);
void text(std::string_view characters);
void beginFrame();  // once a frame, from the engine
void reset();
}  // namespace inputSource

}  // namespace engine
