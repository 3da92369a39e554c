/*
 * Lays pictures out in rows of up to four, each shrunk by averaging square blocks of pixels; the
 * first one added sets the size of the sheet.
 */
#include "engine/play/film_sheet.h"

#include <algorithm>

namespace engine {

void FilmSheet::add(const Image& picture) {
  constexpr int32_t kWidest = 2560;
  const int32_t columns = std::min(count_, 4);
  // Rounded up, so that a row is never wider than 2560: four pictures of 1920 make 7680, shrink is
  // 3, and each becomes 640 wide.
  const int32_t shrink = (picture.width * columns + kWidest - 1) / kWidest;
  const int32_t width = picture.width / shrink, height = picture.height / shrink;
  if (added_ == 0) {
    image_.width = width * columns;
    image_.height = height * ((count_ + columns - 1) / columns);
    image_.rgba.assign(size_t{4} * image_.width * image_.height, 0);
  }
  const int32_t left = added_ % columns * width, top = added_ / columns * height;
  ++added_;
  for (int32_t y = 0; y < height; ++y)
    for (int32_t x = 0; x < width; ++x)
      for (int32_t part = 0; part < 4; ++part) {
        int32_t sum = 0;
        for (int32_t v = 0; v < shrink; ++v)
          for (int32_t u = 0; u < shrink; ++u)
            sum += picture.rgba[size_t{4} * ((y * shrink + v) * picture.width + x * shrink + u) + part];
        image_.rgba[size_t{4} * ((top + y) * image_.width + left + x) + part] =
            static_cast<uint8_t>(sum / (shrink * shrink));
      }
}

}  // namespace engine
