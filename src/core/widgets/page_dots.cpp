/*
 * Keeps a row of copied dots as long as the number of pages, and works out which page a dragged
 * list has come to. Place fills the list that Of and PageOf read, so a page is simply an index
 * into it, from 0.
 */
#include "core/widgets/page_dots.h"

#include <cmath>

void PageDots::Place(SceneObject* sample, int32_t pages, float gap, float y) {
  if (!sample) return;
  // Surplus dots go from the front, so those that stay move down to lower pages.
  for (; Count() > pages; dots_.erase(dots_.begin())) destroy(dots_.front().get());
  while (Count() < pages) dots_.push_back(instantiate(sample, sample->parent(), true));
  sample->setActive(false);

  const Widget* shape = sample->get<Widget>();
  const float step = (shape ? static_cast<float>(shape->width()) : 0) + gap;
  // Centres the row on x 0: three pages with a step of 20 begin at -20 and end at 20.
  const float first = step * 0.5f * static_cast<float>(1 - pages);
  for (int32_t i = 0; i < pages; ++i) Of(i)->setPosition({first + step * static_cast<float>(i), y, 1});
}

SceneObject* PageDots::Of(int32_t page) const {
  return page >= 0 && page < Count() ? dots_[static_cast<size_t>(page)].get() : nullptr;
}

int32_t PageDots::PageOf(const SceneObject* dot) const {
  const auto found = std::find(dots_.begin(), dots_.end(), dot);
  return dot && found != dots_.end() ? static_cast<int32_t>(found - dots_.begin()) : -1;
}

int32_t DraggedPage(const FList& list) {
  const Widget* page = list.TargetItem ? list.TargetItem->get<Widget>() : nullptr;
  const float width = page ? static_cast<float>(page->width()) + list.Padding.x : 0;
  const float x = list.ScrollView ? list.ScrollView->object()->position().x : 0;
  if (width <= 0 || x >= 0) return 0;
  // A list dragged left has a negative x. With pages 300 wide, -460 gives 1.53, which rounds to
  // page 2.
  return std::clamp(toInt(std::nearbyint(-x / width)), 0, std::max(list.TotalItemCount() - 1, 0));
}
