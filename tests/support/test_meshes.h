/*
 * Builds box meshes from lists of parts, and looks from JSON text. Each side of a box gets four
 * corners of its own, as a corner shared between sides couldn't hold the flat normal of each. All
 * boxes end in one slot, and a part that names a bone hangs on it with its full weight.
 */
#pragma once
// Small meshes and materials made in code, for tests of what is drawn and posed.

#include <vector>

#include "engine/model/renderer.h"
#include "engine/object/content.h"

namespace engine {

// Upright boxes, one for each bone, around that bone's place at rest.
struct BoxPart {
  std::string bone;  // none: the mesh stands still in itself
  Vec3 middle;
  Vec3 size{1, 1, 1};
  std::array<uint8_t, 4> color{255, 255, 255, 0};
  std::array<uint8_t, 4> marks{0, 0, 100, 0};
};

inline MeshData boxes(const std::vector<BoxPart>& parts) {
  MeshData data;
  for (const BoxPart& part : parts) {
    // Read before the push, so it is the index of the entry added next; two parts with the same
    // bone name give two entries.
    const auto bone = static_cast<uint8_t>(data.bones.size());
    if (!part.bone.empty()) data.bones.push_back({part.bone, Affine::of(-part.middle, {}, {1, 1, 1})});
    for (int side = 0; side < 6; ++side) {
      const float sign = side % 2 ? 1.0f : -1.0f;
      Vec3 out, u, v;
      const std::array axes{&Vec3::x, &Vec3::y, &Vec3::z};
      const auto axis = static_cast<size_t>(side / 2);
      out.*axes[axis] = sign;
      // The sign goes into u as well, which keeps u x v equal to out and the corners in the same
      // turn seen from outside. Side 3 has out +y, u +z, v +x; side 2 has -y, -z, +x.
      u.*axes[(axis + 1) % 3] = sign;
      v.*axes[(axis + 2) % 3] = 1;
      const auto first = static_cast<uint32_t>(data.corners.size());
      for (const Vec3& at : {out - u - v, out + u - v, out + u + v, out - u + v}) {
        MeshData::Corner corner{.color = part.color, .marks = part.marks};
        corner.position =
            part.middle + Vec3{at.x * part.size.x, at.y * part.size.y, at.z * part.size.z} * 0.5f;
        corner.normal = {static_cast<int8_t>(out.x * 127), static_cast<int8_t>(out.y * 127),
                         static_cast<int8_t>(out.z * 127), 0};
        corner.uv = {32768, 32768};
        if (!part.bone.empty()) corner.bones[0] = bone, corner.weights[0] = 255;
        data.corners.push_back(corner);
        data.bounds.add(corner.position);
      }
      for (const uint32_t i : {0, 1, 2, 0, 2, 3}) data.indices.push_back(first + i);
    }
  }
  data.slots = {{"", {0, static_cast<uint32_t>(data.indices.size())}, {}}};
  return data;
}

inline std::unique_ptr<Look> lookOf(std::string_view json) {
  std::vector<ContentError> errors;
  return Look::parse(Json::parse(json), nullptr, errors);
}

}  // namespace engine
