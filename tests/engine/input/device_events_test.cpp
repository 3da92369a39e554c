/*
 * Checks how SDL events become the engine's keys, axes, touches and news. A test pushes events or
 * works a virtual joystick, then frame() has SDL gather them, hands them to the input and begins a
 * new input frame, after which the queries show them. The input state is shared by the whole
 * process, so it is reset before and after each test.
 */
#include "engine/input/device_events.h"

#include <SDL2/SDL.h>
#include <gtest/gtest.h>

#include "engine/input/input.h"
#include "engine/render/screen.h"

namespace engine {
namespace {

// What the system reports is pushed into its own event queue.
class DeviceEventsTest : public ::testing::Test {
 protected:
  void SetUp() override {
    // Without a window in focus SDL would hold back joystick events. The hint is set before the
    // devices are opened.
    SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1");
    inputSource::reset();
    inputDevices::open();
    frame();
  }
  void TearDown() override {
    inputDevices::close();
    inputSource::reset();
  }

  static inputDevices::News frame(bool passOn = true) {
    SDL_PumpEvents();
    const inputDevices::News news = inputDevices::pump(passOn);
    inputSource::beginFrame();
    return news;
  }
  // SDL copies the event into its queue, so a local one will do. Fields that fill() leaves alone
  // are zero.
  static void push(Uint32 type, const std::function<void(SDL_Event&)>& fill) {
    SDL_Event event{};
    event.type = type;
    fill(event);
    SDL_PushEvent(&event);
  }
  static void pressKey(SDL_Keycode sym, SDL_Scancode scancode = SDL_SCANCODE_UNKNOWN) {
    push(SDL_KEYDOWN, [&](SDL_Event& e) {
      e.key.state = SDL_PRESSED;
      e.key.keysym.sym = sym;
      e.key.keysym.scancode = scancode;
    });
  }
};

TEST_F(DeviceEventsTest, KeysHaveTheirStoredNumbers) {
  // The place of a key decides, named as on a US keyboard, whatever letter it carries: z on the W
  // key gives 'w'. The letter itself counts only where the place is unknown.
  const struct {
    SDL_Keycode sym;
    SDL_Scancode scancode;
    int32_t code;
  } cases[] = {
      {SDLK_w, SDL_SCANCODE_W, 'w'},
      {SDLK_ESCAPE, SDL_SCANCODE_ESCAPE, 27},
      {SDLK_UP, SDL_SCANCODE_UP, 273},
      {SDLK_PAGEDOWN, SDL_SCANCODE_PAGEDOWN, 281},
      {SDLK_F1, SDL_SCANCODE_F1, 282},
      {SDLK_F15, SDL_SCANCODE_F15, 296},
      {SDLK_LALT, SDL_SCANCODE_LALT, 308},
      {SDLK_KP_0, SDL_SCANCODE_KP_0, 256},
      {0x446 /* Cyrillic */, SDL_SCANCODE_A, 'a'},
      {SDLK_z, SDL_SCANCODE_W, 'w'},  // a French keyboard
      {SDLK_AMPERSAND, SDL_SCANCODE_1, '1'},
      {0xF6 /* German */, SDL_SCANCODE_SEMICOLON, ';'},
      {0xDF, SDL_SCANCODE_MINUS, '-'},
      {0, SDL_SCANCODE_GRAVE, '`'},  // one that waits for the next letter
      {SDLK_LESS, SDL_SCANCODE_NONUSBACKSLASH, '<'},
      {SDLK_a, SDL_SCANCODE_UNKNOWN, 'a'},  // a keyboard on the screen
  };
  for (const auto& c : cases) {
    pressKey(c.sym, c.scancode);
    frame();
    EXPECT_TRUE(input::keyDown(c.code)) << c.code;
    // 'w' and 'a' come twice in the table. Were they still held, the second press would count as a
    // repeat and give no new edge.
    inputSource::reset();
  }
}

TEST_F(DeviceEventsTest, MouseAndFingersCountFromTheLowerLeft) {
  const float width = screen::width();
  const float height = screen::height();
  push(SDL_MOUSEMOTION, [&](SDL_Event& e) {
    e.motion.x = 100;
    e.motion.y = 50;
  });
  push(SDL_MOUSEBUTTONDOWN, [](SDL_Event& e) {
    e.button.button = SDL_BUTTON_RIGHT;
    e.button.state = SDL_PRESSED;
  });
  push(SDL_MOUSEWHEEL, [](SDL_Event& e) { e.wheel.preciseY = -1; });
  frame();
  EXPECT_EQ(input::mousePosition(), (Vec2{100, height - 50}));
  // SDL numbers the right button third, after the middle one; here it comes directly after the
  // left one.
  EXPECT_TRUE(input::keyDown(key::kMouse0 + 1));
  EXPECT_EQ(input::axis("Mouse ScrollWheel"), -1);

  for (SDL_FingerID finger : {7000, 7001}) {
    push(SDL_FINGERDOWN, [&](SDL_Event& e) {
      e.tfinger.fingerId = finger;
      e.tfinger.x = 0.25f;
      e.tfinger.y = 1;
    });
  }
  frame();
  ASSERT_EQ(input::touches().size(), 2u);
  // Fingers get small numbers in place of SDL's ids, 7001 becoming 1. SDL gives their places as
  // shares of the window counted from the top, so y = 1 is the lower edge and becomes 0.
  EXPECT_EQ(input::touches()[1].finger, 1);
  EXPECT_EQ(input::touches()[0].position, (Vec2{width / 4, 0}));
}

TEST_F(DeviceEventsTest, LongCompositionsAreWhole) {
  // 15 letters of 3 bytes are 45 bytes, more than the 32 that an ordinary SDL editing event holds.
  const std::string text = "あいうえおかきくけこさしすせそ";
  // Whoever takes this event has to free its text with SDL_free, hence a copy from SDL's own
  // allocator.
  push(SDL_TEXTEDITING_EXT, [&](SDL_Event& e) { e.editExt.text = SDL_strdup(text.c_str()); });
  frame();
  EXPECT_EQ(input::composedText(), text);
  // The event above was pushed by hand. SDL itself sends this kind only while the hint is on.
  EXPECT_TRUE(SDL_GetHintBoolean(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, SDL_FALSE));
}

TEST_F(DeviceEventsTest, NewsComeAlsoWhileAScriptPlays) {
  pressKey(SDLK_a);
  push(SDL_QUIT, [](SDL_Event&) {});
  push(SDL_WINDOWEVENT, [](SDL_Event& e) { e.window.event = SDL_WINDOWEVENT_FOCUS_LOST; });
  // With false the key isn't passed on to the input, while quitting and the lost focus are still
  // reported.
  const inputDevices::News news = frame(false);
  EXPECT_TRUE(news.quit);
  EXPECT_EQ(news.focused, false);
  EXPECT_FALSE(news.resized || news.paused);
  EXPECT_FALSE(input::keyDown('a'));
}

TEST_F(DeviceEventsTest, GamePadsComeAndGo) {
  EXPECT_FALSE(input::hasGamePad());
  const int device = SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, SDL_CONTROLLER_AXIS_MAX,
                                               SDL_CONTROLLER_BUTTON_MAX, 0);
  ASSERT_GE(device, 0) << SDL_GetError();
  frame();
  ASSERT_TRUE(input::hasGamePad());

  SDL_Joystick* joystick = SDL_JoystickOpen(device);
  SDL_JoystickSetVirtualAxis(joystick, SDL_CONTROLLER_AXIS_LEFTX, 3000);  // a worn stick at rest
  SDL_JoystickSetVirtualAxis(joystick, SDL_CONTROLLER_AXIS_RIGHTY, -32768);
  SDL_JoystickSetVirtualAxis(joystick, SDL_CONTROLLER_AXIS_TRIGGERLEFT, 32767);
  SDL_JoystickSetVirtualButton(joystick, SDL_CONTROLLER_BUTTON_START, 1);
  SDL_JoystickSetVirtualButton(joystick, SDL_CONTROLLER_BUTTON_DPAD_LEFT, 1);
  frame();
  // 3000 of 32767 is 0.09, small enough to count as rest.
  EXPECT_EQ(input::axis("GamePad L XAxis"), 0);
  // SDL's sticks are negative upwards, the engine's are positive.
  EXPECT_FLOAT_EQ(input::axis("GamePad R YAxis"), 1);
  EXPECT_FLOAT_EQ(input::axis("GamePad L Trigger"), -1);
  EXPECT_EQ(input::axis("GamePad D XAxis"), -1);
  EXPECT_TRUE(input::keyDown(key::kPad0 + 7));

  SDL_JoystickDetachVirtual(device);
  frame();
  EXPECT_FALSE(input::hasGamePad());
  // Pulling out the pad lets go of what was held on it, so no button stays stuck and no axis keeps
  // its value.
  EXPECT_TRUE(input::keyUp(key::kPad0 + 7));
  EXPECT_EQ(input::axis("GamePad R YAxis"), 0);
  SDL_JoystickClose(joystick);
}

TEST_F(DeviceEventsTest, OfSeveralGamePadsTheOneUsedLastPlays) {
  int devices[2];
  SDL_Joystick* pads[2];
  for (int i = 0; i < 2; ++i) {
    devices[i] = SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, SDL_CONTROLLER_AXIS_MAX,
                                           SDL_CONTROLLER_BUTTON_MAX, 0);
    ASSERT_GE(devices[i], 0) << SDL_GetError();
    pads[i] = SDL_JoystickOpen(devices[i]);
  }
  frame();
  SDL_JoystickSetVirtualAxis(pads[0], SDL_CONTROLLER_AXIS_LEFTX, 32767);
  SDL_JoystickSetVirtualAxis(pads[1], SDL_CONTROLLER_AXIS_LEFTX, 10000);  // worn
  frame();
  // The second pad's 0.31 doesn't take over from the first one. A pressed button does, and from
  // then on the second pad's own stick is read.
  EXPECT_EQ(input::axis("GamePad L XAxis"), 1);

  SDL_JoystickSetVirtualButton(pads[1], SDL_CONTROLLER_BUTTON_A, 1);
  frame();
  EXPECT_TRUE(input::keyDown(key::kPad0));
  EXPECT_LT(input::axis("GamePad L XAxis"), 0.5f) << "the other one lies aside";

  SDL_JoystickDetachVirtual(devices[1]);
  frame();
  EXPECT_TRUE(input::hasGamePad());
  EXPECT_FALSE(input::key(key::kPad0));
  SDL_JoystickDetachVirtual(devices[0]);
  frame();
  EXPECT_FALSE(input::hasGamePad());
  for (SDL_Joystick* pad : pads) SDL_JoystickClose(pad);
}

}  // namespace
}  // namespace engine
