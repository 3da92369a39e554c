#pragma once
// Grid: lays out the shown children of its object in the middle of cells, in their order.

#include "engine/object/component.h"
#include "engine/ui/widget.h"

namespace engine {

class Grid : public Component {
  CLASS(Grid, Component)

  bool vertical = false;         // fills downward first
  int32_t perLine = 0;           // cells of a line; 0: one endless line
  Vec2 cell{100, 100};           // UI units
  Pivot pivot = Pivot::TopLeft;  // which point of the whole lies at the object
  bool hideInactive = true;      // hidden children take no cell
  FIELDS(vertical, perLine, cell, pivot, hideInactive)

  void reposition();
  void onStarted() override { reposition(); }
};

}  // namespace engine
