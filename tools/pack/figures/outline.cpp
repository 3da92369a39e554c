/*
 * Measures how far places are from a line of points, and makes such lines from a few points or
 * from SVG path text. An Outline turns its points into sides once, so that a distance only has to
 * walk over prepared numbers. The functions return plain points: whether the line is closed has to
 * be told to the Outline, as a path's Z leaves no trace in them.
 */
#include "outline.h"

#include <cctype>
#include <charconv>

using namespace engine;

namespace pack {

Outline::Outline(const std::vector<Vec2>& points, bool closed) : points_(points), closed_(closed) {
  // Each side leads from a point back to the one before it; only a closed line has one from its
  // first point to its last. Points that nearly coincide give no side, as 1 / square would blow
  // up.
  for (size_t i = closed ? 0 : 1; i < points.size(); ++i) {
    const Vec2 from = points[i], way = points[i ? i - 1 : points.size() - 1] - from;
    if (const float square = dot(way, way); square > 1e-12f)
      sides_.push_back({from.x, from.y, way.x, way.y, 1 / square});
  }
}

float Outline::distance(float x, float y) const {
  float nearest = std::numeric_limits<float>::max();
  bool inside = false;
  for (const Side& side : sides_) {
    const float fromX = x - side.x, fromY = y - side.y;
    const float along = clamp((fromX * side.wayX + fromY * side.wayY) * side.perSquare, 0, 1);
    const float awayX = fromX - side.wayX * along, awayY = fromY - side.wayY * along;
    nearest = std::min(nearest, awayX * awayX + awayY * awayY);
    // Counts the sides that a ray toward larger x crosses; an odd count means inside. Using >= for
    // both ends keeps a ray through a corner where the line passes on from counting it twice.
    const bool above = fromY >= 0, crosses = above != (fromY >= side.wayY);
    inside ^= crosses & ((side.wayX * fromY > side.wayY * fromX) == above);
  }
  nearest = std::sqrt(nearest);
  return closed_ && inside ? -nearest : nearest;
}

// A Catmull-Rom curve: at t = 0 only `from` is left, so the given points stay on it. Four open
// points with 7 pieces give 3 * 7 + 1 = 22 points, four closed ones 28.
template <class Point>
std::vector<Point> smoothed(const std::vector<Point>& points, bool closed, int32_t pieces) {
  const auto count = static_cast<int32_t>(points.size());
  if (count < 3 || pieces < 2) return points;
  const auto at = [&](int32_t i) {
    // Beyond its ends an open line repeats the end point, while a closed one goes around.
    return points[static_cast<size_t>(closed ? (i + count) % count : std::clamp(i, 0, count - 1))];
  };
  std::vector<Point> curve;
  for (int32_t i = 0; i < (closed ? count : count - 1); ++i) {
    const Point before = at(i - 1), from = at(i), to = at(i + 1), behind = at(i + 2);
    for (int32_t piece = 0; piece < pieces; ++piece) {
      const float t = static_cast<float>(piece) / static_cast<float>(pieces);
      curve.push_back((from * 2 + (to - before) * t + (before * 2 - from * 5 + to * 4 - behind) * (t * t) +
                       (from * 3 - before - to * 3 + behind) * (t * t * t)) *
                      0.5f);
    }
  }
  if (!closed) curve.push_back(points.back());
  return curve;
}
// The template's body is only in this file, so a point type used elsewhere needs its line here.
template std::vector<Vec2> smoothed(const std::vector<Vec2>&, bool, int32_t);
template std::vector<Vec4> smoothed(const std::vector<Vec4>&, bool, int32_t);

std::vector<Vec2> pathPoints(std::string_view path) {
  constexpr int32_t kPieces = 7;  // of a curve
  std::vector<Vec2> points;
  const auto skipBlanks = [&] {
    path.remove_prefix(std::min(path.find_first_not_of(" ,"), path.size()));
    return !path.empty();
  };
  bool isSound = true;
  const auto number = [&] {
    float value = 0;
    isSound &= skipBlanks();
    // Reading stops at the first character that can't belong to the number, so "1-2" gives 1 and
    // then -2.
    const auto [end, error] = std::from_chars(path.data(), path.data() + path.size(), value);
    isSound &= error == std::errc();
    path.remove_prefix(static_cast<size_t>(end - path.data()));
    return value;
  };
  const auto point = [&] {
    const float x = number(), y = number();
    return Vec2{x, y};
  };
  for (char command = 0; isSound && skipBlanks();) {
    // Without a new letter the last command goes on: "L 1 2 3 4" gives two points.
    if (std::isalpha(static_cast<unsigned char>(path[0]))) {
      command = path[0];
      path.remove_prefix(1);
    }
    if (command == 'Z' || command == 'z') {
      isSound = !skipBlanks();
    } else if (command == 'M' || command == 'L') {
      points.push_back(point());
      command = 'L';
    } else if ((command == 'C' || command == 'Q') && !points.empty()) {
      // These are declared in the order in which their numbers stand in the path. The start is in
      // the list already, so the pieces count from 1, and the last one ends in `to`.
      const Vec2 from = points.back(), pull = point(), second = command == 'C' ? point() : pull, to = point();
      for (int32_t piece = 1; piece <= kPieces; ++piece) {
        const float t = static_cast<float>(piece) / kPieces, u = 1 - t;
        points.push_back(command == 'C' ? from * (u * u * u) + pull * (3 * u * u * t) +
                                              second * (3 * u * t * t) + to * (t * t * t)
                                        : from * (u * u) + pull * (2 * u * t) + to * (t * t));
      }
    } else {
      isSound = false;
    }
  }
  return isSound ? points : std::vector<Vec2>();
}

}  // namespace pack
