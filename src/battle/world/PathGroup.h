#pragma once
// PathGroup: a line of places through a level, for characters that walk by themselves. They come in at the
// nearest one and follow it to its end. Its points are its child objects, in their order.

#include <vector>

#include "core/prelude.h"

class PathGroup : public Component {
  CLASS(PathGroup, Component)
  std::vector<Vec3> Points() const;

  // From the nearest point of all groups to the end of that group; empty without any.
  static std::vector<Vec3> From(const std::vector<Ref<PathGroup>>& groups, const Vec3& pos);
};
