#pragma once
// PageDots: the row of dots below something that is leafed through, one for each page.
//
//   dots_.Place(kReleaseCircle, pages, kCircleInterval, kSelectCircle->position().y);
//   if (const SceneObject* dot = dots_.Of(page)) kSelectCircle->setPosition(dot->position());

#include "core/prelude.h"
#include "core/widgets/FList.h"

class PageDots {
 public:
  // Copies of `sample` beside it, in a row around x 0; those that are there stay. The sample is hidden.
  void Place(SceneObject* sample, int32_t pages, float gap, float y);

  int32_t Count() const { return static_cast<int32_t>(dots_.size()); }
  SceneObject* Of(int32_t page) const;           // null for a page that isn't there
  int32_t PageOf(const SceneObject* dot) const;  // -1 for another object

 private:
  std::vector<Ref<SceneObject>> dots_;
};

// The page next to the window's middle while a finger moves a horizontal list, whose rows are pages.
int32_t DraggedPage(const FList& list);
