#pragma once
// Draws SVG files.

#include <optional>
#include <string>

#include "engine/render/image.h"

namespace pack {

// What a drawing shows, it names by its place beside or below it, or, in drawings that are put together of
// others, from the top of the content: "/story/BG/Market.svg". This makes the second kind to the first.
void leadFromTop(std::string& text, std::string& path);

// `path` is where the file lies, whose neighbours it may show. Nothing when it can't be read.
std::optional<engine::Image> drawSvg(std::string bytes, std::string path, double scale);

}  // namespace pack
