#pragma once
// Finds fonts among those that are installed on the machine that packs.

#include <optional>
#include <string>
#include <vector>

#include "engine/text/json.h"

namespace pack {

struct FontFile {
  std::string path;
  int32_t face = 0;  // its number in the file
};

// A face is given by its number or by the end of its family's name: "KR" for "Noto Sans CJK KR". Without one
// it is the first.
std::optional<FontFile> findFont(const std::vector<std::string>& folders, const std::string& fileName,
                                 const engine::Json& face);

}  // namespace pack
