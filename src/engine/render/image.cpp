/*
 * Turns PNG and JPEG files into RGBA pixels, writes PNG files and cuts pieces out of images. The
 * first bytes tell the kind of a file, and isSound() checks the size in its head before memory for
 * the pixels is taken. PNG goes through libpng's simplified interface. For JPEG, JpegReader has to
 * run readHead() before readPixels(), and the caller allocates the pixels in between. Failures end
 * in an empty optional, or an empty string from encodePng().
 */
#include "engine/render/image.h"

#include <algorithm>
#include <csetjmp>
#include <cstdio>
#include <cstring>

#include <jpeglib.h>

#include <jerror.h>
#include <png.h>

namespace engine {

namespace {

constexpr int64_t kMaxSide = 8192;
constexpr int64_t kMaxPixels = 32 << 20;
constexpr int kMaxJpegScans = 100;  // a small file can ask for thousands of them, each as long as a picture

// The sides are checked before the product, which therefore can't overflow. 8192 by 4096 is
// exactly kMaxPixels and passes; 8192 by 8192 doesn't.
bool isSound(int64_t width, int64_t height) {
  return width > 0 && height > 0 && width <= kMaxSide && height <= kMaxSide && width * height <= kMaxPixels;
}

bool isPng(std::string_view file) { return file.starts_with("\x89PNG\r\n\x1a\n"); }
bool isJpeg(std::string_view file) { return file.starts_with("\xff\xd8\xff"); }

// Frees what libpng holds, however reading or writing ended.
struct PngFile {
  png_image png{.version = PNG_IMAGE_VERSION};
  ~PngFile() { png_image_free(&png); }
};

std::optional<ImageSize> pngSize(std::string_view file) {
  // 8 bytes of mark, 4 of length and 4 of name put the width at 16 and the height at 20.
  constexpr size_t kHead = 24;  // mark, then length and name of the first chunk, which begins with the size
  if (file.size() < kHead || file.substr(12, 4) != "IHDR") return std::nullopt;
  // Highest byte first: 00 00 02 80 gives 640. Without the cast, bytes from 0x80 on could count as
  // negative; in 64 bits even the largest value stays positive, for isSound() to refuse.
  const auto number = [&file](size_t at) {
    int64_t value = 0;
    for (size_t i = 0; i < 4; ++i) value = value << 8 | static_cast<uint8_t>(file[at + i]);
    return value;
  };
  if (!isSound(number(16), number(20))) return std::nullopt;
  return ImageSize{static_cast<int32_t>(number(16)), static_cast<int32_t>(number(20))};
}

std::optional<Image> decodePng(std::string_view file) {
  PngFile reader;
  png_image& png = reader.png;
  if (!png_image_begin_read_from_memory(&png, file.data(), file.size()) || !isSound(png.width, png.height))
    return std::nullopt;
  // Set between the two steps of reading: PNG_IMAGE_SIZE depends on it, and libpng converts
  // whatever the file holds to these four bytes.
  png.format = PNG_FORMAT_RGBA;
  Image image{static_cast<int32_t>(png.width), static_cast<int32_t>(png.height), {}};
  image.rgba.resize(PNG_IMAGE_SIZE(png));
  if (!png_image_finish_read(&png, nullptr, image.rgba.data(), 0, nullptr)) return std::nullopt;
  return image;
}

// libjpeg leaves through a jump, which skips destructors: nothing below it may own anything but through
// JpegReader, and its callers keep what they fill outside.
struct JpegReader {
  // Zeroed, so that the destructor can run even if nothing was created. It points to members of
  // this object and back to it, so a JpegReader must stay where it is.
  jpeg_decompress_struct jpeg{};
  jpeg_error_mgr errors{};
  jpeg_progress_mgr progress{};
  jmp_buf leave{};

  JpegReader() {
    // Errors need their handler before jpeg_create_decompress(), which can fail itself.
    jpeg.err = jpeg_std_error(&errors);
    jpeg.client_data = this;
    errors.error_exit = [](j_common_ptr jpeg) { stop(jpeg); };
    errors.output_message = [](j_common_ptr) {};
    // Levels below 0 are warnings. Only the one for a file that ends too early stops the reading;
    // after others libjpeg goes on as well as it can.
    errors.emit_message = [](j_common_ptr jpeg, int level) {
      if (level < 0 && jpeg->err->msg_code == JWRN_JPEG_EOF) stop(jpeg);
    };
    progress.progress_monitor = [](j_common_ptr jpeg) {
      if (reinterpret_cast<j_decompress_ptr>(jpeg)->input_scan_number > kMaxJpegScans) stop(jpeg);
    };
  }
  ~JpegReader() { jpeg_destroy_decompress(&jpeg); }

  bool readHead(std::string_view file) {
    // Gives 0 at first; an error jumps back here with 1. The place is valid only until this method
    // returns, so readPixels() has to set its own.
    if (setjmp(leave)) return false;
    jpeg_create_decompress(&jpeg);
    // Not in the constructor, because jpeg_create_decompress() clears all but err and client_data.
    jpeg.progress = &progress;
    jpeg_mem_src(&jpeg, reinterpret_cast<const unsigned char*>(file.data()), file.size());
    jpeg_read_header(&jpeg, TRUE);
    return isSound(jpeg.image_width, jpeg.image_height);
  }

  // Needs a successful readHead() and room for width * height * 4 bytes.
  bool readPixels(uint8_t* rgba) {
    if (setjmp(leave)) return false;
    // Has to come after the head is read, which sets a default, and before decompressing starts.
    // The fourth byte is filled with full opacity.
    jpeg.out_color_space = JCS_EXT_RGBA;
    jpeg_start_decompress(&jpeg);
    while (jpeg.output_scanline < jpeg.output_height) {
      JSAMPROW row = rgba + size_t{jpeg.output_scanline} * jpeg.output_width * 4;
      jpeg_read_scanlines(&jpeg, &row, 1);
    }
    return true;
  }

 private:
  [[noreturn]] static void stop(j_common_ptr jpeg) {
    std::longjmp(static_cast<JpegReader*>(jpeg->client_data)->leave, 1);
  }
};

std::optional<Image> decodeJpeg(std::string_view file) {
  JpegReader reader;
  if (!reader.readHead(file)) return std::nullopt;
  Image image{
      static_cast<int32_t>(reader.jpeg.image_width), static_cast<int32_t>(reader.jpeg.image_height), {}};
  image.rgba.resize(size_t{4} * reader.jpeg.image_width * reader.jpeg.image_height);
  if (!reader.readPixels(image.rgba.data())) return std::nullopt;
  return image;
}

}  // namespace

// Success doesn't promise that decodeImage() works: for PNG only the first 24 bytes are looked at.
std::optional<ImageSize> imageSize(std::string_view file) {
  if (isPng(file)) return pngSize(file);
  if (!isJpeg(file)) return std::nullopt;
  JpegReader reader;
  if (!reader.readHead(file)) return std::nullopt;
  return ImageSize{static_cast<int32_t>(reader.jpeg.image_width),
                   static_cast<int32_t>(reader.jpeg.image_height)};
}

std::optional<Image> decodeImage(std::string_view file) {
  return isPng(file) ? decodePng(file) : isJpeg(file) ? decodeJpeg(file) : std::nullopt;
}

std::string encodePng(const Image& image) {
  const size_t count = image.rgba.size() / 4;
  if (count == 0 || count != size_t{1} * image.width * image.height) return {};
  std::vector<uint8_t> rgb;  // what has no opacity is stored without
  const auto isOpaque = [&image](size_t i) { return image.rgba[i * 4 + 3] == 255; };
  // Stops at the first pixel that isn't opaque, which leaves rgb too short: if that is pixel 40 of
  // 100, it has 120 bytes instead of 300, and the picture is stored with opacity.
  for (size_t i = 0; i < count && isOpaque(i); ++i)
    rgb.insert(rgb.end(), &image.rgba[i * 4], &image.rgba[i * 4 + 3]);
  const bool opaque = rgb.size() == count * 3;

  PngFile writer;
  png_image& png = writer.png;
  png.width = static_cast<png_uint_32>(image.width);
  png.height = static_cast<png_uint_32>(image.height);
  png.format = opaque ? PNG_FORMAT_RGB : PNG_FORMAT_RGBA;
  const uint8_t* pixels = opaque ? rgb.data() : image.rgba.data();
  // An upper limit, so one attempt is enough; writing then puts the true length into size.
  png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(png);
  std::string file(size, '\0');
  if (!png_image_write_to_memory(&png, file.data(), &size, 0, pixels, 0, nullptr)) return {};
  file.resize(size);
  return file;
}

Image cropped(const Image& image, int32_t x, int32_t y, int32_t width, int32_t height) {
  // Both ends are clamped, not the width: for an image 10 wide, x = -2 and width = 5 give left 0
  // and right 3. A part wholly outside comes out empty.
  const int32_t left = std::clamp(x, 0, image.width), top = std::clamp(y, 0, image.height);
  const int32_t right = std::clamp(x + width, left, image.width);
  const int32_t bottom = std::clamp(y + height, top, image.height);
  Image part{right - left, bottom - top, {}};
  part.rgba.reserve(size_t{4} * part.width * part.height);
  for (int32_t row = top; row < bottom; ++row) {
    const auto start = image.rgba.begin() + (ptrdiff_t{row} * image.width + left) * 4;
    part.rgba.insert(part.rgba.end(), start, start + ptrdiff_t{part.width} * 4);
  }
  return part;
}

}  // namespace engine
