#pragma once
// Keys, buttons, axes and touches of the current frame.
//
// Key codes are stored in players' settings and never change. A key that writes has the code of what an
// American keyboard shows at its place, in lower case: so W A S D lie together on any keyboard. Escape 27,
// Space 32, Return 13, arrows 273 to 276, function keys from 282, mouse buttons 323 to 329, buttons of a
// game pad 350 to 369. Code 0 is no key; any other number is safe to ask for. Positions are pixels from
// the lower left corner.
//
// Edges last one frame; a press and its release that come within one frame are reported in two. A release and
// the next press may be reported in one, so that whoever taps fast on a slow machine isn't answered later and
// later. A press is used up by the first that acts on it: screens use useUp(), and the manager's back key,
// which runs last, then sees none.
//
// The first finger on a touch screen works the left mouse button too, and a held left mouse button is a touch
// as long as there is no finger.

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

constexpr int32_t kMouseFinger = 1000;  // of the touch that a mouse makes; screens count theirs from 0

struct KeyEvent {
  int32_t code;
  bool down;
};

namespace key {
constexpr int32_t kNone = 0, kBackspace = 8, kTab = 9, kReturn = 13, kEscape = 27, kSpace = 32, kDelete = 127;
constexpr int32_t kKeypadEnter = 271, kUp = 273, kDown = 274, kRight = 275, kLeft = 276, kHome = 278,
                  kEnd = 279;
constexpr int32_t kRightControl = 305, kLeftControl = 306;
constexpr int32_t kMouse0 = 323, kPad0 = 350;
}  // namespace key

namespace input {

bool keyDown(int32_t code);                // went down this frame
bool keyUp(int32_t code);                  // went up this frame
bool key(int32_t code);                    // is held
void useUp(int32_t code);                  // its press is over for everyone who asks later in this frame
const std::vector<KeyEvent>& keyEvents();  // of this frame, in order, mouse and pad buttons too
std::string keyName(int32_t code);         // as players read it on theirs: "Space", "Mouse2"; else the number
int32_t keyCode(std::string_view name);    // of an American keyboard's key, in any case; 0 when there is none

// While a capture lasts every key goes to keyEvents() alone; keyDown, keyUp and key answer false, also for
// the release of a key that went down in it, and the mouse makes no touches.
void setCapture(bool capture);

// Movement of this frame: "MouseX", "MouseY" (20 pixels count as 1) and "Mouse ScrollWheel" (notches).
// Positions, from -1 to 1 with right and up positive: "GamePad L XAxis", "GamePad L YAxis", the same with R
// for the right stick and D for the cross. "GamePad R Trigger" goes to 1 and "GamePad L Trigger" to -1, so
// that their sum is one axis. 0 for an unknown name.
float axis(std::string_view name);

const std::vector<Touch>& touches();  // in the order in which they went down
Vec2 mousePosition();
bool hasGamePad();

const std::string& typedText();     // characters typed this frame, as the input method composed them
const std::string& composedText();  // what an input method is still composing, to be shown at the caret
void acceptText(bool accept);  // while a text is edited; else an input method would swallow the game's keys
void placeText(Vec2 caret);    // an input method shows its choices there
void showCursor(bool visible);
void lockCursor(bool locked);  // hidden and held in place, while its movement still counts
bool isCursorLocked();
void vibrate(float seconds);

}  // namespace input

// What feeds it: the window, the scripted player, tests. Takes effect with the next frame.
namespace inputSource {
void key(int32_t code, bool down);
void mouseMove(Vec2 position);
void mouseTurn(Vec2 pixels);  // movement of a locked cursor
void touch(int32_t finger, Vec2 position, TouchPhase phase);
void wheel(float steps);
void axis(std::string_view name, float value);  // holds until it is set again
void gamePad(bool connected);                   // without one its buttons and axes are at rest
void text(std::string_view characters);
void compose(std::string_view characters);  // in place of what was composed before; none when it ends
void beginFrame();                          // once a frame, from the engine
void reset();
}  // namespace inputSource

}  // namespace engine
