/*
 * Builds a pool of rows and moves it along a longer list. UpdateList() drops the old rows, puts
 * the panel back, measures the cells, makes the rows and fills them through EventUpdate. Later a
 * moved clip region or a new frame leads to Recycle(), which takes lines from one end of mListItem
 * to the other and gives them new indexes. Filling stands guard while callbacks run, and pools_
 * tells it whether its rows still exist. The focus methods work out where the window should be and
 * shift the panel the opposite way.
 */
#include "core/widgets/FList.h"

#include "core/util/scene_objects.h"
#include "engine/ui/pointer.h"
#include "engine/ui/root.h"

REGISTER_CLASS(FList)

static constexpr float kSpringStrength = 8;

// A row without any widget has no size; it still gets a cell.
static int32_t cellsIn(float room, float pitch) {
  // A window of 400 holds three cells of 120. A cell larger than the window still counts as one,
  // so no line is ever empty.
  return pitch > 0 ? std::max(toInt(std::floor(room / pitch)), 1) : 1;
}

void FList::Initialize() {
  if (Panel) Panel->clipMoved = Callback<void()>(this, &FList::OnMove);
}

// --- Measures

FList::Way FList::way() const {
  // Without a scroll view the list counts as vertical. Other movements than the two straight ones
  // give None, for which sizes are 0 and nothing is recycled.
  if (!ScrollView || ScrollView->movement == Movement::Vertical) return Way::Down;
  return ScrollView->movement == Movement::Horizontal ? Way::Right : Way::None;
}

Vec2 FList::TotalItemSize() const {
  return {ItemSize.x * mTargetItemScale.x + Padding.x, ItemSize.y * mTargetItemScale.y + Padding.y};
}

float FList::ContentsSize() const {
  if (way() == Way::None) return 0;
  // A line that is partly filled counts in full: 10 items at 3 a line make 4 lines. With a pitch
  // of 110 and a padding of 10 that is 430 in a vertical list, where the last padding is taken
  // off, and 440 in a horizontal one.
  const float lines = std::ceil(static_cast<float>(TotalItemCount()) / static_cast<float>(cellsPerLine()));
  return extent(TotalItemSize()) * lines - (way() == Way::Down ? Padding.y : 0);
}

float FList::ViewSize() const { return Panel && way() != Way::None ? extent(Panel->viewSize()) : 0; }

float FList::windowCenter() const {
  // Panel must be set here and in windowSize(), so callers check it before they ask for a centre.
  const engine::Panel::Region window = Panel->finalClip();
  return forward({window.x, window.y});
}

float FList::windowSize() const {
  const engine::Panel::Region window = Panel->finalClip();
  return extent({window.width, window.height});
}

Vec2 FList::placeOf(int32_t index) const {
  const Vec2 pitch = TotalItemSize();
  const auto line = static_cast<float>(index / cellsPerLine()),
             cell = static_cast<float>(index % cellsPerLine());
  return way() == Way::Right ? mInitPosition + Vec2{pitch.x * line, -pitch.y * cell}
                             : mInitPosition + Vec2{pitch.x * cell, -pitch.y * line};
}

// --- Building

void FList::UpdateList() {
  // Counted up before the rows go, so that a Filling further up the call stack learns that its
  // rows are gone. The pool is also emptied before the first row is destroyed.
  ++pools_;
  for (const CListViewItem& row : std::exchange(mListItem, {})) destroy(row.mGameObject);
  if (Panel) Panel->refreshAnchors();
  PreInit();
  if (!Panel || !TargetItem) return;
  TargetItem->setActive(false);
  // PreInit() has to come first, since the pitch depends on the template's scale that it reads.
  Measure();
  AddRows();
  Reset();
  UpdateScrollBars();
}

void FList::PreInit() {
  if (!Panel || !ScrollView) return;
  // Position and clip offset belong together: reset just one of them, and the window would no
  // longer stand at the start of the contents.
  Panel->object()->setPosition({});
  Panel->setClipOffset({});
  ScrollView->resetPosition();  // and stands still
  ScrollView->dragOnlyWhenLarger = true;
  if (TargetItem) mTargetItemScale = TargetItem->scale().xy();
}

void FList::Measure() {
  const engine::Panel::Region& view = Panel->baseClip();
  // Measured in the template's own space, so without its scale, which TotalItemSize() multiplies
  // in. A size once found is kept for later builds.
  if (ItemSize == Vec2{})
    ItemSize = widgetBounds(*TargetItem, *TargetItem, /*withInactive=*/true).size().xy();
  const Vec2 pitch = TotalItemSize();
  ColumnCount = cellsIn(view.width, pitch.x);
  RowCount = cellsIn(view.height, pitch.y);
  if (way() == Way::Right) {
    // The places come from the lines that fit, so the spare lines are added to the count only
    // afterwards. Otherwise they would shift the first cell.
    mInitPosition = {pitch.x * 0.5f - view.width * 0.5f, pitch.y * static_cast<float>(RowCount - 1) * 0.5f};
    mBound = (view.width + Padding.x) * -0.5f;
    ColumnCount += AddRowOrColumn;
  } else {
    mInitPosition = {pitch.x * static_cast<float>(ColumnCount - 1) * -0.5f,
                     view.height * 0.5f - pitch.y * 0.5f};
    // The first item's upper edge, measured forward. With a view height of 400, a pitch of 100 and
    // a padding of 10, the first centre is at -150 and the item is 90 high, which gives -195.
    mBound = (view.height - Padding.y) * -0.5f;
    if (way() == Way::Down) RowCount += AddRowOrColumn;
  }
}

void FList::AddRows() {
  // The pool's size doesn't depend on the number of items. Rows without an item are hidden by
  // ShowItem().
  for (int32_t i = 0; i < MaxItemCount(); ++i) {
    // The copy stays inactive until its layer and transform are set.
    SceneObject* row = instantiate(TargetItem, Panel->object(), /*active=*/false);
    if (!row) return;
    Utility::ChangeLayersRecursively(row, Panel->object()->layer());
    Utility::InitTransform(row);
    row->setActive(true);
    mListItem.push_back({i, row});
  }
}

// --- Filling rows

// Stands around callbacks. They may move the list, which must not take rows from under them, and may build it
// anew or end it; then the rows of before are gone.
class FList::Filling {
 public:
  explicit Filling(FList& list)
      : list_(list), pool_(list.pools_), wasFilling_(std::exchange(list.isFilling_, true)) {}
  // Fillings nest. An inner one puts back true, and the outermost one puts back false.
  ~Filling() { list_.isFilling_ = wasFilling_; }
  bool hasRows() const { return list_.isAlive() && list_.pools_ == pool_; }

 private:
  FList& list_;
  const uint32_t pool_;
  const bool wasFilling_;
};

// False when a visit built the list anew.
template <class Visit>
bool FList::ForEachRow(Visit&& visit) {
  const Filling filling(*this);
  // hasRows() is asked before mListItem is touched, as the visit before may have ended the list or
  // replaced its rows.
  for (size_t i = 0; filling.hasRows() && i < mListItem.size(); ++i) visit(mListItem[i]);
  return filling.hasRows();
}

void FList::Reset() {
  int32_t index = 0;
  const bool isFilled = ForEachRow([&](CListViewItem& row) { ShowItem(row, index++); });
  if (isFilled && ScrollView) ScrollView->resetPosition();
}

void FList::ShowItem(CListViewItem& row, int32_t index) {
  row.mIndex = index;
  // The callback may rebuild the list, after which the reference to the row is no longer valid.
  // From here on the code uses this object alone.
  const Ref<SceneObject> object = row.mGameObject;
  if (!object) return;
  object->name = toText(index);
  object->setPosition(placeOf(index));
  const bool hasItem = index < TotalItemCount();
  if (hasItem) EventUpdate(index, object);
  // Shown after it is filled, so it doesn't appear with the contents of another item. The callback
  // may have destroyed the object, hence the second check.
  if (object) object->setActive(hasItem);
}

void FList::RefreshNotMove() {
  // The row is passed by value, because the callback may replace the pool while its members are
  // still in use. Rows past the last item are neither filled nor hidden here.
  ForEachRow([this](CListViewItem row) {
    if (row.mIndex < TotalItemCount()) EventUpdate(row.mIndex, row.mGameObject);
  });
  UpdateScrollBars();
}

void FList::RefreshNotMoveAllItem() {
  ForEachRow([this](CListViewItem row) {
    if (row.mGameObject) row.mGameObject->setActive(row.mIndex < TotalItemCount());
    // Rows past the end are filled too, so here EventUpdate gets indexes from TotalItemCount()
    // upward and has to cope with them.
    EventUpdate(row.mIndex, row.mGameObject);
  });
  UpdateScrollBars();
}

void FList::SetListInactive() {
  // The loop runs over a copy, so a change of mListItem on the way doesn't upset it.
  for (const CListViewItem& row : std::deque<CListViewItem>(mListItem))
    if (row.mGameObject) row.mGameObject->setActive(false);
}

// --- Recycling

void FList::OnMove() {
  Recycle();
  UpdateScrollBars();
}

void FList::Recycle() {
  // A callback that moves the list comes back here through OnMove(). The flag stops it, or the
  // pool would be reordered in the middle of a pass.
  if (isFilling_ || !EventUpdate || !EventGetItemCount || mListItem.empty() || !Panel || way() == Way::None)
    return;
  const Filling filling(*this);
  RecycleLines(1);
  if (filling.hasRows()) RecycleLines(-1);
  if (filling.hasRows()) ShowArrows();
}

// Moves lines that are more than half a pool away from the window's centre from one end of the pool to the
// other: forward with direction 1, back with -1.
void FList::RecycleLines(int32_t direction) {
  const Filling filling(*this);
  const bool isForward = direction > 0;
  const int32_t count = TotalItemCount(), pool = static_cast<int32_t>(mListItem.size());
  const float center = windowCenter();
  // Half the length of the pool. With 21 rows, 3 a line and a pitch of 100 it is 350. If the
  // window's centre is at 250, a first line at -150 is 400 behind and moves to 550. There it is
  // 300 ahead, so the pass back leaves it alone.
  const float half = extent(TotalItemSize()) * static_cast<float>(pool / cellsPerLine()) * 0.5f;
  while (true) {
    for (int32_t cell = 0; cell < cellsPerLine(); ++cell) {
      const CListViewItem row = isForward ? mListItem.front() : mListItem.back();
      const float ahead = (forward(placeOf(row.mIndex)) - center) * static_cast<float>(direction);
      // Asked at the first cell of a line only, so that a line moves as a whole.
      if (cell == 0 && ahead >= -half) return;
      const int32_t index = row.mIndex + pool * direction;
      // Forward, the last line may be a short one.
      if (isForward ? cell == 0 && index >= count : index < 0 || index >= count) return;
      // The pool is reordered before the callback runs, which keeps the indexes rising from front
      // to back.
      if (isForward) {
        mListItem.pop_front();
        mListItem.push_back(row);
      } else {
        mListItem.pop_back();
        mListItem.push_front(row);
      }
      ShowItem(isForward ? mListItem.back() : mListItem.front(), index);
      // After the callback the members may belong to a new pool, while count and pool still
      // describe the old one.
      if (!filling.hasRows()) return;
      if (ScrollView) ScrollView->invalidateBounds();
    }
  }
}

// --- Arrows and scroll bar

void FList::ShowArrows() {
  // The way gone since the start, where the clip offset is 0. The upper arrow also needs toInt()
  // to give at least one item for it, so a slight pull doesn't show it.
  const float moved = forward(Panel->clipOffset());
  const bool isShown = IsScroll() && (way() == Way::Right || Panel->object()->activeSelf());
  setActive(mDownArrowSp, isShown && moved < lastCenter());
  setActive(mUpArrowSp, isShown && moved > 0 && toInt(moved / extent(ItemSize)) != 0);
}

void FList::UpdateScrollArrow(int32_t realIndex) {
  const int32_t count = TotalItemCount();
  // A list that fills the pool goes by the index alone: with 30 items, index 10 shows the lower
  // arrow and index 29 the upper one. A shorter list goes by the sign of the index and by whether
  // the panel has moved by an item.
  const bool isLong = count >= MaxItemCount(), isAtEnd = realIndex >= count - 1;
  const bool isMoved = Panel && std::abs(Panel->clipOffset().y) >= ItemSize.y;
  setActive(mDownArrowSp, IsScroll() && (isLong ? !isAtEnd : realIndex < 0 && !isMoved));
  setActive(mUpArrowSp, IsScroll() && (isLong ? isAtEnd : realIndex >= 0 || isMoved));
}

void FList::UpdateScrollArrow() {
  const int32_t last = TotalItemCount() - 1;
  // Looks for the last item in the whole pool, spare lines included, and not just in the window.
  const bool showsLast = std::any_of(mListItem.begin(), mListItem.end(), [last](const CListViewItem& row) {
    return row.mIndex == last && row.mGameObject && row.mGameObject->activeSelf();
  });
  setActive(mDownArrowSp, last >= 0 && !showsLast);
}

void FList::UpdateScrollBars() {
  if (!Scrollbar) return;
  const float contents = ContentsSize();
  setActive(Scrollbar, IsScroll());
  if (!Panel || way() == Way::None || contents <= 0) return;

  const int32_t size = roundHalfEven(windowSize());
  float half = static_cast<float>(size - size % 2) * 0.5f;
  if (Panel->clips()) half -= extent(Panel->clipSoftness());
  // The hidden lengths on both sides. With contents of 1000 from -200 on, half a window of 200 and
  // the centre at 100, they are 100 and 500. As shares that is 0.1 and 0.5, so the bar stands at
  // 0.1 / 0.6 and has the size 0.4.
  float before = windowCenter() - half - mBound;
  float behind = mBound + contents - windowCenter() - half;
  const bool isLonger = contents > 2 * half;
  before = clamp01((isLonger ? before : -before) / contents);
  behind = clamp01((isLonger ? behind : -behind) / contents);
  const float sum = before + behind;
  // Set without a notification, since the bar follows the list here and must not drive it. When
  // next to nothing is hidden, a fixed end avoids a division by zero.
  Scrollbar->set(sum > 0.001f ? before / sum : way() == Way::Right ? 1.0f : 0.0f, /*notify=*/false);
  Scrollbar->setSize(1 - (isLonger ? sum : clamp01(before / contents) + clamp01(behind / contents)));
}

// --- Moving

void FList::SpringTo(Vec2 position) {
  if (ScrollView) ScrollView->springTo(position, kSpringStrength);
}

void FList::MoveWindow(float distance, bool isImmediate) {
  // Panel and clip offset move by the same amount in opposite directions, so the window stays in
  // place while the contents pass below it. A distance of 50 in a vertical list lifts the panel by
  // 50 and lowers the offset by 50.
  const Vec2 way = fromForward(distance);
  const Vec2 position = Panel->object()->position().xy() - way;
  if (!isImmediate) return SpringTo(position);
  Panel->object()->setPosition(position);
  Panel->setClipOffset(Panel->clipOffset() + way);
}

void FList::Refresh() {
  RefreshNotMove();
  if (!Panel || way() == Way::None) return;
  const float half = windowSize() * 0.5f, center = windowCenter();
  // Within half a window of the last stop the list springs right to that stop. The larger of the
  // two centres keeps a short list at its start.
  const bool isNearEnd = center + half > lastCenter();
  MoveWindow(isNearEnd ? std::max(lastCenter(), firstCenter()) - center : 0, /*isImmediate=*/false);
}

void FList::SetFocus(int32_t index, bool isImmediate, float clipValue) {
  if (index < 0 || index >= TotalItemCount() || !Panel || way() == Way::None) return;
  const int32_t line = index / cellsPerLine();
  const float shift = line != 0 ? mBound : 0;
  const float item = mBound + extent(TotalItemSize()) * static_cast<float>(line) - shift;
  const float end = mBound + ContentsSize() - windowSize() * clipValue - shift;
  const float wanted = std::min(std::max(item, firstCenter()), end);
  // A short list stays at its start, and there is no room behind the last item.
  const float target = std::max(std::min(wanted, lastCenter()), firstCenter());
  MoveWindow(target - windowCenter(), isImmediate);
}

void FList::OnlyHorizontalSetFocus(int32_t index, int32_t verticalCount, bool middle) {
  if (!Panel || way() != Way::Right || verticalCount <= 0) return;
  int32_t column = std::min(index, TotalItemCount() - 1) / verticalCount;
  // Goes back by half of the columns that fit. A pool of 24 with 3 a column has 8 columns, 5
  // without the spare ones, so column 10 starts the view at column 8.
  if (middle) column -= (static_cast<int32_t>(mListItem.size()) / verticalCount - AddRowOrColumn) / 2;
  const float start = TotalItemSize().x * static_cast<float>(std::max(column, 0));
  SpringTo({-std::max(std::min(lastCenter(), start), 0.0f), 0});
}

void FList::OnlyVerticalSetFocus(int32_t index) {
  if (!Panel || way() != Way::Down) return;
  const float pitch = TotalItemSize().y;
  // Puts the item into the last full line, taking the index as a line number. With a window of 400
  // and a pitch of 100 this is 3, so index 10 starts the view at 700, the place of item 7.
  const int32_t visible = toInt(windowSize() / pitch) - 1;
  const float start = pitch * static_cast<float>(std::max(index - visible, 0));
  SpringTo({0, std::max(std::min(ContentsSize() - windowSize(), start), 0.0f)});
}

void FList::SaveCurrentFocus() {
  if (!Panel) return;
  mSavedLocalPosition = Panel->object()->position();
  mSavedClipOffset = Panel->clipOffset();
}

void FList::LoadSavedFocus() {
  if (!Panel) return;
  Panel->object()->setPosition(mSavedLocalPosition);
  Panel->setClipOffset(mSavedClipOffset);
  if (way() == Way::None) return;
  // If the last centre is now 295 and the saved one was 495, the window goes back by 200 at once.
  const float beyondEnd = windowCenter() - std::max(lastCenter(), firstCenter());  // fewer items than before
  if (beyondEnd > 0) MoveWindow(-beyondEnd, /*isImmediate=*/true);
}

void FList::ScrollPositionSet() {
  if (object()->activeSelf()) start(DeleyScrollSet());
}

Routine FList::DeleyScrollSet() {
  co_await nextFrame();
  if (ScrollView) ScrollView->resetPosition();
}

void FList::HorizontalScrollViewCheck() {
  // With 8 columns, 3 of them spare, 5 fit, so dragging is possible from 6 items on. ScrollView
  // must be set if the list is horizontal, which way() already implies.
  if (way() == Way::Right) ScrollView->setEnabled(ColumnCount - AddRowOrColumn < TotalItemCount());
}

void FList::InitBottomFixing() {
  const UIRoot* root = UIRoot::of(*object());
  if (!BottomFixing || !Panel || !root) return;
  const engine::Panel::Region clip = Panel->baseClip();
  const Vec3 position = object()->position();
  // The upper edge stays and the lower one moves. With a root height of 720, a clip height of 400,
  // a position of 50 and a blank of 20, the edge is at 250, the new height 450 and the new
  // position 25. Measure() reads this clip region, so the rows fit the new height only if
  // UpdateList() runs afterwards.
  const float top = clip.height * 0.5f + position.y;
  const float height =
      static_cast<float>(root->activeHeight()) - std::abs(top) - static_cast<float>(BottomBlank);
  Panel->setBaseClip({0, 0, clip.width, height});
  object()->setPosition({position.x, top - height * 0.5f, position.z});
  const SceneObject* back = object()->child("DragBack");
  if (TouchArea* area = back ? back->get<TouchArea>() : nullptr) area->size.y = height;
}
