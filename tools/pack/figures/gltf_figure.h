#pragma once
// Takes in a figure that an artist made: a .glb or .gltf file with its meshes, bones, materials and motions.
// It becomes the same as a figure of text.

#include "figure_maker.h"

namespace pack {

// `path` is where the file lies, with others that it names beside it; `shownAs` is how people call it.
MadeFigure readGltf(const std::string& name, const std::string& path, const std::string& shownAs);

}  // namespace pack
