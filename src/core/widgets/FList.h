#pragma once
// FList: shows any number of items with a small pool of rows. While the list moves, the rows that leave its
// window on one side go to the other and are filled with the items that belong there.
//
// The screen that owns it sets both callbacks when it is created, calls UpdateList() when it shows its data,
// and RefreshNotMove() after a change that keeps the number of items. A vertical list has ColumnCount cells a
// line and moves up and down, a horizontal one RowCount cells a line and moves sideways. Sizes are UI units.
// Its panel lies below it at the origin. A row's object is called like its item's index.
//
// A row's callback may get an index past the end, may rebuild the very list that calls it, and must not
// remember a row for an item: rows are used again.

#include <deque>

#include "core/prelude.h"
#include "engine/ui/panel.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "engine/ui/sprite.h"

struct CListViewItem {
  int32_t mIndex = 0;  // of the item that the row shows
  Ref<SceneObject> mGameObject;
};

class FList : public Component {
  CLASS(FList, Component)

  // --- Set by the template
  Vec2 ItemSize;                // (0, 0): that of the row's widgets
  Vec2 Padding;                 // free between two cells
  Ref<SceneObject> TargetItem;  // copied for every row, itself hidden
  Ref<engine::Panel> Panel;     // its clip region is the window
  Ref<engine::ScrollView> ScrollView;
  Ref<ScrollBar> Scrollbar;    // shows how far the list is; may be missing
  int32_t AddRowOrColumn = 3;  // lines of the pool beyond those that fit into the window
  bool BottomFixing = false;   // InitBottomFixing() stretches the window down to the bottom of the screen,
  int32_t BottomBlank = 0;     // but for so much
  Ref<Sprite> mUpArrowSp;      // shown while there is something before the window; may be missing
  Ref<Sprite> mDownArrowSp;    // the same behind it
  FIELDS((ItemSize, "mItemSize"), (Padding, "mPadding"), (TargetItem, "mTargetItem"), (Panel, "mPanel"),
         (ScrollView, "mScrollView"), (Scrollbar, "mScrollbar"), (AddRowOrColumn, "mAddRowOrColumn"),
         (BottomFixing, "mBottomFixing"), (BottomBlank, "mBottomBlank"), mUpArrowSp, mDownArrowSp)

  // --- Set by the screen
  Callback<void(int32_t index, SceneObject* row)> EventUpdate;
  Callback<int32_t()> EventGetItemCount;

  // --- Contents
  void UpdateList();             // builds the rows anew, fills them and goes to the start
  void RefreshNotMove();         // fills the rows that have an item
  void RefreshNotMoveAllItem();  // shows those that have an item, and fills all of them
  void Refresh();                // RefreshNotMove(), and leaves no room behind the last item
  void SetListInactive();
  void InitBottomFixing();

  // --- Moving; nothing for an item that isn't there
  void SetFocus(int32_t index, bool isImmediate, float clipValue);  // screens pass 0.5
  void OnlyHorizontalSetFocus(int32_t index, int32_t verticalCount, bool middle);
  void OnlyVerticalSetFocus(int32_t index);
  void SaveCurrentFocus();
  void LoadSavedFocus();
  void ScrollPositionSet();          // the rows to the window's begin, once the next frame has laid them out
  void HorizontalScrollViewCheck();  // a horizontal list can only be dragged while it has more than it shows

  // --- State
  int32_t RowCount = 0;  // of the pool; 0 until it is built
  int32_t ColumnCount = 0;
  const std::deque<CListViewItem>& ListItem() const { return mListItem; }
  Vec2 ItemScale() const { return mTargetItemScale; }
  Vec2 TotalItemSize() const;  // from one cell to the next
  int32_t TotalItemCount() const { return EventGetItemCount(); }
  int32_t MaxItemCount() const { return RowCount * ColumnCount; }
  float ContentsSize() const;  // along the way that it moves, as the next one
  float ViewSize() const;
  bool IsScroll() const { return ViewSize() < ContentsSize(); }

  // For screens that drive the arrows themselves
  void UpdateScrollArrow(int32_t realIndex);
  void UpdateScrollArrow();

  void onCreated() override { Initialize(); }
  void onShown() override { UpdateDisplay(); }
  void onFrame() override { Recycle(); }

 protected:
  virtual void Initialize();
  virtual void UpdateDisplay() {}

 private:
  // Places along the way that the list moves are measured forward: downward in a vertical list, to the right
  // in a horizontal one. So one set of rules serves both. All are in the panel's space.
  enum class Way { Down, Right, None };
  Way way() const;
  float forward(Vec2 point) const { return way() == Way::Right ? point.x : -point.y; }
  Vec2 fromForward(float distance) const {
    return way() == Way::Right ? Vec2{distance, 0} : Vec2{0, -distance};
  }
  float extent(Vec2 size) const { return way() == Way::Right ? size.x : size.y; }
  int32_t cellsPerLine() const { return std::max(way() == Way::Right ? RowCount : ColumnCount, 1); }
  Vec2 placeOf(int32_t index) const;
  float windowCenter() const;
  float windowSize() const;
  // The centres of the window that show the first item at its begin, and the last one at its end.
  float firstCenter() const { return mBound + windowSize() * 0.5f; }
  float lastCenter() const { return mBound + ContentsSize() - windowSize() * 0.5f; }

  void Measure();
  void AddRows();
  void PreInit();
  void Reset();
  template <class Visit>
  bool ForEachRow(Visit&& visit);
  void ShowItem(CListViewItem& row, int32_t index);
  void Recycle();
  void RecycleLines(int32_t direction);
  void OnMove();
  void ShowArrows();
  void UpdateScrollBars();
  void SpringTo(Vec2 position);
  void MoveWindow(float distance, bool isImmediate);
  Routine DeleyScrollSet();

  class Filling;
  std::deque<CListViewItem> mListItem;  // with rising indexes
  Vec2 mInitPosition{1, 1};             // of the first cell
  float mBound = 0;                     // where the contents begin
  Vec2 mTargetItemScale{1, 1};
  Vec3 mSavedLocalPosition;
  Vec2 mSavedClipOffset;
  uint32_t pools_ = 0;      // built so far
  bool isFilling_ = false;  // a callback runs, which may move the list
};
