#pragma once
// Draws small pictures onto one texture.

#include <optional>
#include <string>
#include <vector>

#include "engine/text/json.h"
#include "problems.h"

namespace pack {

struct AtlasSource {
  struct Picture {
    std::string name;
    std::string file;  // as people call it
    std::string path;
    std::string bytes;
  };
  std::string folder;
  engine::Json settings;  // of atlas.json: {"pixelSize": 0.5, "borders": {"btn_blue": 12 or [l, b, r, t]}}
  std::vector<Picture> pictures;
};

struct MadeAtlas {
  engine::Json json;  // as asset/stored_forms.h tells
  std::string png;
};

// Null, with the problems told, when a picture can't be read or they don't fit.
std::optional<MadeAtlas> makeAtlas(const AtlasSource& source, const std::string& textureName,
                                   Problems& problems);

}  // namespace pack
