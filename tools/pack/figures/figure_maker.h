#pragma once
// Makes all that the game reads of a figure: its meshes, their materials and the template that puts them on
// bones.

#include "engine/text/json.h"
#include "figure_meshes.h"

namespace pack {

struct MadeFigure {
  struct Material {
    std::string name;
    engine::Json json;
  };
  struct File {  // a texture or a motion
    std::string name;
    std::string bytes;
  };
  std::vector<NamedMesh> meshes;  // in the bundle "Velsa_body" and so on
  std::vector<Material> materials;
  std::vector<File> textures, motions;  // from files of artists
  engine::Json tree;                    // the template
  Problems problems;
};

// `drawing` is the texture of the face, empty for none.
MadeFigure makeFigure(const std::string& name, const FigureText& source, const SharedShapes& shared,
                      const std::string& drawing);

}  // namespace pack
