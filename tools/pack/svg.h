#pragma once
// Draws SVG files.

#include <optional>
#include <string>

#include "engine/render/image.h"

namespace pack {

// `path` is where the file lies, whose neighbours it may show. Nothing when it can't be read.
std::optional<engine::Image> drawSvg(const std::string& bytes, const std::string& path, double scale);

}  // namespace pack
