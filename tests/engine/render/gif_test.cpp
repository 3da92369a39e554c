/*
 * Writes short films with GifWriter and reads them back with decodeGif(), comparing sizes, times
 * and colours. A file put together by hand covers what the writer's films don't: frames that store
 * a part of the picture and are partly taken away again. Cut and altered copies of a film then
 * show that the reader gives up cleanly or returns frames whose buffers fit their sizes.
 */
#include "engine/render/gif.h"

#include <gtest/gtest.h>

#include <array>
#include <random>

using namespace std::string_literals;

namespace engine {
namespace {

Image plain(int32_t width, int32_t height, std::array<uint8_t, 3> color) {
  Image image{width, height, {}};
  for (int32_t i = 0; i < width * height; ++i)
    image.rgba.insert(image.rgba.end(), {color[0], color[1], color[2], 255});
  return image;
}

// From black on the left to one colour on the right, as evenings have it.
Image evening() {
  Image image{64, 32, {}};
  for (int32_t i = 0; i < 64 * 32; ++i) {
    // The last column is 63 * 4 = 252, so the value stays within a byte.
    const auto light = static_cast<uint8_t>(i % 64 * 4);
    image.rgba.insert(image.rgba.end(), {light, static_cast<uint8_t>(light / 2), 40, 255});
  }
  return image;
}

// The mean of each colour over the columns from left up to, but not including, right, in all rows.
std::array<float, 3> meanOf(const Image& image, int32_t left, int32_t right) {
  std::array<float, 3> sums{};
  for (int32_t y = 0; y < image.height; ++y)
    for (int32_t x = left; x < right; ++x)
      for (size_t c = 0; c < 3; ++c) sums[c] += image.rgba[(size_t{1} * y * image.width + x) * 4 + c];
  for (float& sum : sums) sum /= static_cast<float>(image.height * (right - left));
  return sums;
}

std::string film() {
  // The 17 is in hundredths of a second, the unit of GIF files, and is read back as 0.17 s.
  GifWriter writer({64, 32}, 17);
  writer.add(evening());
  writer.add(plain(64, 32, {255, 0, 0}));
  // Of another size on purpose: the writer must stretch it over the whole 64 x 32, with no margin.
  writer.add(plain(7, 50, {0, 0, 255}));
  return writer.finish();
}

TEST(Gifs, PlayForEverAndKeepTheirColours) {
  const std::string file = film();
  EXPECT_TRUE(file.starts_with("GIF89a"));
  // The literal contains zero bytes, so its length is given: 11 letters and 5 bytes.
  EXPECT_NE(file.find(std::string("NETSCAPE2.0\x03\x01\0\0\0", 16)), std::string::npos);

  const std::vector<GifFrame> frames = decodeGif(file);
  ASSERT_EQ(frames.size(), 3u);
  for (const GifFrame& frame : frames) {
    EXPECT_EQ(frame.image.width, 64);
    EXPECT_EQ(frame.image.height, 32);
    EXPECT_FLOAT_EQ(frame.seconds, 0.17f);
  }
  // One plain colour needs no dithering and must come back exactly; the evening is just compared
  // by its means.
  EXPECT_EQ(frames[1].image.rgba, plain(64, 32, {255, 0, 0}).rgba);
  EXPECT_EQ(frames[2].image.rgba, plain(64, 32, {0, 0, 255}).rgba);
  for (const int32_t left : {0, 16, 32, 48}) {  // seen from some way off, dithered colours are the true ones
    const auto wanted = meanOf(evening(), left, left + 16), shown = meanOf(frames[0].image, left, left + 16);
    for (size_t c = 0; c < 3; ++c) EXPECT_NEAR(shown[c], wanted[c], 6) << left;
  }
  // A film without pictures is no file at all, not a header with nothing in it.
  EXPECT_EQ(GifWriter({64, 32}, 17).finish(), "");
}

// One by somebody else: a green square, a red dot that is taken away again, and a dot that stays.
TEST(Gifs, ShowWhatIsSeenAndNotWhatIsStored) {
  // The s at the end of the literal keeps its zero bytes; as a plain C string it would end at the
  // first of them.
  const std::string file =
      "GIF89a\x02\0\x02\0\xf1\0\0"
      "\0\0\0\0\xff\0\xff\0\0\0\0\xff"  // black, green, red and blue
      "\x21\xf9\x04\x04\x0a\0\0\0,\0\0\0\0\x02\0\x02\0\0\x02\x03\x4c\x98\x14\0"
      "\x21\xf9\x04\x0c\x14\0\0\0,\0\0\0\0\x01\0\x01\0\0\x02\x02\x54\x01\0"
      "\x21\xf9\x04\x04\x1e\0\0\0,\x01\0\x01\0\x01\0\x01\0\0\x02\x02\x5c\x01\0;"s;
  const std::vector<GifFrame> frames = decodeGif(file);
  ASSERT_EQ(frames.size(), 3u);
  // The first part of the colour that isn't zero names it, which is enough for pure colours.
  const auto pixel = [&](size_t frame, size_t at) {
    const uint8_t* rgb = &frames[frame].image.rgba[at * 4];
    return rgb[0] ? 'r' : rgb[1] ? 'g' : rgb[2] ? 'b' : '.';
  };
  std::string seen;
  for (size_t frame = 0; frame < 3; ++frame)
    for (size_t at = 0; at < 4; ++at) seen += pixel(frame, at);
  // Four pixels a frame. The dot turns gggg into rggg; in the third frame the green below it is
  // back and the last pixel is blue.
  EXPECT_EQ(seen, "ggggrggggggb");
  EXPECT_FLOAT_EQ(frames[1].seconds, 0.2f);
}

TEST(Gifs, DamagedFilesGiveNothingAndBreakNothing) {
  const std::string file = film();
  // Cuts lie close together at the start, where the headers are, and about a twentieth of the size
  // apart later on. At least two bytes are missing each time.
  for (size_t size = 0; size + 1 < file.size(); size += 1 + size / 20)
    EXPECT_TRUE(decodeGif(file.substr(0, size)).empty()) << size;
  // A fixed seed flips the same bits in each run, so a failure can be repeated.
  std::mt19937 random(7);
  for (int round = 0; round < 400; ++round) {
    std::string flipped = file;
    // One to four bits are flipped. The result may still be a readable film, so only the sizes of
    // its frames are checked.
    for (int i = 0; i < 1 + round % 4; ++i) flipped[random() % file.size()] ^= 1 << random() % 8;
    for (const GifFrame& frame : decodeGif(flipped))
      EXPECT_EQ(frame.image.rgba.size(), size_t{4} * frame.image.width * frame.image.height);
  }
}

}  // namespace
}  // namespace engine
