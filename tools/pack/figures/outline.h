#pragma once
// Outline: a line of points in the plane, open or closed, and how far a place is from it.

#include <string_view>
#include <vector>

#include "engine/math/math.h"

namespace pack {

class Outline {
 public:
  Outline() = default;
  Outline(const std::vector<engine::Vec2>& points, bool closed);

  // Below 0 inside of a closed one.
  float distance(float x, float y) const;
  const std::vector<engine::Vec2>& points() const { return points_; }
  bool empty() const { return points_.empty(); }

 private:
  struct Side {
    float x, y, wayX, wayY, perSquare;
  };
  std::vector<engine::Vec2> points_;
  std::vector<Side> sides_;
  bool closed_ = false;
};

// A curve through the points, with so many pieces between two of them.
template <class Point>
std::vector<Point> smoothed(const std::vector<Point>& points, bool closed, int32_t pieces);

// What an SVG path of M, L, C, Q and Z in capitals draws, in its own units; nothing when it has anything
// else.
std::vector<engine::Vec2> pathPoints(std::string_view path);

}  // namespace pack
