/*
 * Checks how raw input turns into what a frame may ask for. Tests feed inputSource, which keeps
 * events until beginFrame(), and compare short strings: look() spells the state of a key,
 * touches() the list of fingers. Their "next" forms begin a new frame first, while the plain ones
 * look again at the same frame.
 */
#include "engine/input/input.h"

#include <gtest/gtest.h>

#include "engine/text/format.h"
#include "engine/text/text.h"

namespace engine {
namespace {

constexpr int32_t kA = 'a';

class InputTest : public ::testing::Test {
 protected:
  void SetUp() override { inputSource::reset(); }
  void TearDown() override {
    input::setCapture(false);
    inputSource::reset();
  }

  // "d": went down, "u": went up, "h": is held.
  static std::string look(int32_t code) {
    return std::string(input::keyDown(code) ? "d" : "") + (input::keyUp(code) ? "u" : "") +
           (input::key(code) ? "h" : "");
  }
  static std::string nextLook(int32_t code) {
    inputSource::beginFrame();
    return look(code);
  }
  // Each entry holds number, phase, place and the way since the last frame: "2 Moved 70,10 -20,0;"
  // is finger 2, now at 70 after going 20 to the left.
  static std::string touches() {
    std::string all;
    for (const Touch& t : input::touches())
      all += fillIn("{0} {1} {2},{3} {4},{5};", t.finger, t.phase, t.position.x, t.position.y, t.delta.x,
                    t.delta.y);
    return all;
  }
  static std::string nextTouches() {
    inputSource::beginFrame();
    return touches();
  }
};

TEST_F(InputTest, EdgesLastOneFrameAndNoneIsLost) {
  inputSource::key(kA, true);
  EXPECT_EQ(look(kA), "");  // not before the next frame
  EXPECT_EQ(nextLook(kA), "dh");
  inputSource::key(kA, true);  // the keyboard repeats held keys
  EXPECT_EQ(nextLook(kA), "h");
  inputSource::key(kA, false);
  EXPECT_EQ(nextLook(kA), "u");

  for (bool down : {true, false, true, false}) inputSource::key(kA, down);  // twice within one frame
  inputSource::key('b', true);
  // A key that went down in a frame can't also go up in it, so the rest waits: this frame takes
  // the press, the next one the release and second press, the third the last release. The wait
  // doesn't hold up 'b'.
  EXPECT_EQ(nextLook(kA), "dh");
  EXPECT_EQ(look('b'), "dh");
  EXPECT_EQ(nextLook(kA), "duh") << "let go, and pressed again";
  EXPECT_EQ(nextLook(kA), "u");
  EXPECT_EQ(nextLook(kA), "");

  inputSource::key(key::kNone, true);
  EXPECT_EQ(nextLook(key::kNone), "");
  EXPECT_EQ(look(-2'000'000'000), "");
}

TEST_F(InputTest, FirstToActUsesAPressUp) {
  inputSource::key(key::kEscape, true);
  inputSource::beginFrame();
  input::useUp(key::kEscape);
  EXPECT_FALSE(input::keyDown(key::kEscape));
  inputSource::key(key::kEscape, false);
  inputSource::beginFrame();
  // useUp() hides one press only: after a release the next press counts again.
  inputSource::key(key::kEscape, true);
  EXPECT_EQ(nextLook(key::kEscape), "dh");
}

TEST_F(InputTest, CaptureTakesEveryKeyUpToItsRelease) {
  input::setCapture(true);
  inputSource::key(kA, true);
  inputSource::key(key::kMouse0, true);
  EXPECT_EQ(nextLook(kA), "");
  EXPECT_EQ(input::keyEvents().size(), 2u);
  EXPECT_EQ(input::keyEvents()[0].code, kA);
  EXPECT_EQ(touches(), "");

  input::setCapture(false);
  // Both keys are still down when the capture ends. Their releases stay hidden too, so nobody sees
  // an end without a beginning, though keyEvents() lists them.
  inputSource::beginFrame();
  inputSource::key(kA, false);
  inputSource::key(key::kMouse0, false);
  EXPECT_EQ(nextLook(kA) + touches(), "");
  EXPECT_EQ(input::keyEvents().size(), 2u);
  inputSource::key(kA, true);
  EXPECT_EQ(nextLook(kA), "dh");
}

TEST_F(InputTest, MouseIsATouchWhereThereIsNone) {
  inputSource::mouseMove({10, 20});
  inputSource::key(key::kMouse0, true);
  inputSource::mouseMove({50, 20});  // must not move the press
  inputSource::key(key::kMouse0, false);
  // A click within one frame is spread over two, each half with the mouse's place at that moment:
  // pressed at 10, let go at 50, which is 40 further. The mouse goes by finger number 1000.
  EXPECT_EQ(nextTouches(), "1000 Began 10,20 0,0;");
  EXPECT_EQ(nextTouches(), "1000 Ended 50,20 40,0;");
  EXPECT_EQ(nextTouches(), "");
  EXPECT_EQ(input::mousePosition(), (Vec2{50, 20}));
}

TEST_F(InputTest, TouchesKeepTheirOrderAndTheFirstWorksTheMouse) {
  inputSource::touch(4, {10, 10}, TouchPhase::Began);
  inputSource::touch(2, {90, 10}, TouchPhase::Began);
  EXPECT_EQ(nextTouches(), "4 Began 10,10 0,0;2 Began 90,10 0,0;");
  EXPECT_EQ(look(key::kMouse0), "dh");
  inputSource::touch(2, {80, 10}, TouchPhase::Moved);
  inputSource::touch(2, {70, 10}, TouchPhase::Moved);
  // Two moves within a frame become one: 90 to 80 to 70 gives -20. The mouse stays with finger 4,
  // which came first.
  EXPECT_EQ(nextTouches(), "4 Stationary 10,10 0,0;2 Moved 70,10 -20,0;");
  EXPECT_EQ(input::mousePosition(), (Vec2{10, 10}));

  inputSource::touch(4, {10, 10}, TouchPhase::Ended);
  inputSource::touch(4, {30, 30}, TouchPhase::Began);  // the same finger id again
  // The new touch of finger 4 waits a frame so that the end of the old one is seen, then joins at
  // the back of the list.
  EXPECT_EQ(nextTouches(), "4 Ended 10,10 0,0;2 Stationary 70,10 0,0;");
  // The mouse button goes up with the first finger, although finger 2 still rests on the screen.
  EXPECT_EQ(look(key::kMouse0), "u");
  EXPECT_EQ(nextTouches(), "2 Stationary 70,10 0,0;4 Began 30,30 0,0;");
  inputSource::touch(2, {70, 10}, TouchPhase::Cancelled);
  EXPECT_EQ(nextTouches(), "2 Cancelled 70,10 0,0;4 Stationary 30,30 0,0;");
}

TEST_F(InputTest, AxesAndTextAreOfTheirFrame) {
  inputSource::mouseMove({100, 40});
  inputSource::mouseTurn({0, 20});
  inputSource::wheel(2);
  inputSource::text("한");
  inputSource::text("a");
  inputSource::gamePad(true);
  inputSource::axis("GamePad L XAxis", -0.5f);
  inputSource::key(key::kPad0, true);
  inputSource::beginFrame();
  // Motion counts a twentieth, and moving and turning add up: 100 / 20 = 5 and (40 + 20) / 20 = 3.
  EXPECT_FLOAT_EQ(input::axis("MouseX"), 5);
  EXPECT_FLOAT_EQ(input::axis("MouseY"), 3);
  EXPECT_EQ(input::axis("Mouse ScrollWheel"), 2);
  EXPECT_EQ(input::typedText(), "한a");
  EXPECT_EQ(input::axis("Rudder"), 0);
  EXPECT_TRUE(input::hasGamePad());

  inputSource::beginFrame();
  EXPECT_EQ(input::axis("MouseX") + input::axis("Mouse ScrollWheel"), 0);
  EXPECT_EQ(input::typedText(), "");
  // A stick keeps its last value until a new one comes, while the mouse and wheel tell of movement
  // and fall back to 0.
  EXPECT_EQ(input::axis("GamePad L XAxis"), -0.5f);

  inputSource::gamePad(false);  // pulled out while in use
  EXPECT_EQ(nextLook(key::kPad0), "u");
  EXPECT_EQ(input::axis("GamePad L XAxis"), 0);
  EXPECT_FALSE(input::hasGamePad());
}

TEST(KeyNames, ReadBothWays) {
  const std::pair<int32_t, const char*> names[] = {{key::kSpace, "Space"},   {325, "Mouse2"},  {'a', "A"},
                                                   {351, "Pad 1"},           {282, "F1"},      {'7', "7"},
                                                   {key::kEscape, "Escape"}, {257, "Keypad 1"}};
  for (const auto& [code, name] : names) {
    EXPECT_EQ(input::keyName(code), name);
    EXPECT_EQ(input::keyCode(name), code);
    EXPECT_EQ(input::keyCode(lowerCase(name)), code);
  }
  // An unknown code is named by its number, and an unknown name gives kNone.
  EXPECT_EQ(input::keyName(4711), "4711");
  EXPECT_EQ(input::keyCode("Any key"), key::kNone);
}

}  // namespace
}  // namespace engine
