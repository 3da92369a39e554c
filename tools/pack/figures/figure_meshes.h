#pragma once
// Turns the shapes of a figure into triangles that bones move: one mesh for each name that its parts give.

#include "engine/model/mesh_data.h"
#include "figure.h"

namespace pack {

constexpr std::string_view kHalos = "glow";  // the mesh of all halos of lamps

struct NamedMesh {
  std::string name;  // "body", "face", "hair"
  engine::MeshData data;
  bool isOff = false;  // hidden until somebody shows it
};

// Each mesh has one slot.
std::vector<NamedMesh> meshesOf(const Figure& figure, Problems& problems);

}  // namespace pack
