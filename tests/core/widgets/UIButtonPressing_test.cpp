/*
 * Presses, holds, swipes and releases a button on a clock that the tests move by hand, and checks
 * which events are told and in what order. The events add words to one string, and taking the
 * string empties it, so an expectation covers just what happened since the last one was taken.
 * Time passes in fixed frames.
 */
#include "core/widgets/UIButtonPressing.h"

#include "core/AppMgr.h"
#include "engine/input/input.h"
#include "engine/time/clock.h"
#include "support/ui_fixture.h"

namespace {

constexpr float kFrame = 0.05f;

class PressingButton : public UITest {
 protected:
  void SetUp() override {
    UITest::SetUp();
    clock::setManual(DateTime(2024, 5, 31));
    button = addWidget("Attack", 100, 100)->object()->add<UIButtonPressing>();
    note("start", button->m_onPressStart);
    note("hold", button->m_onPressing);
    note("charge", button->m_onChargeStart);
    note("up/down", button->m_onGestureUp);
    note("side", button->m_onGestureSide);
    note("end", button->m_onTouchEnd);
    note("charged", button->m_onChargeEnd);
    note("pressed", button->m_onPressed);
    note("done", button->m_onPressEnd);
    note("click", button->clicked);
  }
  void TearDown() override {
    clock::useDevice();
    UITest::TearDown();
  }

  void note(const char* what, Event<>& event) {
    event.add(
        Callback<void()>::unowned([this, what] { told += told.empty() ? what : fillIn(" {0}", what); }));
  }
  static void wait(float seconds) {
    // Half is added so that a quotient just below a whole number still gives that many frames: 0.1
    // s is 2 frames, 1.7 s is 34.
    for (int32_t i = toInt(seconds / kFrame + 0.5f); i > 0; --i) {
      clock::advance(TimeSpan::fromSeconds(kFrame));
      frame(kFrame);
    }
  }
  std::string take() { return std::exchange(told, {}); }

  Ref<UIButtonPressing> button;
  std::string told;
};

TEST_F(PressingButton, TellsTapHoldAndCharge) {
  struct Case {
    float seconds;
    void (*prepare)(UIButtonPressing& button);
    std::string_view during;
    std::string_view after;
  };
  // With limits of 0.2 s and 0.8 s, 0.5 s is a hold that still ends as a press, while 1 s starts a
  // charge whose release tells "charged" in place of "pressed done". With no charges allowed the
  // start is still told, but the release tells neither.
  const Case cases[] = {
      {0.1f, nullptr, "click start", "end pressed done"},
      {0.5f, nullptr, "click start hold", "end pressed done"},
      {1.0f, nullptr, "click start hold charge", "end charged"},
      {1.0f, [](auto& b) { b.lockCharge = true; }, "click start hold", "end"},
      {0.1f, [](auto& b) { b.lockCharge = true; }, "click start", "end pressed done"},
      {1.0f, [](auto& b) { b.m_maxChargeCount = 0; }, "click start hold charge", "end"},
      {1.0f, [](auto& b) { b.m_chargeTime = 0; }, "click hold", "end pressed done"},
      {0.5f, [](auto& b) { b.m_pressingTime = 0; }, "click start", "end pressed done"},
      {0.5f, [](auto& b) { b.m_pressOnClick = false; }, "start hold", "end pressed done click"},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(fillIn("{0} s: {1}", c.seconds, c.during));
    button->m_pressingTime = 0.2f;
    button->m_chargeTime = 0.8f;
    button->m_maxChargeCount = 1;
    if (c.prepare) c.prepare(*button);
    press(pixelOf(button));
    wait(c.seconds);
    EXPECT_EQ(take(), c.during);
    release();
    EXPECT_EQ(take(), c.after);
    wait(2);
    EXPECT_EQ(take(), "");
  }
}

TEST_F(PressingButton, ChargesAsFastInSlowMotion) {
  // With room for three steps, a count of two comes from the time held and not from the limit.
  button->m_maxChargeCount = 3;
  engine::time::setScale(0.5f);
  press(pixelOf(button));
  wait(1.7f);
  EXPECT_EQ(take(), "click start hold charge");
  int32_t steps = 0;
  button->m_onChargeEnd.add(Callback<void()>::unowned([&] { steps = button->pressingCount(); }));
  release();
  EXPECT_EQ(steps, 2);
  engine::time::setScale(1);
}

TEST_F(PressingButton, FeelsSwipesOfHalfItsWidth) {
  using Direction = UIButtonPressing::eSelectDirection;
  struct Case {
    Vec2 way;
    std::string_view told;
    Direction direction;
  };
  // Half of the width of 100 is 50, and a way of exactly 50 isn't enough. The longer axis decides,
  // and equal ones count as up or down: {52, 51} is a side, {52, 52} is not.
  const Case cases[] = {
      {{-50, 0}, "", Direction::None},         {{-52, 0}, "side", Direction::Left},
      {{52, 51}, "side", Direction::Right},    {{52, 52}, "up/down", Direction::Up},
      {{10, -80}, "up/down", Direction::Down},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(fillIn("{0}, {1}", c.way.x, c.way.y));
    Direction direction = Direction::None;
    const auto look = Callback<void()>::unowned([&] { direction = button->selecteDirection(); });
    button->m_onGestureSide.add(look);
    button->m_onGestureUp.add(look);
    press(pixelOf(button));
    take();
    moveTo(pixelOf(button) + c.way);
    // Doubles the way, to 100 for the first case, which is then far enough. The others have been
    // told already and must not be told again.
    moveTo(pixelOf(button) + c.way * 2);
    if (c.told.empty()) {
      EXPECT_EQ(take(), "side");  // by the second move only
    } else {
      EXPECT_EQ(take(), c.told);
      EXPECT_EQ(direction, c.direction);
    }
    release();
    EXPECT_EQ(take(), "end pressed done");
    button->m_onGestureSide.remove(look);
    button->m_onGestureUp.remove(look);
  }
}

TEST_F(PressingButton, MeasuresFromPressToPress) {
  std::vector<double> intervals;
  button->clicked.add(Callback<void()>::unowned([&] { intervals.push_back(button->deltaTime); }));
  for (const float held : {0.1f, 0.3f, 0.1f}) {
    press(pixelOf(button));
    wait(held);
    release();
    wait(0.2f);
  }
  // Clicks are told at the press here, so an interval is the hold before it and the pause: 0.1 +
  // 0.2 = 0.3, then 0.3 + 0.2 = 0.5. The first has no earlier press to measure from.
  ASSERT_EQ(intervals.size(), 3u);
  EXPECT_GT(intervals[0], 100);
  EXPECT_NEAR(intervals[1], 0.3, 0.04);  // and two frames
  EXPECT_NEAR(intervals[2], 0.5, 0.04);
}

TEST_F(PressingButton, ForgetsThePressWhenItIsHidden) {
  press(pixelOf(button));
  wait(0.5f);
  take();
  button->object()->setActive(false);
  button->object()->setActive(true);
  moveTo(pixelOf(button) + Vec2(300, 0));
  release();
  wait(1);
  EXPECT_EQ(take(), "");
}

TEST_F(PressingButton, LetsGoForAnotherWidgetInTheLobby) {
  addWidget("Other", 100, 100, {200, 0})->object()->add<TouchArea>();
  // The finger goes from 640 - 60 + 150 = 730 to 840, which is 110 and less than half of 400, so
  // what is told comes from the other widget.
  button->object()->get<Widget>()->setSize(400, 100);  // too wide for a swipe
  button->object()->setPosition({-60, 0});
  for (const bool isLobby : {false, true}) {
    AppMgr::Instance()->SceneType = isLobby ? AppMgr::eSceneType::Lobby : AppMgr::eSceneType::Stage;
    press(pixelOf(button, {150, 0}));
    take();
    moveTo({640 + 200, 360});
    EXPECT_EQ(take(), isLobby ? "pressed" : "");
    release();
    take();
  }
}

}  // namespace
