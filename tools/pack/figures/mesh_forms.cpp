/*
 * Prepares the triangles and corners of a mesh for storing, with the help of meshoptimizer. A
 * plainer triangle list can be made from a full one, each slot then appends its two lists to the
 * indices that all slots share, and the corners are put in order last.
 */
#include "mesh_forms.h"

#include <meshoptimizer.h>

using namespace engine;

namespace pack {

std::array<int8_t, 4> normalBytes(const Vec3& normal) {
  // Halves round away from zero, so 0.5 becomes 63.5 and then 64; the fourth byte stays 0.
  const auto part = [](float v) { return static_cast<int8_t>(std::lround(clamp(v, -1, 1) * 127)); };
  return {part(normal.x), part(normal.y), part(normal.z)};
}

std::vector<uint32_t> simplified(const std::vector<uint32_t>& triangles, const Vec3* places, size_t count,
                                 size_t stride, float error) {
  constexpr size_t kLeast = 36;  // indices; tiny things keep a body
  if (triangles.size() <= kLeast) return triangles;
  std::vector<uint32_t> fewer(triangles.size());
  const float size = meshopt_simplifyScale(&places->x, count, stride);
  // The library takes errors as a part of the mesh's size, so metres are divided by it; when all
  // places coincide it is 0.
  if (!(size > 0)) return triangles;
  fewer.resize(meshopt_simplify(fewer.data(), triangles.data(), triangles.size(), &places->x, count, stride,
                                kLeast, error / size, 0, nullptr));
  return fewer;
}

void addSlot(MeshData& mesh, std::string material, std::vector<uint32_t> near, std::vector<uint32_t> battle) {
  const auto add = [&mesh](std::vector<uint32_t>& triangles) {
    // The range starts where the indices end now, so it has to be taken before the insert.
    const MeshData::Range range{static_cast<uint32_t>(mesh.indices.size()),
                                static_cast<uint32_t>(triangles.size())};
    meshopt_optimizeVertexCache(triangles.data(), triangles.data(), triangles.size(), mesh.corners.size());
    mesh.indices.insert(mesh.indices.end(), triangles.begin(), triangles.end());
    return range;
  };
  const MeshData::Range nearRange = add(near), battleRange = add(battle);
  mesh.slots.push_back({std::move(material), nearRange, battleRange});
}

void finishCorners(MeshData& mesh) {
  std::vector<MeshData::Corner> ordered(mesh.corners.size());
  // Renumbers the indices in place by first use and drops corners that no triangle names. The
  // slots' ranges stay valid, but triangles added afterwards with the old numbers would not.
  ordered.resize(meshopt_optimizeVertexFetch(ordered.data(), mesh.indices.data(), mesh.indices.size(),
                                             mesh.corners.data(), mesh.corners.size(), sizeof ordered[0]));
  mesh.corners = std::move(ordered);
  for (const MeshData::Corner& corner : mesh.corners) mesh.bounds.add(corner.position);
}

}  // namespace pack
