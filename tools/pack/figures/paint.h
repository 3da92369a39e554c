#pragma once
// Paint: gives the triangles of a surface the colour of the shape that they lie in, cut along its edge, so
// that colours meet in crisp lines.

#include <array>

#include "surface.h"

namespace pack {

class PaintedSurface {
 public:
  explicit PaintedSurface(Surface surface);

  void paint(const Shape& shape, int32_t color);  // what lies in the shape gets that colour

  const std::vector<engine::Vec3>& places() const { return places_; }
  const std::vector<uint32_t>& triangles() const { return triangles_; }
  int32_t colorOf(size_t triangle) const { return colors_[triangle]; }  // -1 for its part's own

 private:
  using Triangle = std::array<uint32_t, 3>;
  bool splitOnce(const Shape& shape);
  void add(const Triangle& triangle, int32_t color);

  std::vector<engine::Vec3> places_;
  std::vector<float> distances_;  // from the shape that is being painted
  std::vector<uint32_t> triangles_;
  std::vector<int32_t> colors_;
};

}  // namespace pack
