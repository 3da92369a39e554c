/*
 * Drives buttons, toggles, bars and sliders with a simulated pointer and checks their state, their
 * looks and the callbacks they make. Controls are made by control() or addWidget(), then pressed,
 * moved over and released at pixels found from the widgets themselves. Handlers mostly count or
 * write words into a string, so that both the number of calls and their order can be compared.
 */
#include "engine/ui/button.h"

#include "engine/ui/pointer.h"
#include "engine/ui/slider.h"
#include "engine/ui/toggle.h"
#include "support/ui_fixture.h"

namespace engine {
namespace {

class ButtonTest : public UITest {
 protected:
  template <class T>
  T* control(std::string_view name, const Vec3& position = {}) {
    return addWidget(name, 100, 50, position)->object()->add<T>();
  }
  void wait(int32_t frames) {
    for (int32_t i = 0; i < frames; ++i) frame();
  }
};

TEST_F(ButtonTest, LooksLieOverWhatTheWidgetHas) {
  auto* button = control<Button>("button");
  auto* widget = button->get<Widget>();
  widget->setColor({1, 0.5f, 1, 1});
  button->pressedColor = {0.5f, 0.5f, 0.5f, 1};
  button->pressedScale = 0.9f;

  press(pixelOf(button));
  EXPECT_EQ(button->state(), Button::State::Pressed);
  // The look is multiplied with the widget's own colour: green is 0.5 * 0.5 = 0.25.
  EXPECT_EQ(widget->color(), (Color{0.5f, 0.25f, 0.5f, 1}));
  EXPECT_EQ(button->object()->scale(), (Vec3{0.9f, 0.9f, 1}));
  moveTo(pixelOf(button) + Vec2{200, 0});
  EXPECT_EQ(button->state(), Button::State::Normal) << "the pointer left it";
  moveTo(pixelOf(button));
  EXPECT_EQ(button->state(), Button::State::Pressed);
  // A change made during the press belongs to the widget's own colour. It must survive the
  // release, which takes only the look away.
  widget->setAlpha(0.5f);  // someone fades it meanwhile
  release();
  EXPECT_EQ(widget->color(), (Color{1, 0.5f, 1, 0.5f}));
  EXPECT_EQ(button->object()->scale(), (Vec3{1, 1, 1}));

  button->object()->setActive(false);
  button->setEnabled(false);  // also where no hook of a shown object runs
  EXPECT_EQ(button->state(), Button::State::Disabled);
  EXPECT_EQ(widget->color().r, 0.5f);
  button->setEnabled(true);
  EXPECT_EQ(widget->color().r, 1);
}

TEST_F(ButtonTest, CopiesOfLivingControlsLookLikeNewOnes) {
  auto* button = control<Button>("row");
  auto* bar = control<ProgressBar>("bar");
  bar->object()->setParent(button->object());
  bar->foreground = addWidget("fill", 100, 10, {}, bar);
  // Half and then empty: the fill has no width left when it is copied, yet the copy must still
  // know that full means 100.
  bar->set(0.5f);
  bar->set(0);
  button->setEnabled(false);
  button->get<Widget>()->setAlpha(0.5f);

  const SceneObject* copy = instantiate(button->object(), panel->object());
  EXPECT_EQ(copy->get<Widget>()->color(), (Color{0.5f, 0.5f, 0.5f, 0.5f}));
  // Unlocking the copy brings back full white, so it did not mistake the dimmed colour it was
  // copied with for its own. The alpha of 0.5 is its own and stays.
  copy->get<Button>()->setEnabled(true);
  EXPECT_EQ(copy->get<Widget>()->color(), (Color{1, 1, 1, 0.5f}));
  auto* copiedBar = copy->getInChildren<ProgressBar>();
  copiedBar->set(0.5f);
  EXPECT_EQ(copiedBar->foreground->width(), 50);
}

TEST_F(ButtonTest, ALockedButtonCallsNothingButTakesTheTouch) {
  int32_t clicks = 0;
  const auto count = Callback<void()>::unowned([&clicks] { ++clicks; });
  auto* below = control<Button>("below");
  auto* button = control<Button>("button");
  button->clicked.add(count);
  // Both buttons count into the same number, so a touch falling through to the lower one would
  // show.
  below->clicked.add(count);
  click(button);
  EXPECT_EQ(clicks, 1);
  button->setEnabled(false);
  click(button);
  EXPECT_EQ(clicks, 1);

  // Locking it ends a press.
  button->setEnabled(true);
  bool released = false;
  button->released.add(Callback<void()>::unowned([&released] { released = true; }));
  press(pixelOf(button));
  button->setEnabled(false);
  EXPECT_TRUE(released);
  // The press ended with the lock, so lifting the finger afterwards is no click.
  release();
  EXPECT_EQ(clicks, 1);
}

TEST_F(ButtonTest, PressAndHold) {
  std::string story;
  const auto tell = [&story](const char* what) {
    return Callback<void()>::unowned([&story, what] { story += what; });
  };
  auto* button = control<Button>("button");
  button->holdTime = 0.1f;
  button->pressed.add(tell("press "));
  button->held.add(tell("held "));
  button->released.add(tell("release "));
  button->clicked.add(tell("click "));
  const auto hold = [&](int32_t frames) {
    press(pixelOf(button));
    wait(frames);
    release();
    // Hands the story over and empties it for the next press.
    return std::exchange(story, {});
  };
  EXPECT_EQ(hold(3), "press release click ");
  // A press that was held is released without a click; holding replaces it.
  EXPECT_EQ(hold(30), "press held release ");

  press(pixelOf(button));
  moveTo(pixelOf(button) + Vec2{0, 100});
  wait(30);
  release();
  EXPECT_EQ(std::exchange(story, {}), "press release ") << "a finger that slid off holds nothing";

  press(pixelOf(button));
  // Hiding a pressed button must release it too, or its listeners would wait for an end that never
  // comes.
  button->object()->setActive(false);
  wait(30);
  EXPECT_EQ(story, "press release ");
}

TEST_F(ButtonTest, HandlersMayDestroyTheirButton) {
  auto* button = control<Button>("button");
  Ref<SceneObject> object = button->object();
  button->clicked.add(Callback<void()>(object.get(), [object] { destroy(object); }));
  // Both callbacks belong to the object that the first one destroys, so the list must stop in the
  // middle of its calls.
  button->clicked.add(Callback<void()>(object.get(), [] { FAIL() << "belongs to what is gone"; }));
  click(button);
  EXPECT_EQ(object, nullptr);
}

TEST_F(ButtonTest, TogglesAskBeforeTheyChange) {
  auto* toggle = control<Toggle>("toggle");
  toggle->mark = addWidget("mark", 10, 10)->object();
  toggle->set(true);
  EXPECT_TRUE(toggle->mark->activeSelf());
  bool allowed = false;
  toggle->mayChange = Callback<bool(bool)>::unowned([&allowed](bool) { return allowed; });
  click(toggle);
  EXPECT_TRUE(toggle->value());
  allowed = true;
  // Sets the value it already has from within the change. If that counted as a change, the handler
  // would call itself without end.
  toggle->changed.add(Callback<void()>::unowned([toggle] { toggle->set(toggle->value()); }));
  click(toggle);
  EXPECT_FALSE(toggle->value());
  EXPECT_FALSE(toggle->mark->activeSelf());
}

TEST_F(ButtonTest, OneToggleOfAGroupIsOn) {
  std::array<Toggle*, 3> all{};
  for (size_t i = 0; i < all.size(); ++i) {
    all[i] = control<Toggle>("toggle", {static_cast<float>(i) * 100, 0});
    // The first two share a group and the third is alone in another; it has to stay on when the
    // others change.
    all[i]->group = i < 2 ? 1 : 2;
    all[i]->set(i != 1);
  }
  click(all[1]);
  EXPECT_TRUE(!all[0]->value() && all[1]->value() && all[2]->value());
  click(all[1]);
  EXPECT_TRUE(all[1]->value()) << "it can't be switched off itself";
}

TEST_F(ButtonTest, BarsAndSlidersFollowTheirValue) {
  auto* slider = addWidget("slider", 200, 20)->object()->add<Slider>();
  // With its left pivot at -50 and a width of 100 the fill spans -50 to 50, and that stretch is
  // the slider's range, not its whole width of 200.
  Widget* fill = addWidget("fill", 100, 10, {-50, 0}, slider);  // it starts left of the middle
  fill->setPivot(Pivot::Left);
  Widget* thumb = addWidget("thumb", 10, 10, {0, 3}, slider);
  slider->foreground = fill;
  slider->thumb = thumb->object();
  int32_t changes = 0, ends = 0;
  slider->changed.add(Callback<void()>::unowned([&changes] { ++changes; }));
  slider->dragFinished.add(Callback<void()>::unowned([&ends] { ++ends; }));

  slider->set(0.25f);
  EXPECT_EQ(fill->width(), 25);
  EXPECT_EQ(thumb->object()->position(), (Vec3{-25, 3, 0}));
  slider->set(0.25f);
  // What is no number becomes 0, and the second argument keeps the change silent; the repeated
  // 0.25 before it is no change either.
  slider->set(std::numeric_limits<float>::quiet_NaN(), false);
  EXPECT_EQ(slider->value(), 0);
  EXPECT_EQ(changes, 1);

  // (25 + 50) / 100 = 0.75. Further right the value stops at 1, and the drag goes on outside the
  // slider until the release.
  press(pixelOf(slider, {25, 0}));
  EXPECT_FLOAT_EQ(slider->value(), 0.75f);
  moveTo(pixelOf(slider, {300, 100}));
  EXPECT_EQ(slider->value(), 1);
  EXPECT_EQ(ends, 0);
  release();
  EXPECT_EQ(ends, 1);

  slider->inverted = true;
  // Five steps are the values 0, 0.25, 0.5, 0.75 and 1, so 0.3 snaps to 0.25. Inverted, the fill
  // begins at 50 - 25 = 25.
  slider->steps = 5;
  slider->set(0.3f);
  EXPECT_EQ(slider->value(), 0.25f);
  EXPECT_EQ(fill->width(), 25);
  EXPECT_FLOAT_EQ(fill->object()->position().x, 25) << "it grows from the right";
}

}  // namespace
}  // namespace engine
