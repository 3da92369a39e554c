/*
 * Places children in rows or columns of equal cells, counted from the upper left, around a pivot
 * of the whole.
 */
#include "engine/ui/grid.h"

namespace engine {

REGISTER_CLASS(Grid)

void Grid::reposition() {
  std::vector<SceneObject*> cells;
  for (size_t i = 0; i < object()->childCount(); ++i)
    if (SceneObject* child = object()->childAt(i); child->activeSelf() || !hideInactive)
      cells.push_back(child);

  const auto count = static_cast<int32_t>(cells.size());
  // Seven children with perLine 3 make (7 + 2) / 3 = 3 lines; two children make a line of just 2,
  // so that the pivot refers to the cells in use.
  const int32_t along = perLine > 0 ? std::min(perLine, count) : count;
  const int32_t lines = along > 0 ? (count + along - 1) / along : 0;
  const Vec2 whole{cell.x * static_cast<float>(vertical ? lines : along),
                   cell.y * static_cast<float>(vertical ? along : lines)};
  const Vec2 part = pointOf(pivot);
  for (int32_t i = 0; i < count; ++i) {
    const auto column = static_cast<float>(vertical ? i / along : i % along);
    const auto row = static_cast<float>(vertical ? i % along : i / along);
    SceneObject& child = *cells[static_cast<size_t>(i)];
    child.setPosition({cell.x * (column + 0.5f) - whole.x * part.x,
                       whole.y * (1 - part.y) - cell.y * (row + 0.5f), child.position().z});
  }
}

}  // namespace engine
