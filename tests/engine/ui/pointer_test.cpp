/*
 * Steers a simulated mouse, fingers and a cursor over touch areas and checks which object is hit
 * and which callbacks it gets, in which order. The touched objects write their callbacks into one
 * shared string, and reading it also empties it, so an expectation names exactly what happened
 * since the last reading. Hit tests ask the pointer directly with a pixel, while clicks, drags and
 * touches are played as input.
 */
#include "engine/ui/pointer.h"

#include "engine/input/input.h"
#include "engine/render/screen.h"
#include "support/ui_fixture.h"

namespace engine {
namespace {

std::string pointerStory;  // what the pointer did, in order
std::string told() { return std::exchange(pointerStory, {}); }

class Touched : public Component {
  CLASS(Touched, Component)
  std::function<void(const std::string&)> then = [](const std::string&) {};

  void onHover(bool over) override { tell(over ? "over" : "left"); }
  void onPress(bool pressed) override { tell(pressed ? "press" : "release"); }
  void onClick() override { tell("click"); }
  void onDragOver() override { tell("in"); }
  void onDragOut() override { tell("out"); }
  void onSelect(bool selected) override { tell(selected ? "select" : "deselect"); }

 private:
  void tell(const std::string& what) {
    // The event is written before the hook runs, so what the hook sets off comes after it in the
    // story.
    pointerStory += object()->name + ":" + what + " ";
    then(what);
  }
};
REGISTER_CLASS(Touched)

class PointerTest : public UITest {
 protected:
  void SetUp() override {
    UITest::SetUp();
    pointerStory.clear();
  }

  Touched* area(std::string_view name, int32_t width, int32_t height, const Vec3& position = {},
                const Component* parent = nullptr) {
    Widget* widget = addWidget(name, width, height, position, parent);
    widget->object()->add<TouchArea>();
    return widget->object()->add<Touched>();
  }
  static std::string at(Vec2 pixel) {
    const SceneObject* hit = pointer::hitTest(pixel);
    return hit ? hit->name : "nothing";
  }
  static constexpr Vec2 kMiddle{640, 360};
};

TEST_F(PointerTest, TheUppermostIsHit) {
  Touched* low = area("low", 100, 100);
  Touched* high = area("high", 100, 100);
  EXPECT_EQ(at(kMiddle), "high") << "equals in the order of the tree";
  low->get<Widget>()->setDepth(1);
  EXPECT_EQ(at(kMiddle), "low");

  auto* popup = add<Panel>("Popup", root.get());
  Touched* front = area("front", 100, 100, {}, popup);
  EXPECT_EQ(at(kMiddle), "front");
  popup->setDepth(-1);
  EXPECT_EQ(at(kMiddle), "low") << "the panel's depth goes before the widget's";
  // Sorting order goes before depth: the popup comes to the front although its depth is still -1.
  popup->setSortingOrder(1);
  EXPECT_EQ(at(kMiddle), "front");

  front->get<Widget>()->setAlpha(0);
  EXPECT_EQ(at(kMiddle), "low");
  low->get<TouchArea>()->setEnabled(false);
  EXPECT_EQ(at(kMiddle), "high");
  panel->setEnabled(false);
  EXPECT_EQ(at(kMiddle), "nothing") << "a panel that is switched off takes its widgets along";
  panel->setEnabled(true);
  high->object()->setActive(false);
  EXPECT_EQ(at(kMiddle), "nothing");

  // Without a widget of its own an object lies as deep as the lowest below it.
  auto* group = add<TouchArea>("group");
  // The group has a size but no depth of its own and takes the child's 5, so it covers a widget at
  // 4 and is covered by one at 6.
  group->size = {100, 100};
  addWidget("child", 10, 10, {}, group)->setDepth(5);
  high->object()->setActive(true);
  high->get<Widget>()->setDepth(4);
  EXPECT_EQ(at(kMiddle), "group");
  high->get<Widget>()->setDepth(6);
  EXPECT_EQ(at(kMiddle), "high");
}

TEST_F(PointerTest, ObjectsAreHitWhereTheyAreDrawn) {
  Touched* turned = area("turned", 200, 20, {100, 50});
  // Turned upright, 200 x 20 reaches 100 up and 10 sideways, so 95 hits above the middle and
  // misses beside it.
  turned->object()->setRotation(Quat::euler({0, 0, 90}));
  EXPECT_EQ(at(pixelOf(turned) + Vec2{0, 95}), "turned");
  EXPECT_EQ(at(pixelOf(turned) + Vec2{0, 105}), "nothing");
  EXPECT_EQ(at(pixelOf(turned) + Vec2{95, 0}), "nothing");

  turned->object()->setRotation({});
  // Half as wide and twice as high makes 100 x 40, so 15 above the middle hits and 25 does not.
  turned->object()->setScale({-0.5f, 2, 1});
  turned->get<Widget>()->setPivot(Pivot::Left);  // mirrored, it lies left of its object
  EXPECT_EQ(at(pixelOf(turned) + Vec2{-95, 15}), "turned");
  EXPECT_EQ(at(pixelOf(turned) + Vec2{-95, 25}), "nothing");
  EXPECT_EQ(at(pixelOf(turned) + Vec2{10, 0}), "nothing");

  TouchArea* own = turned->get<TouchArea>();
  // The area now spans 25 to 35 in the object's own units, which the scale of 2 puts at 50 to 70.
  own->center = {0, 30};
  own->size.y = 10;  // the width still follows the widget
  EXPECT_EQ(at(pixelOf(turned) + Vec2{-95, 60}), "turned");
  EXPECT_EQ(at(pixelOf(turned) + Vec2{-95, 15}), "nothing");
}

TEST_F(PointerTest, WindowsCutWhatCanBeTouched) {
  auto* list = add<Panel>("List");
  Panel::Region window{0, 0, 100, 100};
  list->setBaseClip(window);
  list->setClips(true);
  Touched* row = area("row", 300, 300, {}, list);
  auto* inner = add<Panel>("Inner", row);
  Touched* icon = area("icon", 300, 300, {}, inner);
  EXPECT_EQ(at(kMiddle + Vec2{49, 0}), "icon");
  EXPECT_EQ(at(kMiddle + Vec2{51, 0}), "nothing") << "also for panels in the panel";
  icon->object()->setActive(false);
  EXPECT_EQ(at(kMiddle + Vec2{0, 49}), "row");
  EXPECT_EQ(at(kMiddle + Vec2{0, 51}), "nothing");
}

TEST_F(PointerTest, AClickIsAPressAndReleaseOnOneObject) {
  const Touched* a = area("a", 100, 100);
  const Touched* b = area("b", 100, 100, {100, 0});
  click(a);
  EXPECT_EQ(told(), "a:select a:press a:release a:click a:over ");

  press(pixelOf(a));
  moveTo(pixelOf(b));
  release();
  // The release goes to the object that was pressed, wherever the pointer is by then, and hovering
  // changes only after it. There is no second select, since a is still the selected one.
  EXPECT_EQ(told(), "a:press a:out b:in a:release a:left b:over ");
  press(pixelOf(a));
  moveTo(pixelOf(b));
  moveTo(pixelOf(a));
  release();
  EXPECT_EQ(told(), "a:press a:out b:in b:out a:in a:release b:left a:over ");
}

TEST_F(PointerTest, AClickAllowsForAShakyHand) {
  const Touched* button = area("a", 400, 100);
  const auto clicksAfter = [&](float way, bool finger) {
    const Vec2 from = pixelOf(button), to = from + Vec2{way, 0};
    told();
    if (finger) {
      inputSource::touch(0, from, TouchPhase::Began);
      frame();
      inputSource::touch(0, to, TouchPhase::Ended);
      frame();
    } else {
      press(from);
      moveTo(to);
      release();
    }
    return pointerStory.find("click") != std::string::npos;
  };
  // A mouse may stray between 11 and 13 units before the click is lost, a finger between 29 and
  // 31.
  EXPECT_TRUE(clicksAfter(11, false));
  EXPECT_FALSE(clicksAfter(13, false));
  EXPECT_TRUE(clicksAfter(29, true));
  EXPECT_FALSE(clicksAfter(31, true));

  // Two pixels make a unit now, so 23 pixels are 11.5 units and stay within the mouse's range.
  screen::setResolution(2560, 1440, screen::Mode::Windowed);
  EXPECT_TRUE(clicksAfter(23, false)) << "units count, not pixels";

  // A button may shrink away under a resting finger, but not hide behind something else.
  press(pixelOf(button, {195, 0}));
  // The half width of 200 shrinks to 180, which leaves the pointer at 195 outside the button.
  button->object()->setScale({0.9f, 0.9f, 1});
  told();
  release();
  EXPECT_EQ(told(), "a:release a:click a:left ");
  press(pixelOf(button));
  area("cover", 400, 100);
  told();
  release();
  EXPECT_EQ(told(), "a:out cover:in a:release cover:over ");
}

TEST_F(PointerTest, WhoeverVanishesIsLeftInPeace) {
  Touched* a = area("a", 100, 100);
  // b lies beneath a at the same place, so it would be the one to catch a release that a no longer
  // takes.
  area("b", 100, 100, {}, panel.get())->get<Widget>()->setDepth(-1);
  click(a);
  press(pixelOf(a));
  told();
  // Hiding tells a everything at once, without a frame in between: the press, the hover and the
  // selection all end.
  a->object()->setActive(false);
  EXPECT_EQ(told(), "a:release a:left a:deselect ");
  EXPECT_EQ(pointer::selected(), nullptr);
  release();
  EXPECT_EQ(told(), "b:over ") << "the release belongs to nobody";

  a->object()->setActive(true);
  a->then = [a](const std::string& what) {
    if (what == "press") destroy(a->object());
  };
  click(a);
  EXPECT_EQ(told(), "a:select a:press a:release a:deselect ");

  // Whoever hides in its release gets no click.
  Touched* c = area("c", 100, 100);
  c->then = [c](const std::string& what) {
    if (what == "release") c->object()->setActive(false);
  };
  click(c);
  EXPECT_EQ(told(), "c:select c:press c:release c:deselect ");
}

TEST_F(PointerTest, OnlyOneIsSelected) {
  Touched* a = area("a", 100, 100);
  a->object()->add<Touched>();
  Touched* b = area("b", 100, 100);
  // The hook sits on one of the two components of a. Selecting b from within it ends the selection
  // for both of them, hence two deselects, before the other one was told of its select.
  a->then = [b](const std::string& what) {
    if (what == "select") pointer::select(b->object());
  };
  pointer::select(a->object());
  EXPECT_EQ(told(), "a:select a:deselect a:deselect b:select ") << "the second component of a comes too late";

  a->object()->setActive(false);
  pointer::select(a->object());
  EXPECT_EQ(told(), "b:deselect ") << "nobody types into what is hidden";
  EXPECT_EQ(pointer::selected(), nullptr);
}

TEST_F(PointerTest, OnlyAMouseHovers) {
  Touched* a = area("a", 100, 100);
  moveTo(pixelOf(a));
  EXPECT_EQ(told(), "a:over ");
  inputSource::touch(0, pixelOf(a), TouchPhase::Began);
  frame();
  inputSource::touch(0, pixelOf(a), TouchPhase::Ended);
  frame();
  frame();
  // The finger ends the mouse's hover, which does not come back until the mouse itself moves, here
  // by one pixel.
  EXPECT_EQ(told(), "a:select a:press a:left a:release a:click ");
  moveTo(pixelOf(a) + Vec2{1, 0});
  EXPECT_EQ(told(), "a:over ");

  // What comes under a mouse that rests is noticed soon.
  area("cover", 100, 100);
  for (int32_t i = 0; i < 8; ++i) frame();
  EXPECT_EQ(told(), "a:left cover:over ");
}

TEST_F(PointerTest, SeveralFingersPressOnlyWhenAllowed) {
  const Touched* a = area("a", 100, 100);
  const Touched* b = area("b", 100, 100, {200, 0});
  const auto touchBoth = [&] {
    inputSource::touch(0, pixelOf(a), TouchPhase::Began);
    inputSource::touch(1, pixelOf(b), TouchPhase::Began);
    frame();
    inputSource::touch(0, pixelOf(a), TouchPhase::Ended);
    frame();
    inputSource::touch(1, pixelOf(b), TouchPhase::Ended);
    frame();
    return told();
  };
  // The second press takes the selection from a, yet a keeps its own press and still gets its
  // click.
  EXPECT_EQ(touchBoth(), "a:select a:press a:deselect b:select b:press a:release a:click b:release b:click ");
  pointer::setMultiTouch(false);
  // The second finger is ignored even when it is the last one left on the screen.
  EXPECT_EQ(touchBoth(), "b:deselect a:select a:press a:release a:click ");
}

TEST_F(PointerTest, ACursorCanBeSteered) {
  const Touched* a = area("a", 100, 100);
  // Hover, press, hold, release: the second true is a press that goes on and tells nothing.
  for (const bool pressed : {false, true, true, false}) {
    pointer::steer(pixelOf(a), pressed);
    frame();
  }
  EXPECT_EQ(told(), "a:over a:select a:press a:release a:click ");
}

}  // namespace
}  // namespace engine
