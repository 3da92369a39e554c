#pragma once
// Surface: triangles around everything that lies inside of a field, all closed and about as large as a cell.
// Their corners run clockwise as seen from outside.

#include "shape.h"

namespace pack {

struct Surface {
  std::vector<engine::Vec3> places;
  std::vector<uint32_t> triangles;  // three indices each
};

// Nothing that is thinner than a cell is seen for sure.
Surface surfaceOf(const Field& field, float cell);

}  // namespace pack
