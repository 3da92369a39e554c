/*
 * Turns SDL's events into the codes, numbers and screen positions that the game knows, and hands
 * them to inputSource, which keeps them for its next frame. pump() takes each waiting event twice:
 * readNews() gathers what concerns the program, and passInput() sends the rest to a handler for
 * keys, mouse, fingers or pads. The open pads, the one that plays, the fingers' numbers and the
 * cursor lock are shared state of this namespace. The functions of input at the end go the other
 * way, from the game to the devices, and those that need a window do nothing to the system without
 * one.
 */
#include "engine/input/device_events.h"

#include <SDL2/SDL.h>

#include "engine/base/log.h"
#include "engine/input/input.h"
#include "engine/render/window.h"

namespace engine {

namespace {

constexpr float kStickDeadZone = 0.2f;
constexpr float kTriggerDeadZone = 0.1f;
constexpr float kDeliberate = 0.5f;  // a worn stick of a pad that lies aside leans less
constexpr Uint16 kRumble = 0xC000;

// Owns the open handles: addPad() opens each of them and removePad() closes it.
std::vector<SDL_GameController*> pads;             // that are plugged in
SDL_GameController* pad = nullptr;                 // the one that plays
// A finger's place in the list is its number. An empty place is free for the next finger.
std::vector<std::optional<SDL_FingerID>> fingers;  // by the number that the game knows them by
bool cursorLocked = false;

// --- Keyboard

// Keys that write have the number of what an American keyboard shows at their place.
constexpr std::string_view kLetters = "abcdefghijklmnopqrstuvwxyz1234567890";  // from SDL_SCANCODE_A
// The backslash stands twice because SDL has two neighbouring places for it; with one of them
// gone, all signs behind it would shift.
constexpr std::string_view kSigns = "-=[]\\\\;'`,./";                          // from SDL_SCANCODE_MINUS
constexpr int32_t kBesideShift = '<';                                          // European keyboards have it

// Goes by the place and not by what is written there. SDL_SCANCODE_C lies 2 behind SDL_SCANCODE_A,
// so it gives the letter at index 2, 'c'. A place outside both strings gives key::kNone.
int32_t codeAt(SDL_Scancode place) {
  const auto of = [place](std::string_view keys, int32_t first) -> int32_t {
    const int32_t at = place - first;
    return at >= 0 && at < static_cast<int32_t>(keys.size()) ? keys[static_cast<size_t>(at)] : key::kNone;
  };
  if (place == SDL_SCANCODE_NONUSBACKSLASH) return kBesideShift;
  const int32_t letter = of(kLetters, SDL_SCANCODE_A);
  return letter != key::kNone ? letter : of(kSigns, SDL_SCANCODE_MINUS);
}

// The others have the number of their character, where they have one.
struct KeyRow {
  // The code of the first key; those behind it count up from there. SDLK_KP_ENTER is at index 15
  // of the row that begins with 256, so its code is 271. A key put into the middle of a row would
  // change all codes after it.
  int32_t firstCode;
  std::vector<SDL_Keycode> keys;
};
const std::vector<KeyRow>& keyRows() {
  static const std::vector<KeyRow> rows = {
      {12, {SDLK_CLEAR}},
      {19, {SDLK_PAUSE}},
      {27, {SDLK_AC_BACK}},  // a phone's back key
      {256, {SDLK_KP_0,        SDLK_KP_1,     SDLK_KP_2,    SDLK_KP_3,     SDLK_KP_4,      SDLK_KP_5,
             SDLK_KP_6,        SDLK_KP_7,     SDLK_KP_8,    SDLK_KP_9,     SDLK_KP_PERIOD, SDLK_KP_DIVIDE,
             SDLK_KP_MULTIPLY, SDLK_KP_MINUS, SDLK_KP_PLUS, SDLK_KP_ENTER, SDLK_KP_EQUALS, SDLK_UP,
             SDLK_DOWN,        SDLK_RIGHT,    SDLK_LEFT,    SDLK_INSERT,   SDLK_HOME,      SDLK_END,
             SDLK_PAGEUP,      SDLK_PAGEDOWN, SDLK_F1,      SDLK_F2,       SDLK_F3,        SDLK_F4,
             SDLK_F5,          SDLK_F6,       SDLK_F7,      SDLK_F8,       SDLK_F9,        SDLK_F10,
             SDLK_F11,         SDLK_F12,      SDLK_F13,     SDLK_F14,      SDLK_F15}},
      {300,
       {SDLK_NUMLOCKCLEAR, SDLK_CAPSLOCK, SDLK_SCROLLLOCK, SDLK_RSHIFT, SDLK_LSHIFT, SDLK_RCTRL, SDLK_LCTRL,
        SDLK_RALT, SDLK_LALT}},
      {311, {SDLK_LGUI, SDLK_RGUI}},
      {316, {SDLK_PRINTSCREEN}},
      {319, {SDLK_APPLICATION}},
  };
  return rows;
}

// The place comes first, so that a key keeps its code whatever the layout: where a German keyboard
// writes z, the code is still 'y'. Keys such as Return or Escape then go by their own character
// below 128, and the rest by the table. An unknown key ends as key::kNone, which
// inputSource::key() ignores.
int32_t codeOf(const SDL_Keysym& key) {
  if (const int32_t code = codeAt(key.scancode); code != key::kNone) return code;
  if (key.sym > 0 && key.sym < 128) return key.sym;
  for (const KeyRow& row : keyRows()) {
    const auto found = std::find(row.keys.begin(), row.keys.end(), key.sym);
    if (found != row.keys.end()) return row.firstCode + static_cast<int32_t>(found - row.keys.begin());
  }
  return key::kNone;
}

// --- Mouse and touch screen

int32_t codeOfMouseButton(Uint8 button) {
  // SDL counts left, middle, right from 1, while the game has the right button before the middle
  // one. From 4 on the order is the same again: button 4 becomes kMouse0 + 3.
  switch (button) {
    case SDL_BUTTON_LEFT: return key::kMouse0;
    case SDL_BUTTON_RIGHT: return key::kMouse0 + 1;
    case SDL_BUTTON_MIDDLE: return key::kMouse0 + 2;
    default: return button <= 7 ? key::kMouse0 + button - 1 : key::kNone;
  }
}

void onMouseMove(const SDL_MouseMotionEvent& event) {
  // SDL also makes mouse events out of touches. Those fingers arrive through onFinger(), and would
  // count twice here.
  if (event.which == SDL_TOUCH_MOUSEID) return;
  // A locked cursor has no place, just a movement. Taking away where the origin lands leaves the
  // scale of toScreen() without its shift.
  if (cursorLocked)
    inputSource::mouseTurn(window::toScreen({float(event.xrel), float(event.yrel)}) - window::toScreen({}));
  else
    inputSource::mouseMove(window::toScreen({float(event.x), float(event.y)}));
}

void onMouseButton(const SDL_MouseButtonEvent& event) {
  if (event.which == SDL_TOUCH_MOUSEID) return;
  inputSource::key(codeOfMouseButton(event.button), event.state == SDL_PRESSED);
}

// A known finger keeps its number, a new one gets the lowest free number, and the list grows when
// none is free. With fingers 0 and 1 down, lifting 0 leaves its place empty, so the next finger
// becomes 0 while the other stays 1.
int32_t numberOf(SDL_FingerID finger) {
  auto place = std::find(fingers.begin(), fingers.end(), finger);
  if (place == fingers.end()) place = std::find(fingers.begin(), fingers.end(), std::nullopt);
  if (place == fingers.end()) place = fingers.insert(place, std::nullopt);
  *place = finger;
  return static_cast<int32_t>(place - fingers.begin());
}

void onFinger(const SDL_TouchFingerEvent& event, TouchPhase phase) {
  // The reverse of the case in onMouseMove(): touches that SDL makes out of the mouse.
  if (event.touchId == SDL_MOUSE_TOUCHID) return;
  const int32_t number = numberOf(event.fingerId);
  const Vec2 size = window::size();  // the event tells parts of it
  inputSource::touch(number, window::toScreen({event.x * size.x, event.y * size.y}), phase);
  // Freed after the end was passed on, which still needs the number.
  if (phase == TouchPhase::Ended) fingers[number].reset();
}

// --- Game pad

// In the order of their codes.
constexpr SDL_GameControllerButton kPadButtons[] = {
    SDL_CONTROLLER_BUTTON_A,
    SDL_CONTROLLER_BUTTON_B,
    SDL_CONTROLLER_BUTTON_X,
    SDL_CONTROLLER_BUTTON_Y,
    SDL_CONTROLLER_BUTTON_LEFTSHOULDER,
    SDL_CONTROLLER_BUTTON_RIGHTSHOULDER,
    SDL_CONTROLLER_BUTTON_BACK,
    SDL_CONTROLLER_BUTTON_START,
    SDL_CONTROLLER_BUTTON_LEFTSTICK,
    SDL_CONTROLLER_BUTTON_RIGHTSTICK,
};

float padAxis(SDL_GameControllerAxis axis) { return SDL_GameControllerGetAxis(pad, axis) / 32767.0f; }

// 0 inside the dead zone and rising from there, so that no stick jumps.
float beyond(float deadZone, float tilt) { return clamp01((tilt - deadZone) / (1 - deadZone)); }

void passStick(std::string_view name, SDL_GameControllerAxis x, SDL_GameControllerAxis y) {
  // SDL's y axis grows downwards, the game's upwards.
  const Vec2 tilt{padAxis(x), -padAxis(y)};
  // Just the length is changed and the direction stays. A tilt of 0.6 gives (0.6 - 0.2) / 0.8 =
  // 0.5, and one of 0.2 or less gives 0.
  const Vec2 position = normalized(tilt) * beyond(kStickDeadZone, length(tilt));
  inputSource::axis(fillIn("GamePad {0} XAxis", name), position.x);
  inputSource::axis(fillIn("GamePad {0} YAxis", name), position.y);
}

void passPadAxes() {
  passStick("L", SDL_CONTROLLER_AXIS_LEFTX, SDL_CONTROLLER_AXIS_LEFTY);
  passStick("R", SDL_CONTROLLER_AXIS_RIGHTX, SDL_CONTROLLER_AXIS_RIGHTY);
  // The left trigger runs from 0 to -1, the right one from 0 to 1.
  inputSource::axis("GamePad L Trigger", -beyond(kTriggerDeadZone, padAxis(SDL_CONTROLLER_AXIS_TRIGGERLEFT)));
  inputSource::axis("GamePad R Trigger", beyond(kTriggerDeadZone, padAxis(SDL_CONTROLLER_AXIS_TRIGGERRIGHT)));
}

void passCross() {
  // A button counts 0 or 1, so two opposite ones held together cancel out.
  const auto held = [](SDL_GameControllerButton button) {
    return static_cast<float>(SDL_GameControllerGetButton(pad, button));
  };
  inputSource::axis("GamePad D XAxis",
                    held(SDL_CONTROLLER_BUTTON_DPAD_RIGHT) - held(SDL_CONTROLLER_BUTTON_DPAD_LEFT));
  inputSource::axis("GamePad D YAxis",
                    held(SDL_CONTROLLER_BUTTON_DPAD_UP) - held(SDL_CONTROLLER_BUTTON_DPAD_DOWN));
}

void onPadButton(const SDL_ControllerButtonEvent& event) {
  const auto place = std::find(std::begin(kPadButtons), std::end(kPadButtons), event.button);
  // The four buttons of the cross aren't in the table. They become two axes, which are read anew
  // as a whole.
  if (place == std::end(kPadButtons)) return passCross();
  inputSource::key(key::kPad0 + static_cast<int32_t>(place - kPadButtons), event.state == SDL_PRESSED);
}

// What is held on the one before ends.
void playWith(SDL_GameController* next) {
  // This lets go of the buttons and clears the axes, so it has to come before the values of the
  // next pad are passed.
  if (pad) inputSource::gamePad(false);
  pad = next;
  if (!pad) return;
  inputSource::gamePad(true);
  // SDL reports changes only. A stick that is already tilted must be asked for, or it would stay
  // at 0 until it moves.
  passPadAxes();
  passCross();
}

// Whether its event counts. A pad that lay aside plays from the moment when somebody uses it.
bool isPlaying(SDL_JoystickID id, bool isUsed) {
  SDL_GameController* from = SDL_GameControllerFromInstanceID(id);
  if (from && from != pad && isUsed) playWith(from);
  return from && from == pad;
}

void addPad(int device) {
  SDL_GameController* added = SDL_GameControllerOpen(device);
  if (!added) return;
  // SDL gives the same handle again for a pad that is open and counts how often it was opened.
  // Closing it once takes back just this second opening.
  if (std::ranges::find(pads, added) != pads.end()) return SDL_GameControllerClose(added);  // told twice
  pads.push_back(added);
  if (!pad) playWith(added);
}

// The pad leaves the list before a successor is chosen, so it can't follow itself. Its handle is
// closed last, when nothing here refers to it any more. A pad that isn't in the list, null among
// them, is ignored.
void removePad(SDL_GameController* gone) {
  if (std::erase(pads, gone) == 0) return;
  if (gone == pad) playWith(pads.empty() ? nullptr : pads.back());
  SDL_GameControllerClose(gone);
}

// --- Sorting

void readNews(const SDL_Event& event, inputDevices::News& news) {
  switch (event.type) {
    case SDL_QUIT: news.quit = true; break;
    case SDL_APP_DIDENTERBACKGROUND: news.paused = true; break;
    case SDL_APP_DIDENTERFOREGROUND: news.paused = false; break;
    case SDL_WINDOWEVENT:
      if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) news.resized = true;
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) news.focused = true;
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) news.focused = false;
      break;
  }
}

void passInput(const SDL_Event& event) {
  switch (event.type) {
    case SDL_KEYDOWN:
    case SDL_KEYUP: inputSource::key(codeOf(event.key.keysym), event.key.state == SDL_PRESSED); break;
    case SDL_TEXTINPUT: inputSource::text(event.text.text); break;
    case SDL_TEXTEDITING: inputSource::compose(event.edit.text); break;
    case SDL_TEXTEDITING_EXT: inputSource::compose(event.editExt.text ? event.editExt.text : ""); break;
    case SDL_MOUSEMOTION: onMouseMove(event.motion); break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP: onMouseButton(event.button); break;
    case SDL_MOUSEWHEEL: inputSource::wheel(event.wheel.preciseY); break;
    case SDL_FINGERDOWN: onFinger(event.tfinger, TouchPhase::Began); break;
    case SDL_FINGERMOTION: onFinger(event.tfinger, TouchPhase::Moved); break;
    case SDL_FINGERUP: onFinger(event.tfinger, TouchPhase::Ended); break;
    case SDL_CONTROLLERBUTTONDOWN:
    case SDL_CONTROLLERBUTTONUP:
      if (isPlaying(event.cbutton.which, event.cbutton.state == SDL_PRESSED)) onPadButton(event.cbutton);
      break;
    case SDL_CONTROLLERAXISMOTION:
      // The threshold matters just for a pad that lies aside. The one that plays passes all its
      // movements, however small.
      if (isPlaying(event.caxis.which, std::abs(event.caxis.value / 32767.0f) > kDeliberate)) passPadAxes();
      break;
    case SDL_CONTROLLERDEVICEADDED: addPad(event.cdevice.which); break;
    case SDL_CONTROLLERDEVICEREMOVED: removePad(SDL_GameControllerFromInstanceID(event.cdevice.which)); break;
  }
}

}  // namespace

namespace inputDevices {

bool hasWindow() { return SDL_WasInit(SDL_INIT_VIDEO) != 0; }

void open() {
  SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");  // else long compositions come in pieces
  if (SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER) != 0)
    log::warn("game pads can't be used: {0}", SDL_GetError());
  input::acceptText(false);  // a new window begins with it on
}

// Empties SDL's queue. News is read even when the input isn't passed on, so a window can still be
// closed while a script plays.
News pump(bool passOn) {
  News news;
  SDL_Event event;
  while (SDL_PollEvent(&event)) {
    readNews(event, news);
    if (passOn) passInput(event);
    // The text of this event belongs to whoever took the event from the queue, so it is freed
    // here, passed on or not.
    if (event.type == SDL_TEXTEDITING_EXT) SDL_free(event.editExt.text);
  }
  return news;
}

void close() {
  input::lockCursor(false);  // the next program in this process begins with a free one
  while (!pads.empty()) removePad(pads.back());
  fingers.clear();
  // open() goes on without game pads when they fail to start, so there may be nothing to end.
  if (SDL_WasInit(SDL_INIT_GAMECONTROLLER)) SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER);
}

std::string printedOn(int32_t code) {
  constexpr SDL_Keycode kSpace = 0x20, kLatin = 0x250;  // other scripts stand beside the Latin letters
  // Searches codeAt() backwards: finds the place that has the code, then asks the layout what is
  // written there. With a German layout 'y' leads to the place that writes z, and the name is "Z".
  // Of two places with the same code the first decides.
  for (int place = SDL_SCANCODE_A; place <= SDL_SCANCODE_NONUSBACKSLASH; ++place) {
    if (codeAt(static_cast<SDL_Scancode>(place)) != code) continue;
    const SDL_Keycode written = SDL_GetKeyFromScancode(static_cast<SDL_Scancode>(place));
    return written > kSpace && written < kLatin ? SDL_GetKeyName(written) : "";
  }
  return "";
}

}  // namespace inputDevices

namespace input {

void acceptText(bool accept) {
  if (!inputDevices::hasWindow()) return;
  if (accept)
    SDL_StartTextInput();
  else
    SDL_StopTextInput();
}

void placeText(Vec2 caret) {
  if (!inputDevices::hasWindow()) return;
  // Undoes toScreen() by measuring where the window's corners land. If a window 720 high maps y
  // from 720 at its top to 0 at its bottom, a caret at 100 gives (100 - 720) / (0 - 720) * 720 =
  // 620.
  const Vec2 size = window::size(), from = window::toScreen({}), to = window::toScreen(size);
  const SDL_Rect place{toInt((caret.x - from.x) / (to.x - from.x) * size.x),
                       toInt((caret.y - from.y) / (to.y - from.y) * size.y), 1, 1};
  SDL_SetTextInputRect(&place);
}

void showCursor(bool visible) {
  if (inputDevices::hasWindow()) SDL_ShowCursor(visible ? SDL_ENABLE : SDL_DISABLE);
}

void lockCursor(bool locked) {
  if (cursorLocked == locked) return;
  // Remembered even without a window, since onMouseMove() and isCursorLocked() go by it.
  cursorLocked = locked;
  if (inputDevices::hasWindow()) SDL_SetRelativeMouseMode(locked ? SDL_TRUE : SDL_FALSE);
}

bool isCursorLocked() { return cursorLocked; }

void vibrate(float seconds) {
  // SDL wants milliseconds without a sign, so the time is held between 0 and 10 seconds before it
  // is converted: 0.25 becomes 250.
  if (pad) SDL_GameControllerRumble(pad, kRumble, kRumble, static_cast<Uint32>(clamp(seconds, 0, 10) * 1000));
}

}  // namespace input
}  // namespace engine
