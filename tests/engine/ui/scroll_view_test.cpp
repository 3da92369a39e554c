/*
 * Drags, flicks, wheels and springs a list in a clipped window and checks where its contents come
 * to rest. Scrolling moves the list's object one way and its panel's clip offset the other, so
 * their sum, the window's place, must stay put while the contents pass. One helper measures how
 * far the contents' upper edge has gone past the window's, another that sum. Motion goes on after
 * an input, so the tests let frames pass before they read a final position.
 */
#include "engine/ui/scroll_view.h"

#include <deque>

#include "engine/input/input.h"
#include "engine/time/time.h"
#include "engine/ui/button.h"
#include "engine/ui/pointer.h"
#include "support/ui_fixture.h"

namespace engine {
namespace {

// A window of 400 x 300 units with rows of 100.
class ScrollViewTest : public UITest {
 protected:
  ScrollView* makeList(int32_t rows, const Component* parent = nullptr) {
    auto* window = add<Panel>("List", parent ? parent : panel.get());
    window->setClips(true);
    window->setBaseClip({0, 0, 400, 300});
    auto* list = window->object()->add<ScrollView>();
    // Rows of 90 lie 100 apart, so n rows are 100 * n - 10 units high: 3 make 290 and fit, 10 make
    // 990.
    for (int32_t i = 0; i < rows; ++i)
      addWidget(std::to_string(i), 380, 90, {0, -100.0f * static_cast<float>(i)}, window)
          ->object()
          ->add<Button>();
    list->resetPosition();
    return list;
  }
  static void wait(float seconds, float frameTime = 1.0f / 60) {
    for (float t = 0; t < seconds; t += frameTime) frame(frameTime);
  }
  // Where the contents' upper edge lies above the window's.
  static float above(const ScrollView* list) {
    const Panel::Region window = list->panel()->finalClip();
    // The region's y is its middle, hence half the height to its upper edge.
    return list->contents().max.y - window.y - window.height * 0.5f;
  }
  // The window must stay where it is, whatever moves.
  static Vec2 windowPlace(const ScrollView* list) {
    return list->object()->position().xy() + list->panel()->clipOffset();
  }
  static constexpr Vec2 kMiddle{640, 360};
};

TEST_F(ScrollViewTest, ADragAlongItsAxisTakesTheClick) {
  ScrollView* list = makeList(10);
  std::string story;
  for (Button* row : list->object()->getAllInChildren<Button>()) {
    row->clicked.add(Callback<void()>::unowned([&story] { story += "click "; }));
    row->released.add(Callback<void()>::unowned([&story] { story += "release "; }));
  }
  list->pressMoving.add(Callback<void()>::unowned([&story] { story += "moving "; }));
  list->dragFinished.add(
      Callback<void()>::unowned([&story, list] { story += list->isDragging() ? "wrong " : "finished "; }));

  press(kMiddle);
  moveTo(kMiddle + Vec2{0, 50});
  moveTo(kMiddle + Vec2{0, 112});
  // A mouse may stray 12 units in a click, and 112 - 12 = 100.
  EXPECT_FLOAT_EQ(above(list), 100) << "all but the range that a click may have";
  EXPECT_EQ(length(windowPlace(list)), 0);
  release();
  // The row is let go when the drag begins, not when the button comes up, and gets no click. By
  // the time the end is told, the list no longer counts as dragging.
  EXPECT_EQ(std::exchange(story, {}), "release moving moving finished ");
  wait(2);
  const float rested = above(list);
  EXPECT_GT(rested, 150) << "a flick goes on";
  drag(kMiddle, {200, 5}, 5);
  EXPECT_EQ(std::exchange(story, {}), "release ") << "across its axis nothing moves";
  EXPECT_EQ(above(list), rested);
  click(list->object()->getInChildren<Button>(true));
}

TEST_F(ScrollViewTest, HidingEndsTheDrag) {
  ScrollView* list = makeList(10);
  int32_t ends = 0;
  list->dragFinished.add(Callback<void()>::unowned([&ends] { ++ends; }));
  press(kMiddle);
  moveTo(kMiddle + Vec2{0, 50});
  EXPECT_TRUE(list->isDragging());
  list->object()->setActive(false);
  moveTo(kMiddle + Vec2{0, 100});
  EXPECT_FALSE(list->isDragging());
  release();
  // Hiding told the end already; neither the later move nor the release tells it again.
  EXPECT_EQ(ends, 1);
}

TEST_F(ScrollViewTest, ContentsThatFitStay) {
  ScrollView* list = makeList(3);
  EXPECT_FLOAT_EQ(above(list), 0);
  drag(kMiddle, {0, 100});
  inputSource::wheel(-1);
  wait(1);
  EXPECT_FLOAT_EQ(above(list), 0);
  list->dragOnlyWhenLarger = false;
  drag(kMiddle, {0, 100});
  EXPECT_GT(above(list), 20);
  wait(2);
  EXPECT_NEAR(above(list), 0, 0.01f) << "they spring back to their start";
}

TEST_F(ScrollViewTest, BeyondTheEndsItPullsAndSpringsBack) {
  ScrollView* list = makeList(10);
  press(kMiddle);
  for (int32_t i = 1; i <= 10; ++i) moveTo(kMiddle - Vec2{0, 20.0f * static_cast<float>(i)});
  // 200 units less the 12 of a click are 188, and beyond the end half of that counts.
  EXPECT_NEAR(above(list), -94, 1) << "half of the way";
  wait(1);
  EXPECT_NEAR(above(list), -94, 1) << "held by the finger";
  release();
  wait(2);
  EXPECT_NEAR(above(list), 0, 0.01f);

  list->setMomentum({0, 100000});
  wait(3);
  EXPECT_NEAR(above(list), 990 - 300, 0.01f) << "the last row ends at the window's end";
  EXPECT_NEAR(length(windowPlace(list)), 0, 0.01f);
}

TEST_F(ScrollViewTest, SpringsEndExactlyAtAnyFrameRate) {
  ScrollView* list = makeList(50);
  std::vector<float> halfWay;
  int32_t moves = 0;
  list->panel()->clipMoved = Callback<void()>::unowned([&moves] { ++moves; });
  for (const float frameTime : {1.0f / 20, 1.0f / 60, 1.0f / 120}) {
    list->resetPosition();
    moves = 0;
    const Vec3 target = list->object()->position() + Vec3{0, 333.3f, 0};
    list->springTo(target);
    // Stopping just short of 0.1 keeps rounding from adding a frame: 2, 6 and 12 frames cover the
    // same time, so the list must have come equally far.
    for (float t = 0; t < 0.0999f; t += frameTime) frame(frameTime);
    halfWay.push_back(list->object()->position().y);
    wait(2, frameTime);
    EXPECT_EQ(list->object()->position(), target);
    EXPECT_FALSE(list->isSpringing());
    EXPECT_GT(moves, 10);
    EXPECT_NEAR(length(windowPlace(list)), 0, 0.001f);
  }
  EXPECT_NEAR(halfWay[0], halfWay[1], 0.5f);
  EXPECT_NEAR(halfWay[1], halfWay[2], 0.5f);

  // A finger holds it, and it goes on afterwards.
  const Vec3 target = list->object()->position() + Vec3{0, 500, 0};
  list->springTo(target);
  press(kMiddle);
  const Vec3 held = list->object()->position();
  wait(0.5f);
  EXPECT_EQ(list->object()->position(), held);
  release();
  wait(2);
  EXPECT_EQ(list->object()->position(), target);

  // Lists live in a paused game.
  time::setScale(0);
  list->springTo({});
  wait(2);
  EXPECT_EQ(list->object()->position(), (Vec3{}));
  time::setScale(1);
}

TEST_F(ScrollViewTest, TheWheelMovesTheListUnderThePointer) {
  ScrollView* list = makeList(10);
  const auto wheel = [](float steps) {
    inputSource::wheel(steps);
    wait(2);
  };
  moveTo({10, 10});
  wheel(-1);
  EXPECT_FLOAT_EQ(above(list), 0);
  moveTo(kMiddle);
  wheel(-1);
  EXPECT_NEAR(above(list), 75, 6) << "a quarter of the window";
  wheel(5);
  EXPECT_NEAR(above(list), 0, 0.01f);
  list->wheelFactor = 0;
  wheel(-1);
  EXPECT_NEAR(above(list), 0, 0.01f);
}

TEST_F(ScrollViewTest, GapsScrollToo) {
  Button* behind = addWidget("behind", 1000, 700)->object()->add<Button>();
  ScrollView* list = makeList(10);
  list->panel()->setDepth(1);
  // The second row's middle lies 150 - 45 - 100 = 5 above the window's, so that row ends at 50 and
  // the first begins at 60.
  const Vec2 gap = kMiddle + Vec2{0, 55};  // between two rows
  ASSERT_EQ(pointer::hitTest(gap), behind->object());
  // The press lands on the button behind, yet the list takes the drag, since its panel lies in
  // front and its window covers the spot.
  drag(gap, {0, 112});
  EXPECT_GT(above(list), 90);
  wait(2);
  const float rested = above(list);
  list->panel()->setDepth(-1);
  // Rows reach 190 to the side and the window 200, so 195 is beside the rows but still in the
  // window.
  drag(kMiddle + Vec2{195, 0}, {0, 112});
  EXPECT_EQ(above(list), rested) << "a list behind something stays";
}

TEST_F(ScrollViewTest, TheDirectionChoosesBetweenNestedLists) {
  ScrollView* outer = makeList(10);
  Widget* row = outer->object()->getInChildren<Widget>();
  ScrollView* inner = makeList(1, row);
  inner->movement = Movement::Horizontal;
  inner->panel()->setBaseClip({0, 0, 380, 90});
  // The reset in makeList was for a vertical list, so both halves of the shift go back to zero
  // before the list is reset for its new direction and width.
  inner->panel()->setClipOffset({});
  inner->object()->setPosition({});
  inner->object()->getInChildren<Widget>()->setWidth(1000);
  inner->resetPosition();
  const Vec2 start = pixelOf(row);
  drag(start, {-112, 20});
  wait(2);
  EXPECT_LT(inner->object()->position().x, 250);
  EXPECT_FLOAT_EQ(above(outer), 0);
  drag(start, {-20, 112});
  EXPECT_GT(above(outer), 90);
}

TEST_F(ScrollViewTest, TheFingerStaysOnWhatItDrags) {
  ScrollView* list = makeList(10);
  SceneObject* holder = create("Holder", panel->object());
  holder->setScale({0.5f, 0.5f, 1});
  list->object()->setParent(holder, false);
  const Widget* row = list->object()->getAllInChildren<Widget>()[1];
  const Vec2 start = pixelOf(row);
  press(start);
  moveTo(start + Vec2{0, 12});
  moveTo(start + Vec2{0, 52});
  // At half scale these 40 pixels are 80 of the list's units; a list that moved by 40 units would
  // fall behind the finger.
  EXPECT_NEAR(pixelOf(row).y, start.y + 40, 0.01f);
}

TEST_F(ScrollViewTest, BarsShowAndMoveIt) {
  ScrollView* list = makeList(13);  // 1290 units in a window of 300
  auto* bar = addWidget("bar", 20, 300, {300, 0})->object()->add<ScrollBar>();
  Widget* thumb = addWidget("thumb", 20, 300, {}, bar);
  bar->foreground = thumb;
  bar->vertical = true;
  list->verticalBar = bar;
  frame();
  // 300 of 1290 units are in view, so the thumb takes 300 * 300 / 1290, about 70, and its middle
  // can go from 115 down to -115.
  EXPECT_EQ(thumb->height(), 70);
  EXPECT_FLOAT_EQ(thumb->object()->position().y, 115) << "0 is at the top";

  drag(pixelOf(thumb), {0, -115});
  // 115 is half of the thumb's way of 230, and the list has 1290 - 300 = 990 to go.
  EXPECT_NEAR(above(list), 990 * 0.5f, 3);
  EXPECT_NEAR(thumb->object()->position().y, 0, 1);
  for (int32_t i = 0; i < 10; ++i) destroy(list->object()->childAt(0));
  // Three rows of the thirteen are left, and the list has to be told to measure them anew.
  list->invalidateBounds();
  frame();
  EXPECT_FALSE(bar->object()->activeSelf()) << "three rows fit";
}

// A list that shows many items with few rows, as those of the game do: whenever the clip region moves, rows
// that left on one side are put to the other.
TEST_F(ScrollViewTest, RecycledRowsScrollToTheEndOfALongList) {
  constexpr int32_t kItems = 10000, kRows = 6;
  ScrollView* list = makeList(kRows);
  Panel* window = list->panel();
  std::deque<std::pair<int32_t, SceneObject*>> rows;
  for (int32_t i = 0; i < kRows; ++i) rows.emplace_back(i, list->object()->childAt(static_cast<size_t>(i)));
  const auto place = [](std::pair<int32_t, SceneObject*>& row, int32_t by) {
    row.first += by;
    row.second->setPosition({0, -100.0f * static_cast<float>(row.first)});
  };
  window->clipMoved = Callback<void()>::unowned([&] {
    const float center = window->finalClip().y;
    // A row 300 above the middle is well out of the window, which ends at 150. Moved by six rows
    // it lands 600 lower, still above -300, so the loop below does not take it back. No row goes
    // past the last item.
    while (rows.front().second->position().y - center > 300 && rows.front().first + kRows < kItems) {
      place(rows.front(), kRows);
      rows.push_back(rows.front());
      rows.pop_front();
      list->invalidateBounds();
    }
    // Rows with numbers below six stay, since six less would come before item 0.
    while (rows.back().second->position().y - center < -300 && rows.back().first >= kRows) {
      place(rows.back(), -kRows);
      rows.push_front(rows.back());
      rows.pop_back();
      list->invalidateBounds();
    }
  });

  for (int32_t flick = 0; flick < 5; ++flick) drag(kMiddle, {0, 300}, 3);
  wait(2);
  EXPECT_GT(rows.front().first, 15);
  EXPECT_NEAR(length(windowPlace(list)), 0, 0.001f);

  // To the last item at once, the way such lists do it: the object one way, the clip offset the other.
  const Vec2 way{0, 100.0f * kItems - 600 - list->object()->position().y};
  // Both halves move by the same amount, so the window stays. The new offset moves the clip
  // region, whose callback brings the six rows along.
  list->object()->setPosition(list->object()->position() + way);
  window->setClipOffset(window->clipOffset() - way);
  for (int32_t flick = 0; flick < 3; ++flick) drag(kMiddle, {0, 300}, 3);
  wait(3);
  EXPECT_EQ(rows.back().first, kItems - 1);
  // Only six rows exist, 590 units high, and 590 - 300 = 290. Near a million a float moves in
  // steps of 0.0625, hence the wide tolerance.
  EXPECT_NEAR(above(list), 290, 0.5f) << "the last row ends at the window's end";
  EXPECT_NEAR(length(windowPlace(list)), 0, 0.5f);
}

}  // namespace
}  // namespace engine
