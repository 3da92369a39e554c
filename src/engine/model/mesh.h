#pragma once
// Mesh: triangles with the bones that move them. Its size and bones are known at once; the triangles go to
// the graphics card when it is first drawn.
//
// A mesh has one or several slots, each drawn with a material of its own, and every slot has a near and a
// plainer battle form. Corners lie in metres in the model's space at rest, x right, y up, z forward, with the
// arms 43 degrees down and no bone turned. The corners of a triangle run clockwise as seen from its front.

#include <vector>

#include "engine/asset/asset.h"
#include "engine/model/mesh_data.h"
#include "engine/render/graphics.h"

namespace engine {

class Mesh final : public Asset {
 public:
  static constexpr std::string_view kAssetKind = "mesh";
  static std::unique_ptr<Asset> open(const AssetData& data);
  static Mesh* make(MeshData data);  // at run time; its maker ends it with destroy()

  const std::vector<MeshData::Slot>& slots() const { return data_.slots; }
  const std::vector<MeshData::Bone>& bones() const { return data_.bones; }
  const Bounds& bounds() const { return data_.bounds; }
  const MeshData& data() const { return data_; }
  // For each bone a ball around the corners that it moves, at rest; the radius is below 0 where there are
  // none.
  struct Ball {
    Vec3 center;
    float radius;
  };
  const std::vector<Ball>& reach() const { return reach_; }

  // For the drawing code: what glBindVertexArray takes, sending the triangles if need be. 0 where nothing can
  // draw.
  uint32_t handle() const;

 private:
  void measure();

  MeshData data_;
  std::vector<Ball> reach_;
  mutable CardObject array_{CardObject::Kind::VertexArray};
  mutable CardObject corners_{CardObject::Kind::Buffer};
  mutable CardObject indices_{CardObject::Kind::Buffer};
};

}  // namespace engine
