/*
 * Checks how widgets and panels are measured, shown, ordered, clipped and laid out. Objects are
 * built under the fixture's panel and read back through the same calls a screen would use. The y
 * axis points up and a window's region is given as its centre and size, so {0, 0, 100, 100}
 * reaches from -50 to 50 both ways; most numbers below follow from that.
 */
#include "engine/ui/widget.h"

#include "engine/ui/grid.h"
#include "support/ui_fixture.h"

namespace engine {
namespace {

class Widgets : public UITest {
 protected:
  Panel* addWindow(std::string_view name, const Panel::Region& region, const Component* parent = nullptr) {
    auto* window = add<Panel>(name, parent);
    window->setClips(true);
    window->setBaseClip(region);
    return window;
  }
};

TEST_F(Widgets, TheRectangleLiesAroundThePivot) {
  Widget* widget = addWidget("w", 101, 40);
  const struct {
    // The rectangle is relative to the pivot, so a pivot at the top puts the whole height below 0.
    // The odd width shows that halves are kept: 101 / 2 = 50.5.
    Pivot pivot;
    Rect rect;
  } cases[] = {{Pivot::TopLeft, {0, -40, 101, 40}},
               {Pivot::Center, {-50.5f, -20, 101, 40}},
               {Pivot::Right, {-101, -20, 101, 40}},
               {Pivot::Bottom, {-50.5f, 0, 101, 40}}};
  for (const auto& c : cases) {
    widget->setPivot(c.pivot);
    EXPECT_EQ(widget->rect(), c.rect) << enumName(c.pivot);
  }
}

TEST_F(Widgets, BoundsAreExactAndCountWhatIsAsked) {
  Widget* outer = addWidget("outer", 100, 60, {310.5f, -77});
  Widget* hidden = addWidget("hidden", 20, 20, {90, 0}, outer);
  hidden->object()->setActive(false);
  Panel* window = addWindow("window", {0, 0, 30, 200}, outer);
  addWidget("far", 10, 5000, {}, window);

  const SceneObject& o = *outer->object();
  // The two flags ask for hidden objects and for children. With neither, only the widget's own 100
  // by 60 counts.
  EXPECT_EQ(widgetBounds(o, o, false, false).size(), Vec3(100, 60));
  EXPECT_EQ(widgetBounds(o, o).size(), Vec3(100, 200));  // the window, not what it cuts
  // The hidden widget reaches to 90 + 10 = 100 and the outer one starts at -50, which makes 150.
  EXPECT_EQ(widgetBounds(o, o, true).size(), Vec3(150, 200));
  // Seen from the panel, the corner is 310.5 - 50 and -77 - 30.
  EXPECT_EQ(widgetBounds(o, *panel->object(), false, false).min, Vec3(260.5f, -107));
  // The object asked for is measured even when it is hidden itself.
  EXPECT_EQ(widgetBounds(*hidden->object(), o).center(), Vec3(90, 0));

  panel->object()->setActive(false);  // a list is measured before its screen is shown
  EXPECT_EQ(widgetBounds(o, o).size(), Vec3(100, 200));
}

TEST_F(Widgets, VisibleMeansInsideEveryWindowAndNotTransparent) {
  Panel* outer = addWindow("outer", {0, 0, 400, 400});
  Panel* inner = addWindow("inner", {0, 0, 100, 1000}, outer);
  Widget* group = addWidget("group", 10, 10, {}, inner);
  Widget* widget = addWidget("w", 20, 20, {0, 0}, group);
  EXPECT_TRUE(widget->isVisible());
  // The widget is 20 wide, so at 59 its left edge is at 49, just inside the inner window's edge at
  // 50; at 61 it is at 51 and outside.
  widget->object()->setPosition({59, 0});
  EXPECT_TRUE(widget->isVisible());
  widget->object()->setPosition({61, 0});
  EXPECT_FALSE(widget->isVisible());
  widget->object()->setPosition({0, 300});  // inside the inner window, outside the outer one
  EXPECT_FALSE(widget->isVisible());

  widget->object()->setPosition({});
  group->setAlpha(0.5f);
  outer->setAlpha(0.5f);
  // Alphas multiply down the tree: 0.5 of the panel times 0.5 of the group.
  EXPECT_FLOAT_EQ(widget->finalAlpha(), 0.25f);
  group->setAlpha(0);
  EXPECT_FALSE(widget->isVisible());
  group->setAlpha(1);
  inner->setEnabled(false);
  EXPECT_FALSE(widget->isVisible());
}

TEST_F(Widgets, PanelsGoByLayerOrderDepthAndTree) {
  panel->setDepth(5);
  Panel* a = add<Panel>("a");
  Panel* b = add<Panel>("b");
  Panel* underA = add<Panel>("underA", a);
  Panel* hud = add<Panel>("hud");
  hud->setSortingLayer("Layer3");
  Panel* popup = add<Panel>("popup");
  popup->setSortingOrder(2);
  const auto names = [] {
    std::string names;
    for (const Panel* p : Panel::inOrder()) names += p->object()->name + " ";
    return names;
  };
  // Sorting layer counts before sorting order, that before depth, and the place in the tree
  // decides between equals. So hud comes after popup despite popup's order of 2.
  EXPECT_EQ(names(), "Root a underA b Panel popup hud ");
  EXPECT_GT(b->startingRenderQueue(), underA->startingRenderQueue());
  b->object()->setSiblingIndex(0);
  // Depth 7 takes a past the fixture's panel at 5, while underA keeps its own depth of 0 and stays
  // before it.
  a->setDepth(7);
  EXPECT_EQ(names(), "Root b underA Panel a popup hud ");
  popup->setEnabled(false);
  EXPECT_EQ(popup->startingRenderQueue(), 0);
  EXPECT_EQ(names(), "Root b underA Panel a hud ");

  EXPECT_EQ(a->nextFreeDepth(), 0);
  addWidget("low", 1, 1, {}, a)->setDepth(3);
  Widget* high = addWidget("high", 1, 1, {}, a);
  high->setDepth(8);
  high->object()->setActive(false);
  addWidget("other", 1, 1, {}, underA)->setDepth(90);
  // One more than the highest depth among the panel's own widgets: the hidden one at 8 counts, the
  // one at 90 belongs to underA.
  EXPECT_EQ(a->nextFreeDepth(), 9);
  EXPECT_GT(high->renderQueue(), a->startingRenderQueue());
}

TEST_F(Widgets, AWindowTellsOfEachMove) {
  Panel* window = addWindow("window", {0, 10, 300, 400});
  int32_t moves = 0;
  window->clipMoved = Callback<void()>::unowned([&] { ++moves; });
  // As a scroll view does: the object one way, the offset the other.
  window->object()->setPosition({0, 120});
  window->setClipOffset({0, -120});
  // The same offset again is no move and must not be told.
  window->setClipOffset({0, -120});
  EXPECT_EQ(moves, 1);
  // 10 - 120 = -110: the offset is added to the base region, which itself stays as set.
  EXPECT_EQ(window->finalClip().y, -110);
  EXPECT_EQ(window->baseClip().y, 10);
  window->setBaseClip({0, 0, 300, 500});
  EXPECT_EQ(moves, 2);
  EXPECT_EQ(window->finalClip().height, 500);

  window->setClipSoftness({4, 20});
  // Softness is taken off on both sides: 300 - 2 * 4 and 500 - 2 * 20.
  EXPECT_EQ(window->viewSize(), Vec2(292, 460));
}

TEST_F(Widgets, ConstrainingMovesOnlyAsFarAsNeeded) {
  Panel* window = addWindow("window", {0, 0, 100, 100});
  const struct {
    Vec2 min, max, offset;
  } cases[] = {
      {{-10, -10}, {10, 10}, {0, 0}},    {{40, -70}, {70, -20}, {-20, 20}},
      {{-50, -250}, {50, 50}, {0, 0}},    // longer than the window and at its start
      {{-50, -240}, {50, 60}, {0, 0}},    // in the middle of it
      {{-50, -260}, {50, 40}, {0, 10}},   // leaves a gap above
      {{-50, -30}, {50, 270}, {0, -20}},  // and below
  };
  // In the second case the right edge at 70 is 20 past 50 and the bottom at -70 is 20 below -50,
  // so the offset is {-20, 20}.
  for (const auto& c : cases) EXPECT_EQ(window->constrainOffset(c.min, c.max), c.offset) << c.min.y;
  window->setClipSoftness({0, 10});
  // Softness of 10 lowers the usable top edge from 50 to 40.
  EXPECT_EQ(window->constrainOffset({0, 45}, {10, 50}), Vec2(0, -10));

  // Without a window the screen is the region, wherever the panel stands.
  Panel* popup = add<Panel>("popup");
  popup->object()->setPosition({600, 0});
  // The right edge would stand at 600 + 100 = 700 and is brought back to 640.
  EXPECT_EQ(popup->constrainOffset({0, 0}, {100, 50}), Vec2(-60, 0));
}

TEST_F(Widgets, AGridFillsItsCellsInOrder) {
  auto* grid = add<Grid>("grid");
  for (const char* name : {"a", "b", "gone", "c"}) addWidget(name, 10, 10, {}, grid);
  grid->object()->child("gone")->setActive(false);
  grid->cell = {100, 50};
  const auto place = [&](const char* name) { return grid->object()->child(name)->position().xy(); };

  grid->reposition();
  EXPECT_EQ(place("a"), Vec2(50, -25));
  // The inactive child takes no cell, so c gets the third one: 2 * 100 + 50 = 250.
  EXPECT_EQ(place("c"), Vec2(250, -25));
  grid->perLine = 2;
  grid->pivot = Pivot::Center;
  // Three children in lines of two fill a block of 200 by 100 around the origin, and c starts the
  // second row.
  grid->reposition();
  EXPECT_EQ(place("b"), Vec2(50, 25));
  EXPECT_EQ(place("c"), Vec2(-50, -25));
  // Now a line runs downwards, so b comes under a and c starts the second column.
  grid->vertical = true;
  grid->reposition();
  EXPECT_EQ(place("b"), Vec2(-50, -25));
  EXPECT_EQ(place("c"), Vec2(50, 25));
}

}  // namespace
}  // namespace engine
