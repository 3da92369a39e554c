#include "surface.h"

#include <array>

using namespace engine;

namespace pack {

namespace {

constexpr int32_t kSide = 4;  // cells along a cube that isn't split any more

// A crossing of the grid, or the cell behind it.
struct Cell {
  int32_t x = 0, y = 0, z = 0;
  Cell operator+(const Cell& o) const { return {x + o.x, y + o.y, z + o.z}; }
  Cell operator*(int32_t f) const { return {x * f, y * f, z * f}; }
};

constexpr Cell corner(uint32_t i) {
  return {static_cast<int32_t>(i & 1), static_cast<int32_t>(i >> 1 & 1), static_cast<int32_t>(i >> 2)};
}
constexpr Vec3 toVec3(const Cell& c) {
  return {static_cast<float>(c.x), static_cast<float>(c.y), static_cast<float>(c.z)};
}

template <class Do>
void eachCell(int32_t side, const Do& todo) {
  for (int32_t z = 0; z < side; ++z)
    for (int32_t y = 0; y < side; ++y)
      for (int32_t x = 0; x < side; ++x) todo(Cell{x, y, z});
}

// The field is only looked at where it changes its sign: a cube that lies inside or outside as a whole is
// left out, any other is split up. Each cell that the surface goes through gets one corner, and each edge of
// the grid that it crosses joins the four cells around it.
class Net {
 public:
  Net(const Field& field, float cell) : cell_(cell) {
    const Bounds box = field.bounds();
    const Vec3 size = box.size();
    const float longest = std::max({size.x, size.y, size.z}) / cell + 4;
    if (box.empty() || !(longest < kMost)) return;
    while (static_cast<float>(cubes_ * kSide) < longest) cubes_ *= 2;
    start_ = box.min - Vec3{2, 2, 2} * cell;
    cubeAt_.assign(static_cast<size_t>(cubes_) * cubes_ * cubes_, kNone);
    split(Field::Part(field), {}, cubes_);
  }

  Surface make() {
    for (Cube& cube : crossed_) eachCell(kSide, [&](const Cell& cell) { addCorner(cube, cell); });
    for (const Cube& cube : crossed_) eachCell(kSide, [&](const Cell& cell) { addTriangles(cube, cell); });
    return std::move(surface_);
  }

 private:
  static constexpr float kMost = 1000;  // cells along a side
  static constexpr uint32_t kNone = ~0u;

  struct Cube {  // that the surface may go through
    Cell from;
    std::array<float, (kSide + 1) * (kSide + 1) * (kSide + 1)> values;  // with those of its far sides
    std::array<uint32_t, kSide * kSide * kSide> corners;                // of its cells
    float& value(const Cell& at) {
      return values[static_cast<size_t>((at.z * (kSide + 1) + at.y) * (kSide + 1) + at.x)];
    }
    float value(const Cell& at) const { return const_cast<Cube*>(this)->value(at); }
  };

  Vec3 place(const Vec3& cell) const { return start_ + cell * cell_; }
  uint32_t& cubeAt(const Cell& cube) {
    return cubeAt_[static_cast<size_t>((cube.z * cubes_ + cube.y) * cubes_ + cube.x)];
  }

  void split(const Field::Part& around, const Cell& from, int32_t cubes) {
    const float half = static_cast<float>(cubes * kSide) / 2, radius = half * cell_ * 1.7321f;
    const Field::Part part = around.near(place(toVec3(from * kSide) + Vec3{half, half, half}), radius);
    if (std::abs(part.atCenter()) > radius * kSteepest) return;
    if (cubes > 1) {
      for (uint32_t i = 0; i < 8; ++i) split(part, from + corner(i) * (cubes / 2), cubes / 2);
      return;
    }
    cubeAt(from) = static_cast<uint32_t>(crossed_.size());
    Cube& cube = crossed_.emplace_back();
    cube.from = from * kSide;
    cube.corners.fill(kNone);
    eachCell(kSide + 1,
             [&](const Cell& at) { cube.value(at) = part.distance(place(toVec3(cube.from + at))); });
  }

  static size_t cellIndex(const Cell& at) {
    return static_cast<size_t>((at.z * kSide + at.y) * kSide + at.x);
  }

  // In the middle of all places where the surface crosses an edge of the cell.
  void addCorner(Cube& cube, const Cell& at) {
    std::array<float, 8> values;
    for (uint32_t i = 0; i < 8; ++i) values[i] = cube.value(at + corner(i));
    const auto inside = std::count_if(values.begin(), values.end(), [](float v) { return v < 0; });
    if (inside == 0 || inside == 8) return;
    Vec3 sum;
    float count = 0;
    for (uint32_t a = 0; a < 8; ++a)
      for (const uint32_t axis : {1u, 2u, 4u}) {
        const uint32_t b = a | axis;
        if (b == a || (values[a] < 0) == (values[b] < 0)) continue;
        sum += lerp(toVec3(corner(a)), toVec3(corner(b)), values[a] / (values[a] - values[b]));
        ++count;
      }
    cube.corners[cellIndex(at)] = static_cast<uint32_t>(surface_.places.size());
    surface_.places.push_back(place(toVec3(cube.from + at) + sum * (1 / count)));
  }

  uint32_t cornerOf(const Cell& cell) {
    const uint32_t cube = cubeAt({cell.x / kSide, cell.y / kSide, cell.z / kSide});
    if (cube == kNone) return kNone;
    return crossed_[cube].corners[cellIndex({cell.x % kSide, cell.y % kSide, cell.z % kSide})];
  }

  // Around the three edges that go on from a crossing.
  void addTriangles(const Cube& cube, const Cell& at) {
    constexpr std::array<Cell, 3> kAxes{{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}}};
    const Cell cell = cube.from + at;
    const bool inside = cube.value(at) < 0;
    for (size_t axis = 0; axis < 3; ++axis) {
      if (inside == (cube.value(at + kAxes[axis]) < 0)) continue;
      const Cell left = kAxes[(axis + 1) % 3] * -1, below = kAxes[(axis + 2) % 3] * -1;
      addSquare(
          {cornerOf(cell + left + below), cornerOf(cell + below), cornerOf(cell), cornerOf(cell + left)},
          !inside);
    }
  }

  // Split along its shorter way across. Very flat tubes are steeper than they should be where they bend; a
  // corner that is missed there leaves a small gap.
  void addSquare(std::array<uint32_t, 4> corners, bool turned) {
    if (std::count(corners.begin(), corners.end(), kNone) > 0) return;
    if (turned) std::swap(corners[1], corners[3]);
    const auto across = [&](size_t a, size_t b) {
      return length(surface_.places[corners[a]] - surface_.places[corners[b]]);
    };
    if (across(0, 2) > across(1, 3)) std::rotate(corners.begin(), corners.begin() + 1, corners.end());
    for (const size_t i : {0, 1, 2, 0, 2, 3}) surface_.triangles.push_back(corners[i]);
  }

  const float cell_;
  Vec3 start_;
  int32_t cubes_ = 1;             // along each side
  std::vector<uint32_t> cubeAt_;  // in the list below; kNone where the surface doesn't go
  std::vector<Cube> crossed_;
  Surface surface_;
};

}  // namespace

Surface surfaceOf(const Field& field, float cell) { return Net(field, cell).make(); }

}  // namespace pack
