/*
 * Checks how pictures are tiled into one sheet, four to a row, and by how much they shrink as the
 * sheet fills.
 */
#include "engine/play/film_sheet.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(FilmSheet, LaysPicturesInRowsSmallEnoughToSeeThemAll) {
  const struct {
    int32_t count, width;  // of pictures half as high
    int32_t sheetWidth, sheetHeight, shrunk;
  } cases[] = {
      {1, 1280, 1280, 640, 1}, {2, 1280, 2560, 640, 1}, {3, 1280, 1920, 320, 2}, {6, 1280, 2560, 640, 2}};
  for (const auto& c : cases) {
    FilmSheet sheet(c.count);
    for (int32_t i = 0; i < c.count; ++i) {
      Image picture{c.width, c.width / 2, {}};
      picture.rgba.assign(size_t{4} * c.width * c.width / 2, static_cast<uint8_t>(i * 10 + 5));
      sheet.add(picture);
    }
    const Image& all = sheet.image();
    EXPECT_EQ(all.width, c.sheetWidth) << c.count;
    EXPECT_EQ(all.height, c.sheetHeight) << c.count;
    for (int32_t i = 0; i < c.count; ++i) {
      // One pixel inside the picture's own corner: picture 5 of 6, at half size, lies in column 1
      // of row 1, so x is 641, y is 321 and the value there is 55.
      const int32_t x = i % 4 * c.width / c.shrunk + 1, y = i / 4 * c.width / 2 / c.shrunk + 1;
      EXPECT_EQ(all.rgba[size_t{4} * (y * all.width + x)], i * 10 + 5) << c.count << " " << i;
    }
  }
}

}  // namespace
}  // namespace engine
