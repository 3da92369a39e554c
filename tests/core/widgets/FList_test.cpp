/*
 * Checks a scrolling list that shows many items with a few reused row objects. The fixture builds
 * the list from a template and hooks up two callbacks: one reports the item count, the other
 * records which index was filled. A test sets the count, calls UpdateList to build the rows, then
 * moves the window by focus or by pointer. Afterwards it compares the recorded fills, the visible
 * rows and the window's position. Later tests let the callback itself rebuild or destroy the list
 * while it is being filled.
 */
#include "core/widgets/FList.h"

#include "engine/render/screen.h"
#include "engine/ui/button.h"
#include "support/screen_fixture.h"

namespace {

// Rows of 380 x 90 units with 10 between them in a window of 400 x 300: three fit, six are made.
class Lists : public ScreenTest {
 protected:
  // The extra fields are pasted right after mPadding, so they must start with a comma. Rows are
  // 380 wide in a vertical list and 90 otherwise, which gives a horizontal list several rows.
  FList* make(std::string_view movement = "Vertical", std::string_view fields = "") {
    openTemplates({fillIn(R"({"name": "List", "components": [{"class": "FList", "mPanel": "View",
        "mScrollView": "View", "mTargetItem": "View/Row", "mPadding": [10, 10]{0}}], "children": [
          {"name": "View", "components": [
            {"class": "Panel", "clips": true, "baseClip": {"width": 400, "height": 300}},
            {"class": "ScrollView", "movement": "{1}"}], "children": [
              {"name": "Row", "components": [{"class": "Widget", "width": {2}, "height": 90},
                                             {"class": "Button"}]}]},
          {"name": "Bar", "components": [{"class": "Widget"}, {"class": "ScrollBar"}]},
          {"name": "Up", "components": [{"class": "Sprite"}]},
          {"name": "Down", "components": [{"class": "Sprite"}]}]})",
                          fields, movement, movement == "Vertical" ? 380 : 90)});
    auto* list = place("List")->get<FList>();
    // The count is read through the fixture at call time, so a test changes it simply by assigning
    // it before the next update.
    list->EventGetItemCount = Callback<int32_t()>::unowned([this] { return count; });
    list->EventUpdate = Callback<void(int32_t, SceneObject*)>::unowned([this](int32_t index, SceneObject*) {
      filled += fillIn("{0} ", index);
      ++fills;
    });
    return list;
  }
  // Hands over the record and empties it, so each check sees just the fills since the last one.
  std::string told() { return std::exchange(filled, {}); }

  // The rows that a player sees, from the first one on, each where it belongs.
  static std::string shown(const FList* list) {
    std::string rows;
    for (const CListViewItem& row : list->ListItem())
      if (row.mGameObject->activeSelf() && row.mGameObject->get<Widget>()->isVisible()) {
        rows += row.mGameObject->name + " ";
        // Rows are named after the item they show, so a recycled row with a stale name is caught
        // here.
        EXPECT_EQ(row.mGameObject->name, toText(row.mIndex));
      }
    return rows;
  }
  // How far the window has moved from the first item.
  static float moved(const FList* list) {
    const engine::Panel::Region window = list->Panel->finalClip();
    // A vertical window moves toward negative y as the list advances, so the sign is turned to
    // make progress positive.
    return list->ScrollView->movement == Movement::Vertical ? -window.y : window.x;
  }

  int32_t count = 0;
  int32_t fills = 0;
  std::string filled;
};

constexpr Vec2 kMiddle{640, 360};

TEST_F(Lists, MakeAsManyRowsAsFitAndAFewMore) {
  struct Case {
    std::string_view movement, fields;
    int32_t rows, columns;
    float contents;  // of 20 items
    bool moves;
  };
  // Three rows fit and three more are made, hence 6; with mAddRowOrColumn at 2, six lines of 50
  // fit and 8 are made. Twenty rows of 90 with 19 gaps of 10 make 1990. At a width of 120 three
  // columns fit, so 20 items need 7 lines: 7 * 40 + 6 * 10 = 340.
  const Case cases[] = {
      {"Vertical", "", 6, 1, 1990, true},
      {"Vertical", R"(, "mItemSize": [120, 40], "mAddRowOrColumn": 2)", 8, 3, 340, true},
      {"Vertical", R"(, "mItemSize": [1000, 1000])", 4, 1, 20190, true},
      {"Horizontal", "", 3, 7, 700, true},
      {"Custom", "", 3, 4, 0, false},
  };
  count = 20;
  for (const Case& c : cases) {
    FList* list = make(c.movement, c.fields);
    // Nothing is built until the first UpdateList.
    EXPECT_EQ(list->RowCount, 0);
    EXPECT_EQ(list->ListItem().size(), 0u);
    list->UpdateList();
    EXPECT_EQ(list->RowCount, c.rows) << c.movement << c.fields;
    EXPECT_EQ(list->ColumnCount, c.columns) << c.movement << c.fields;
    EXPECT_FLOAT_EQ(list->ContentsSize(), c.contents) << c.movement << c.fields;
    EXPECT_EQ(list->IsScroll(), c.moves) << c.movement << c.fields;
  }
}

TEST_F(Lists, FillRowsAsEachOperationSays) {
  count = 4;
  FList* list = make();
  list->UpdateList();
  EXPECT_EQ(told(), "0 1 2 3 ");
  frame();
  EXPECT_EQ(told(), "");
  const auto active = [list] {
    int32_t rows = 0;
    for (const CListViewItem& row : list->ListItem()) rows += row.mGameObject->activeSelf();
    return rows;
  };
  EXPECT_EQ(active(), 4);

  // The list is not told of the new count. RefreshNotMove fills the two items left and switches no
  // row off, while RefreshNotMoveAllItem calls back for all six rows and hides the four past the
  // end. The callback must therefore cope with indexes beyond the count.
  count = 2;
  list->RefreshNotMove();
  EXPECT_EQ(told(), "0 1 ");
  EXPECT_EQ(active(), 4) << "it only fills";
  list->RefreshNotMoveAllItem();
  EXPECT_EQ(told(), "0 1 2 3 4 5 ") << "also past the end";
  EXPECT_EQ(active(), 2);
  list->SetListInactive();
  EXPECT_EQ(active(), 0);

  count = 0;
  list->UpdateList();
  EXPECT_EQ(active(), 0);
  EXPECT_FALSE(list->IsScroll());
  // With no items, focusing and refreshing must neither fail nor ask for a row.
  list->SetFocus(0, true, 0.5f);
  list->Refresh();
  EXPECT_EQ(told(), "");
}

TEST_F(Lists, ShowTwoThousandItemsWithTheSameFewRows) {
  count = 2000;
  FList* list = make();
  list->UpdateList();
  // Held to prove at the end that these very objects survived the whole trip instead of being
  // replaced.
  std::vector<Ref<SceneObject>> rows;
  for (const CListViewItem& row : list->ListItem()) rows.push_back(row.mGameObject);
  ASSERT_EQ(rows.size(), 6u);
  EXPECT_EQ(shown(list), "0 1 2 ");

  // A long way by the pointer, over and over; the window never has a gap.
  const float pixel = 1;  // a unit is a pixel here
  float way = 0;
  fills = 0;
  for (int32_t i = 0; i < 40; ++i) {
    press(kMiddle + Vec2{0, -120});
    for (int32_t step = 1; step <= 6; ++step) {
      moveTo(kMiddle + Vec2{0, -120 + 40.0f * static_cast<float>(step) * pixel});
      // Rows stand 100 apart and the window rests at 5, so at 245 the first row is 2 and rows 2, 3
      // and 4 must be there. A fourth may peep in, which is why just the start is compared.
      const auto first = static_cast<int32_t>((moved(list) + 5) / 100);
      ASSERT_TRUE(shown(list).starts_with(fillIn("{0} {1} {2} ", first, first + 1, first + 2)))
          << shown(list) << "at " << moved(list);
    }
    release();
    // Leftover momentum would carry the window on between drags and blur the distance measured.
    list->ScrollView->setMomentum({});
    EXPECT_GT(moved(list), way);
    way = moved(list);
  }
  EXPECT_GT(way, 8000);
  EXPECT_NEAR(static_cast<float>(fills), way / 100, 4) << "one fill for each item that came";

  list->SetFocus(1999, /*isImmediate=*/true, 0.5f);
  EXPECT_EQ(shown(list), "1997 1998 1999 ");
  list->SetFocus(0, false, 0.5f);
  wait(5);
  EXPECT_EQ(shown(list), "0 1 2 ");
  EXPECT_TRUE(std::all_of(rows.begin(), rows.end(), [](auto& row) { return bool(row); }));
  EXPECT_EQ(list->ListItem().size(), 6u);
}

TEST_F(Lists, RecycleWholeLines) {
  count = 100;
  FList* list = make("Vertical", R"(, "mItemSize": [120, 90])");
  list->UpdateList();
  ASSERT_EQ(list->ColumnCount, 3);
  told();
  list->SetFocus(12, true, 0.5f);
  EXPECT_EQ(told(), "18 19 20 21 22 23 ") << "two lines went from the top to the end";
  EXPECT_EQ(list->ListItem().front().mIndex, 6);
  // Rows 0 and 4 hold items 6 and 10, one column and one line apart: 120 + 10 across and 90 + 10
  // down.
  const Vec3 first = list->ListItem()[0].mGameObject->position(),
             next = list->ListItem()[4].mGameObject->position();
  EXPECT_EQ(next.xy() - first.xy(), (Vec2{130, -100}));
  // The first 99 items fill 33 lines, which leaves item 99 alone in the last. Rows are kept in
  // whole lines, so one follows it and must be switched off.
  list->SetFocus(99, true, 0.5f);
  const auto last = std::find_if(list->ListItem().begin(), list->ListItem().end(),
                                 [](const CListViewItem& row) { return row.mIndex == 99; });
  ASSERT_NE(last, list->ListItem().end());
  EXPECT_TRUE(last->mGameObject->activeSelf());
  EXPECT_FALSE((last + 1)->mGameObject->activeSelf()) << "the last line is a short one";
}

TEST_F(Lists, BringItemsIntoView) {
  struct Case {
    std::string_view movement;
    int32_t count, index;
    float clip;
    float moved;
  };
  // Item 7 starts at 7 * 100 = 700. The end of 20 items is 1990 - 300 = 1690, and a clip of 0.5
  // adds half the gap of 10. Indexes outside the list, and lists that fit the window, stay at the
  // start.
  const Case cases[] = {
      {"Vertical", 20, 0, 0.5f, 5},     {"Vertical", 20, 1, 0.5f, 100},  {"Vertical", 20, 7, 0.5f, 700},
      {"Vertical", 20, 19, 0.5f, 1695}, {"Vertical", 20, 19, 1, 1690},   {"Vertical", 20, 20, 0.5f, 5},
      {"Vertical", 20, -1, 0.5f, 5},    {"Vertical", 2, 1, 0.5f, 5},     {"Horizontal", 60, 0, 0.5f, -5},
      {"Horizontal", 60, 9, 0.5f, 300}, {"Horizontal", 60, 59, 1, 1595},
  };
  for (const Case& c : cases) {
    count = c.count;
    FList* list = make(c.movement);
    list->UpdateList();
    list->SetFocus(c.index, true, c.clip);
    EXPECT_NEAR(moved(list), c.moved, 0.01f) << c.movement << " " << c.index << " " << c.clip;
    if (c.index >= 0 && c.index < c.count) {
      // The spaces keep index 1 from being found inside 19.
      EXPECT_NE((" " + shown(list)).find(fillIn(" {0} ", c.index)), std::string::npos) << c.index;
    }
  }
}

TEST_F(Lists, KeepTheirPlace) {
  count = 40;
  FList* list = make();
  list->UpdateList();
  list->SetFocus(20, true, 0.5f);
  const float place = moved(list);
  // Saved before the update, because UpdateList goes back to the top.
  list->SaveCurrentFocus();
  list->UpdateList();
  EXPECT_EQ(shown(list), "0 1 2 ");
  list->LoadSavedFocus();
  EXPECT_EQ(moved(list), place);
  EXPECT_EQ(shown(list), "20 21 22 ");

  list->SetFocus(39, true, 0.5f);
  // Two items vanish while the window stands at the end. Refresh has to pull it back, which takes
  // some frames.
  count = 38;
  list->Refresh();
  wait(2);
  EXPECT_EQ(shown(list), "35 36 37 ") << "no room behind the last one";

  // This focus brings the item in at the bottom of the window, so 5 shows 3, 4 and 5.
  list->OnlyVerticalSetFocus(5);
  wait(2);
  EXPECT_EQ(shown(list), "3 4 5 ");
  count = 2;
  list->UpdateList();
  list->OnlyVerticalSetFocus(1);
  wait(2);
  EXPECT_EQ(shown(list), "0 1 ");
}

TEST_F(Lists, MayBeBuiltAnewByTheirOwnRows) {
  count = 30;
  FList* list = make();
  int32_t rebuilds = 1;
  list->EventUpdate = Callback<void(int32_t, SceneObject*)>::unowned([&](int32_t index, SceneObject* row) {
    EXPECT_TRUE(row);
    // The nested UpdateList fills item 2 again. The counter, 1 at first and 0 by then, ends the
    // recursion after one rebuild.
    if (index != 2 || rebuilds-- <= 0) return;
    count = 3;
    list->UpdateList();
  });
  list->UpdateList();
  EXPECT_EQ(shown(list), "0 1 2 ");
  EXPECT_EQ(list->ListItem().size(), 6u);

  // While it is recycled, and by a row that ends the whole list.
  count = 30;
  list->UpdateList();
  bool isRebuilt = false, ends = false;
  list->EventUpdate = Callback<void(int32_t, SceneObject*)>::unowned([&](int32_t index, SceneObject*) {
    // Item 8 is not among the first six, so it is filled during recycling. The rebuild from inside
    // starts over at item 0, and the interrupted move must not carry on with the old rows.
    if (index == 8 && !std::exchange(isRebuilt, true)) list->UpdateList();
    // Destroys the list halfway through its own fill, so UpdateList has to stop without touching
    // it further.
    if (index == 4 && ends) destroy(list->object());
  });
  list->SetFocus(6, true, 0.5f);
  EXPECT_EQ(list->ListItem().front().mIndex, 0);
  ends = true;
  list->UpdateList();
  EXPECT_FALSE(list->isAlive());
}

TEST_F(Lists, TellWhereTheyAre) {
  count = 20;
  FList* list = make("Vertical", R"(, "mScrollbar": "Bar", "mUpArrowSp": "Up", "mDownArrowSp": "Down")");
  struct Case {
    int32_t index;
    bool up, down;
    float value;
  };
  list->UpdateList();
  // Item 9 stands at 900 of the 1690 that the window can move, which gives 0.53. Each arrow shows
  // only while there is something left in its direction.
  for (const Case& c : {Case{0, false, true, 0}, {9, true, true, 0.53f}, {19, true, false, 1}}) {
    list->SetFocus(c.index, true, 0.5f);
    EXPECT_EQ(list->mUpArrowSp->object()->activeSelf(), c.up) << c.index;
    EXPECT_EQ(list->mDownArrowSp->object()->activeSelf(), c.down) << c.index;
    EXPECT_NEAR(list->Scrollbar->value(), c.value, 0.01f) << c.index;
    EXPECT_NEAR(list->Scrollbar->size(), 300.0f / 1990, 0.01f) << c.index;
  }
  // Three rows take 290 of the 300 units, so there is nothing to scroll and the bar and both
  // arrows go away.
  count = 3;
  list->UpdateList();
  frame();
  EXPECT_FALSE(list->Scrollbar->object()->activeSelf());
  EXPECT_FALSE(list->mUpArrowSp->object()->activeSelf() || list->mDownArrowSp->object()->activeSelf());
}

TEST_F(Lists, ThatShowEverythingStandStill) {
  FList* list = make("Horizontal");
  // The count goes up, down and up again, so scrolling must be switched off as well as on.
  for (const int32_t items : {4, 5, 4, 40}) {
    count = items;
    list->UpdateList();
    list->HorizontalScrollViewCheck();
    EXPECT_EQ(list->ScrollView->enabled(), items > 4) << items;
  }
}

TEST_F(Lists, ReachTheBottomOfTheScreen) {
  FList* list = make("Vertical", R"(, "mBottomFixing": true, "mBottomBlank": 40)");
  list->object()->setPosition({-100, 20});
  list->InitBottomFixing();
  // The window is 300 high around y = 20, so its top is at 170. The height grows to 510 and the
  // centre moves to 170 - 255 = -85, which keeps that top edge in place.
  EXPECT_EQ(list->Panel->baseClip().height, 720 - 170 - 40);
  EXPECT_EQ(list->object()->position(), Vec3(-100, 170 - 510 / 2));
}

}  // namespace
