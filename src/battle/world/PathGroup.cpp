/*
 * Turns the child objects of path groups into walking routes, measuring the straight distance from
 * a position to the points of each group that isn't null.
 */
#include "battle/world/PathGroup.h"

REGISTER_CLASS(PathGroup)

std::vector<Vec3> PathGroup::Points() const {
  std::vector<Vec3> points;
  for (const SceneObject* point : object()->children()) points.push_back(point->worldPosition());
  return points;
}

std::vector<Vec3> PathGroup::From(const std::vector<Ref<PathGroup>>& groups, const Vec3& pos) {
  std::vector<Vec3> way;
  float best = 99999;
  for (const PathGroup* group : groups) {
    if (!group) continue;
    const std::vector<Vec3> points = group->Points();
    for (auto point = points.begin(); point != points.end(); ++point) {
      const float distance = length(*point - pos);
      // On equal distances the point met first stays; points 99999 or farther away never count.
      if (distance >= best) continue;
      best = distance;
      way.assign(point, points.end());
    }
  }
  return way;
}
