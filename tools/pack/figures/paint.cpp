/*
 * Colours a surface by cutting its triangles along the edge of a shape. First the distance of each
 * place is taken, then edges that the shape crosses unseen between two like ends are split, for a
 * few rounds. After that a triangle lies wholly on one side or has one corner alone, and is cut in
 * three. Both steps rebuild the triangle and colour lists together, and a later paint goes over an
 * earlier one.
 */
#include "paint.h"

#include <array>
#include <map>
#include <utility>

using namespace engine;

namespace pack {

namespace {

constexpr float kShortest = 0.004f;  // edges are split down to this, in metres

// The places that split edges; an edge has one, whichever triangle asks.
class Splits {
 public:
  // The ends are sorted, so both triangles at an edge get the same new place and no crack opens
  // between them. `make` sees the smaller number first and runs once for each edge, even when its
  // answer is kNone.
  template <class Make>
  uint32_t at(uint32_t a, uint32_t b, const Make& make) {
    const auto [place, isNew] = splits_.try_emplace({std::min(a, b), std::max(a, b)});
    if (isNew) place->second = make(place->first.first, place->first.second);
    return place->second;
  }

 private:
  std::map<std::pair<uint32_t, uint32_t>, uint32_t> splits_;
};

constexpr uint32_t kNone = ~0u;

}  // namespace

// `triangles_` is declared before `colors_` in the class, so it is filled already when its size is
// read here.
PaintedSurface::PaintedSurface(Surface surface)
    : places_(std::move(surface.places)),
      triangles_(std::move(surface.triangles)),
      colors_(triangles_.size() / 3, -1) {}

void PaintedSurface::add(const Triangle& triangle, int32_t color) {
  triangles_.insert(triangles_.end(), triangle.begin(), triangle.end());
  colors_.push_back(color);
}

void PaintedSurface::paint(const Shape& shape, int32_t color) {
  distances_.clear();
  for (const Vec3& place : places_) distances_.push_back(shape.distance(place));
  // Each round looks at the edges that the last one made; four at most keep a thin shape from
  // splitting on and on.
  for (int32_t round = 0; round < 4 && splitOnce(shape);) ++round;

  Splits splits;
  const auto edgeOf = [&](uint32_t a, uint32_t b) {
    return splits.at(a, b, [&](uint32_t from, uint32_t to) {
      float low = 0, high = 1;  // the shape's edge lies between them
      // Fourteen halvings narrow the crossing down to 1/16384 of the edge. `low` stays on the side
      // of `from`.
      for (int32_t i = 0; i < 14; ++i) {
        const float middle = (low + high) / 2;
        const bool asFrom =
            (shape.distance(lerp(places_[from], places_[to], middle)) < 0) == (distances_[from] < 0);
        (asFrom ? low : high) = middle;
      }
      // This place gets no entry in `distances_`: the loop below reads only corners from `before`,
      // and the next paint measures all places anew.
      places_.push_back(lerp(places_[from], places_[to], low));
      return static_cast<uint32_t>(places_.size() - 1);
    });
  };
  const std::vector<uint32_t> before = std::exchange(triangles_, {});
  const std::vector<int32_t> colors = std::exchange(colors_, {});
  for (size_t i = 0; i < colors.size(); ++i) {
    Triangle corners{before[i * 3], before[i * 3 + 1], before[i * 3 + 2]};
    const auto isInside = [this](uint32_t corner) { return distances_[corner] < 0; };
    const auto inside = std::count_if(corners.begin(), corners.end(), isInside);
    if (inside == 0 || inside == 3) {
      add(corners, inside ? color : colors[i]);
      continue;
    }
    // Turns the triangle until its lone corner is first: the one inside when there is one, else
    // the one outside. Rotating, unlike swapping, keeps the way the triangle faces.
    while (isInside(corners[0]) != (inside == 1))
      std::rotate(corners.begin(), corners.begin() + 1, corners.end());
    const auto [alone, b, c] = corners;  // the other two lie on the other side
    const uint32_t toB = edgeOf(alone, b), toC = edgeOf(alone, c);
    const int32_t here = inside == 1 ? color : colors[i], there = inside == 1 ? colors[i] : color;
    add({alone, toB, toC}, here);
    add({toB, b, c}, there);
    add({toB, c, toC}, there);
  }
}

// Splits edges whose ends lie on one side of the shape's edge while something between them lies on the other.
// False when there were none.
bool PaintedSurface::splitOnce(const Shape& shape) {
  Splits splits;
  bool any = false;
  const auto middleOf = [&](uint32_t a, uint32_t b) {
    // Ends on different sides are left to paint, which finds the crossing itself.
    if ((distances_[a] < 0) != (distances_[b] < 0)) return kNone;
    return splits.at(a, b, [&](uint32_t from, uint32_t to) {
      const float edge = length(places_[to] - places_[from]);
      // When both ends are farther from the shape than the edge is long, nothing between them can
      // change sides: it is at most half an edge from one of them, where a distance changes by
      // 1.35 / 2 = 0.675 edges at most.
      if (edge < kShortest || std::min(std::abs(distances_[from]), std::abs(distances_[to])) > edge)
        return kNone;
      constexpr int32_t kSteps = 16;
      float farthest = 0;
      Vec3 place;
      for (int32_t i = 1; i < kSteps; ++i) {
        const Vec3 between = lerp(places_[from], places_[to], static_cast<float>(i) / kSteps);
        const float distance = shape.distance(between);
        // Of the 15 places tried, the one deepest on the other side wins, so the new corner lies
        // clearly across.
        if ((distance < 0) == (distances_[from] < 0) || std::abs(distance) <= std::abs(farthest)) continue;
        farthest = distance, place = between;
      }
      if (farthest == 0) return kNone;
      any = true;
      places_.push_back(place);
      // Grows in step with `places_`, as the next round and paint look up the new corner's
      // distance by its number.
      distances_.push_back(farthest);
      return static_cast<uint32_t>(places_.size() - 1);
    });
  };
  const std::vector<uint32_t> before = std::exchange(triangles_, {});
  const std::vector<int32_t> colors = std::exchange(colors_, {});
  for (size_t i = 0; i < colors.size(); ++i) {
    Triangle corners{before[i * 3], before[i * 3 + 1], before[i * 3 + 2]};
    Triangle middles;  // of the edge behind each corner
    for (size_t k = 0; k < 3; ++k) middles[k] = middleOf(corners[k], corners[(k + 1) % 3]);
    const auto count = 3 - std::count(middles.begin(), middles.end(), kNone);
    if (count == 0) {
      add(corners, colors[i]);
      continue;
    }
    // The edge that is alone in being split or whole comes first.
    while (count != 3 && (middles[0] == kNone) != (count == 2)) {
      std::rotate(corners.begin(), corners.begin() + 1, corners.end());
      std::rotate(middles.begin(), middles.begin() + 1, middles.end());
    }
    const auto [a, b, c] = corners;
    const auto [ab, bc, ca] = middles;
    // The new triangles keep the old winding and colour. One split edge gives two of them, two
    // give three and three give four.
    if (count == 1) {
      add({a, ab, c}, colors[i]);
      add({ab, b, c}, colors[i]);
    } else if (count == 2) {
      add({a, b, bc}, colors[i]);
      add({a, bc, ca}, colors[i]);
      add({ca, bc, c}, colors[i]);
    } else {
      add({a, ab, ca}, colors[i]);
      add({ab, b, bc}, colors[i]);
      add({ca, bc, c}, colors[i]);
      add({ab, bc, ca}, colors[i]);
    }
  }
  return any;
}

}  // namespace pack
