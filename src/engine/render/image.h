#pragma once
// Pixels in memory, and their picture files.

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// 8-bit red, green, blue and opacity, rows from the top. Colours are not multiplied by opacity.
struct Image {
  int32_t width = 0;
  int32_t height = 0;
  std::vector<uint8_t> rgba;
};

struct ImageSize {
  int32_t width = 0;
  int32_t height = 0;
};

std::optional<ImageSize> imageSize(std::string_view file);  // PNG or JPEG, from its head alone
// At most 8192 pixels a side and 32 million in all; nothing for a damaged file.
std::optional<Image> decodeImage(std::string_view file);
std::string encodePng(const Image& image);
Image cropped(const Image& image, int32_t x, int32_t y, int32_t width, int32_t height);  // what of it exists

}  // namespace engine
