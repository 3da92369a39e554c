/*
 * Indexed triangles are unpacked into separate ones as they arrive, and the queries then work on
 * that list. Tests can thus ask for the covered area, the bounds or the texture place at a point
 * without rendering anything. Blend modes are dropped, and textures are kept as bare pointers.
 */
#pragma once
// A canvas that keeps what is drawn on it. One unit is two pixels.

#include <vector>

#include "engine/ui/canvas.h"

namespace engine {

class DrawnShapes : public Canvas {
 public:
  struct Triangle {
    CanvasVertex corners[3];
    Texture* texture;
  };
  std::vector<Triangle> shapes;
  int32_t calls = 0;

  void triangles(Texture* texture, std::span<const CanvasVertex> vertices, std::span<const uint16_t> indices,
                 Blend) override {
    ++calls;
    for (size_t i = 0; i + 2 < indices.size(); i += 3)
      shapes.push_back({{vertices[indices[i]], vertices[indices[i + 1]], vertices[indices[i + 2]]}, texture});
  }
  float pixelsPerUnit() const override { return 2; }
  Vec2 snapped(Vec2 point) const override {
    // Rounds to half units, which are whole pixels: 1.3 becomes 1.5.
    return {std::round(point.x * 2) * 0.5f, std::round(point.y * 2) * 0.5f};
  }

  float area() const {
    float sum = 0;
    for (const Triangle& t : shapes) {
      const Vec2 a = t.corners[1].position - t.corners[0].position;
      const Vec2 b = t.corners[2].position - t.corners[0].position;
      // abs() makes the winding irrelevant. Overlapping triangles are counted in full.
      sum += std::abs(a.x * b.y - a.y * b.x) * 0.5f;
    }
    return sum;
  }
  Rect box() const {
    Bounds box;
    for (const Triangle& t : shapes)
      for (const CanvasVertex& v : t.corners) box.add(Vec3(v.position));
    return {box.min.x, box.min.y, box.size().x, box.size().y};
  }
  // What lies at a point: the place on the texture, from its upper left corner.
  std::optional<Vec2> uvAt(Vec2 p) const {
    for (const Triangle& t : shapes) {
      const auto& [a, b, c] = t.corners;
      const Vec2 ab = b.position - a.position, ac = c.position - a.position, ap = p - a.position;
      const float whole = ab.x * ac.y - ab.y * ac.x;
      // Weights of corners b and c. A triangle without area divides by zero, and the infinity or
      // NaN fails the test below.
      const float u = (ap.x * ac.y - ap.y * ac.x) / whole, v = (ab.x * ap.y - ab.y * ap.x) / whole;
      // Edges count as inside, and where triangles overlap the one drawn first answers.
      if (u >= 0 && v >= 0 && u + v <= 1) return a.uv + (b.uv - a.uv) * u + (c.uv - a.uv) * v;
    }
    return std::nullopt;
  }
};

}  // namespace engine
