/*
 * Checks that pictures survive encodePng() and decodeImage(), that JPEG files of both kinds are
 * read, and that broken files are refused. The JPEG files are made here with libjpeg itself, as
 * input for the decoder. Damage is tried by cutting files short, flipping bits and writing huge
 * sizes into the headers.
 */
#include <gtest/gtest.h>

#include <cstdio>
#include <random>

#include <jpeglib.h>

#include "engine/render/image.h"

namespace engine {
namespace {

// Products beyond 255 wrap around in the cast, so x = 36 gives a red of 324 - 256 = 68.
// Neighbouring pixels differ, which makes swapped rows or channels show.
Image colorful(int32_t width, int32_t height, bool opaque) {
  Image image{width, height, {}};
  for (int32_t y = 0; y < height; ++y)
    for (int32_t x = 0; x < width; ++x)
      for (const int32_t c : {x * 9, y * 7, x * y, opaque ? 255 : x * 5 + y})
        image.rgba.push_back(static_cast<uint8_t>(c));
  return image;
}

std::string jpeg(const Image& image, bool progressive) {
  jpeg_compress_struct writer{};
  jpeg_error_mgr errors;
  // The error handler must be in place before the compressor is created, as creating it can
  // already report errors.
  writer.err = jpeg_std_error(&errors);
  jpeg_create_compress(&writer);
  unsigned char* bytes = nullptr;
  unsigned long size = 0;
  // With a null buffer the library allocates one and lets it grow; it sets bytes and size when the
  // compression finishes.
  jpeg_mem_dest(&writer, &bytes, &size);
  writer.image_width = static_cast<JDIMENSION>(image.width);
  writer.image_height = static_cast<JDIMENSION>(image.height);
  writer.input_components = 4;
  // Takes the pixels as they are stored. JPEG has no opacity, so the fourth byte is dropped.
  writer.in_color_space = JCS_EXT_RGBA;
  // Reads the colour space set above and fills in the rest, so quality and progression must come
  // after it or be overwritten.
  jpeg_set_defaults(&writer);
  jpeg_set_quality(&writer, 95, TRUE);
  if (progressive) jpeg_simple_progression(&writer);
  jpeg_start_compress(&writer, TRUE);
  while (writer.next_scanline < writer.image_height) {
    // The library wants rows that aren't const, though it just reads them.
    auto* row = const_cast<uint8_t*>(&image.rgba[size_t{4} * writer.next_scanline * writer.image_width]);
    jpeg_write_scanlines(&writer, &row, 1);
  }
  jpeg_finish_compress(&writer);
  jpeg_destroy_compress(&writer);
  // Copied before free(): destroying the compressor doesn't release this buffer, which belongs to
  // the caller.
  std::string file(reinterpret_cast<char*>(bytes), size);
  free(bytes);
  return file;
}

TEST(Images, PngKeepsEveryPixel) {
  for (const bool opaque : {true, false}) {
    const Image image = colorful(37, 21, opaque);
    const std::string file = encodePng(image);
    const std::optional<Image> back = decodeImage(file);
    ASSERT_TRUE(back);
    EXPECT_EQ(back->width, 37);
    EXPECT_EQ(back->rgba, image.rgba);
    EXPECT_EQ(imageSize(file)->height, 21);
  }
  // A picture without pixels, or with 3 bytes where 2 x 2 needs 16, gives no file.
  EXPECT_EQ(encodePng({}), "");
  EXPECT_EQ(encodePng({2, 2, {1, 2, 3}}), "");
}

TEST(Images, JpegComesCloseToItsPixels) {
  Image image{16, 8, {}};
  for (int i = 0; i < 16 * 8; ++i) image.rgba.insert(image.rgba.end(), {200, 100, 50, 255});
  for (const bool progressive : {false, true}) {
    const std::optional<Image> back = decodeImage(jpeg(image, progressive));
    ASSERT_TRUE(back);
    EXPECT_EQ(back->width, 16);
    // JPEG loses a little even in a plain colour, hence the range; the opacity is filled in as
    // full.
    EXPECT_NEAR(back->rgba[0], 200, 3);
    EXPECT_NEAR(back->rgba[2], 50, 3);
    EXPECT_EQ(back->rgba[3], 255);
  }
}

TEST(Images, DamagedFilesGiveNothingAndBreakNothing) {
  EXPECT_FALSE(decodeImage(""));
  EXPECT_FALSE(decodeImage("not a picture"));
  const Image image = colorful(40, 30, false);
  std::mt19937 random(7);
  for (const std::string& file : {encodePng(image), jpeg(image, false), jpeg(image, true)}) {
    constexpr size_t kEnd = 16;  // closing marks, which add nothing to the picture
    // At least 17 bytes are missing, more than the 12 of a PNG's closing chunk, so the cut always
    // reaches what comes before it.
    for (size_t size = 0; size + kEnd < file.size(); size += 1 + size / 20) {
      const std::string cut = file.substr(0, size);
      EXPECT_FALSE(decodeImage(cut)) << size;
      // The header may be whole, so either answer is right; the call must simply return.
      imageSize(cut);
    }
    for (int round = 0; round < 400; ++round) {
      std::string flipped = file;
      for (int i = 0; i < 1 + round % 4; ++i) flipped[random() % file.size()] ^= 1 << random() % 8;
      const std::optional<Image> read = decodeImage(flipped);
      if (!read) continue;
      EXPECT_EQ(read->rgba.size(), size_t{4} * read->width * read->height);
    }
  }
}

TEST(Images, SizesAreCheckedBeforeMemoryIsTaken) {
  std::string png = encodePng(colorful(4, 4, true));
  // Width and height follow 8 bytes of signature and 8 of chunk length and name. 32767 each way
  // would need over 4 GB.
  png.replace(16, 8, std::string("\0\0\x7f\xff\0\0\x7f\xff", 8));
  EXPECT_FALSE(imageSize(png));
  EXPECT_FALSE(decodeImage(png));

  std::string large = jpeg(colorful(4, 4, true), false);
  // The marker that begins the frame of a baseline file. Two bytes of marker, two of length and
  // one of precision come before height and width, hence the 5; 65535 each way would need about 17
  // GB.
  const size_t frame = large.find("\xff\xc0");
  ASSERT_NE(frame, std::string::npos);
  large.replace(frame + 5, 4, "\xff\xff\xff\xff");
  EXPECT_FALSE(imageSize(large));
  EXPECT_FALSE(decodeImage(large));
}

}  // namespace
}  // namespace engine
