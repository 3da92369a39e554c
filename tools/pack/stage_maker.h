#pragma once
// Makes stages of short texts: boxes, posts and pieces made of them, lamps whose light is laid into the
// corners, and the solid boxes that stop bodies. content/README.md tells how they are written.

#include <functional>
#include <string>

#include "engine/model/mesh.h"
#include "engine/text/json.h"
#include "problems.h"

namespace pack {

struct MadeStage {
  engine::MeshData ground, halos;
  engine::Json groundMaterial, skyMaterial;  // the second one is null for a stage without a sky
  engine::Json tree;                         // the template
};

using ReadStage = std::function<std::string(const std::string& name)>;  // the text; empty without one

// Its meshes and materials get the names that the template expects: "Harbour_ground", "Harbour_halos",
// "Harbour_sky".
MadeStage makeStage(const std::string& name, const std::string& file, const ReadStage& read,
                    Problems& problems);

}  // namespace pack
