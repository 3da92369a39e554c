/*
 * Writes and reads animated GIFs in memory through giflib. The writer brings each picture to one
 * size, dithers it to a fixed colour table and passes it on row by row; the encoded bytes gather
 * in a string that finish hands out. The reader walks the records and paints each picture over
 * what the earlier ones left, so its frames are whole pictures even where the file stores only
 * parts. An error anywhere in reading gives no frames at all.
 */
#include "engine/render/gif.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>

#include <gif_lib.h>

namespace engine {

namespace {

constexpr int64_t kMaxMoviePixels = 64 << 20;  // of all pictures together

// Blends the four nearest pixels for each new one. The picture must have at least one pixel each
// way, or the clamp in `between` has no valid range.
Image resized(const Image& image, ImageSize size) {
  struct Mix {
    size_t first, second;
    float share;  // of the second
  };
  // Compares the middles of pixels: from 4 to 2 the first lies at 0.5 * 4 / 2 - 0.5 = 0.5, an even
  // mix of pixels 0 and 1. Enlarging from 2 to 4 gives -0.25 there, which the clamp moves to 0.
  const auto between = [](int32_t from, int32_t to) {
    std::vector<Mix> mixes;
    for (int32_t i = 0; i < to; ++i) {
      const float place = std::clamp(
          (static_cast<float>(i) + 0.5f) * static_cast<float>(from) / static_cast<float>(to) - 0.5f, 0.0f,
          static_cast<float>(from - 1));
      const auto first = static_cast<size_t>(place);
      mixes.push_back(
          {first, std::min(first + 1, static_cast<size_t>(from - 1)), place - static_cast<float>(first)});
    }
    return mixes;
  };
  const std::vector<Mix> columns = between(image.width, size.width),
                         rows = between(image.height, size.height);
  const auto at = [&image](size_t x, size_t y, size_t channel) {
    return static_cast<float>(image.rgba[(y * static_cast<size_t>(image.width) + x) * 4 + channel]);
  };
  Image result{size.width, size.height, {}};
  result.rgba.reserve(size_t{4} * size.width * size.height);
  for (const Mix& y : rows)
    for (const Mix& x : columns)
      for (size_t channel = 0; channel < 4; ++channel) {
        const float upper = std::lerp(at(x.first, y.first, channel), at(x.second, y.first, channel), x.share);
        const float lower =
            std::lerp(at(x.first, y.second, channel), at(x.second, y.second, channel), x.share);
        // The half rounds to the nearest value, where the cast alone would cut off.
        result.rgba.push_back(static_cast<uint8_t>(std::lerp(upper, lower, y.share) + 0.5f));
      }
  return result;
}

// --- The colours of every file that is written: 6 reds, 7 greens and 6 blues

constexpr std::array<int32_t, 3> kLevels{6, 7, 6};

// The nearest level, by adding about half the divisor: for red, 25 gives 252 / 255 = 0 and 26
// gives 257 / 255 = 1, which valueOf turns back into 51. Values outside 0 to 255, which the
// dithering produces, are clamped.
int32_t levelOf(int32_t value, size_t channel) {
  const int32_t last = kLevels[channel] - 1;
  return (std::clamp(value, 0, 255) * last + 127) / 255;
}
int32_t valueOf(int32_t level, size_t channel) { return level * 255 / (kLevels[channel] - 1); }

// Has to run in the order in which Dither::row builds its index: red 1, green 2, blue 3 is (1 * 7
// + 2) * 6 + 3 = 57. The levels fill 252 entries; the last four stay black and unused.
std::array<GifColorType, 256> colorTable() {
  std::array<GifColorType, 256> colors{};
  size_t i = 0;
  for (int32_t r = 0; r < kLevels[0]; ++r)
    for (int32_t g = 0; g < kLevels[1]; ++g)
      for (int32_t b = 0; b < kLevels[2]; ++b)
        colors[i++] = {static_cast<GifByteType>(valueOf(r, 0)), static_cast<GifByteType>(valueOf(g, 1)),
                       static_cast<GifByteType>(valueOf(b, 2))};
  return colors;
}

// What a pixel misses of its colour is handed on to its neighbours (Floyd and Steinberg).
class Dither {
 public:
  // The spare column at each side takes what the first and last pixels hand outwards, so row needs
  // no test for the edges.
  explicit Dither(int32_t width) : here_(size_t{3} * (width + 2)), below_(here_.size()) {}

  // Rows must come from the top down, as each leaves its errors for the next. `indexes` sets the
  // number of pixels and must be as long as the width given at the start.
  void row(const uint8_t* rgba, std::vector<GifPixelType>& indexes) {
    for (size_t x = 0; x < indexes.size(); ++x) {
      int32_t index = 0;
      for (size_t channel = 0; channel < 3; ++channel) {
        const size_t at = (x + 1) * 3 + channel;
        const int32_t wanted = rgba[x * 4 + channel] + here_[at] / 16;
        const int32_t level = levelOf(wanted, channel);
        // Taken from the clamped value, so that what no colour can show doesn't pile up. Red 100
        // gets level 2, which is 102, and misses -2: the right neighbour receives -14 sixteenths.
        // The shares 7, 3, 5 and 1 add up to 16, the whole error.
        const int32_t missing = std::clamp(wanted, 0, 255) - valueOf(level, channel);
        here_[at + 3] += missing * 7;
        below_[at - 3] += missing * 3;
        below_[at] += missing * 5;
        below_[at + 3] += missing;
        index = index * kLevels[channel] + level;
      }
      indexes[x] = static_cast<GifPixelType>(index);
    }
    // The errors gathered for the next row become the current ones, and the used-up row is emptied
    // to gather anew.
    here_.swap(below_);
    std::fill(below_.begin(), below_.end(), 0);
  }

 private:
  std::vector<int32_t> here_, below_;  // sixteenths, with a column more at each side
};

}  // namespace

// --- Writing

struct GifWriter::File {
  std::string bytes;
  GifFileType* gif = nullptr;
  ImageSize size;
  int32_t hundredths = 0;

  // Closing still writes the end of the file into `bytes`, which is alive while the destructor's
  // body runs. The exchange makes a second close do nothing.
  ~File() { close(); }
  void close() {
    if (gif) EGifCloseFile(std::exchange(gif, nullptr), nullptr);
  }
  // giflib takes a smaller result than `count` for a failure; a string takes all of it.
  static int write(GifFileType* gif, const GifByteType* bytes, int count) {
    static_cast<std::string*>(gif->UserData)->append(reinterpret_cast<const char*>(bytes), count);
    return count;
  }

  void begin() {
    constexpr unsigned char kForEver[] = {1, 0, 0};
    gif = EGifOpen(&bytes, &File::write, nullptr);
    if (!gif) return;
    // Must come before the screen description, which writes the header with the version; the
    // extensions need the later one.
    EGifSetGifVersion(gif, true);
    const auto colors = colorTable();
    ColorMapObject* map = GifMakeMapObject(static_cast<int>(colors.size()), colors.data());
    EGifPutScreenDesc(gif, size.width, size.height, 8, 0, map);
    // giflib has made its own copy of the colours by now.
    GifFreeMapObject(map);
    // Makes players repeat the film without end; it concerns the whole file and so goes ahead of
    // the first picture.
    EGifPutExtensionLeader(gif, APPLICATION_EXT_FUNC_CODE);
    EGifPutExtensionBlock(gif, 11, "NETSCAPE2.0");
    EGifPutExtensionBlock(gif, sizeof(kForEver), kForEver);
    EGifPutExtensionTrailer(gif);
  }
};

// Opens nothing yet: the first picture does, so a writer that got none finishes with an empty
// string.
GifWriter::GifWriter(ImageSize size, int32_t hundredths) : file_(std::make_unique<File>()) {
  file_->size = size;
  file_->hundredths = hundredths;
}
// Defined here, where File is complete, as its unique_ptr needs that to delete it.
GifWriter::GifWriter(GifWriter&&) noexcept = default;
GifWriter::~GifWriter() = default;

// Empty pictures are passed over before anything is opened, so they leave no trace in the file.
void GifWriter::add(const Image& picture) {
  const ImageSize size = file_->size;
  if (picture.rgba.empty() || size.width <= 0 || size.height <= 0) return;
  if (!file_->gif) file_->begin();
  GifFileType* gif = file_->gif;
  if (!gif) return;

  // Each picture covers the whole area and is opaque, so the one before can be left standing. The
  // block applies to the picture that follows it and must be written first.
  const GraphicsControlBlock control{DISPOSE_DO_NOT, false, file_->hundredths, NO_TRANSPARENT_COLOR};
  GifByteType bytes[4];
  EGifPutExtension(gif, GRAPHICS_EXT_FUNC_CODE, static_cast<int>(EGifGCBToExtension(&control, bytes)), bytes);
  EGifPutImageDesc(gif, 0, 0, size.width, size.height, false, nullptr);
  const Image scaled = resized(picture, size);
  // New for each picture, so that errors from the bottom of one don't run into the top of the
  // next.
  Dither dither(size.width);
  std::vector<GifPixelType> indexes(static_cast<size_t>(size.width));
  for (size_t y = 0; y < static_cast<size_t>(size.height); ++y) {
    dither.row(&scaled.rgba[y * indexes.size() * 4], indexes);
    EGifPutLine(gif, indexes.data(), size.width);
  }
}

// The string is complete only after closing. Nothing stays open or stored behind, so a later add
// begins a new file.
std::string GifWriter::finish() {
  file_->close();
  return std::exchange(file_->bytes, {});
}

// --- Reading

namespace {

class GifReader {
 public:
  // DGifOpen reads the header at once through read, which uses rest_; that member must therefore
  // stay declared before gif_.
  explicit GifReader(std::string_view file) : rest_(file), gif_(DGifOpen(this, &GifReader::read, nullptr)) {}
  ~GifReader() {
    if (gif_) DGifCloseFile(gif_, nullptr);
  }
  // A copy would close the same giflib file a second time, and giflib would still read through the
  // first object.
  GifReader(const GifReader&) = delete;

  std::vector<GifFrame> frames() {
    // Also ends here when giflib didn't recognise the file. The size is tested before the memory
    // for it is asked for.
    if (!gif_ || !fits(gif_->SWidth, gif_->SHeight)) return {};
    // Starts out with all pixels transparent.
    seen_ = {gif_->SWidth, gif_->SHeight, std::vector<uint8_t>(size_t{4} * gif_->SWidth * gif_->SHeight)};
    for (GifRecordType record = UNDEFINED_RECORD_TYPE; record != TERMINATE_RECORD_TYPE;) {
      // The loop ends well only at the closing record, so a file cut short gives nothing.
      if (DGifGetRecordType(gif_, &record) == GIF_ERROR) return {};
      if (record == EXTENSION_RECORD_TYPE && !readExtension()) return {};
      if (record == IMAGE_DESC_RECORD_TYPE && !readPicture()) return {};
    }
    return std::move(frames_);
  }

 private:
  // At the end of the data it hands over fewer bytes than asked, which giflib reports as an error.
  static int read(GifFileType* gif, GifByteType* to, int count) {
    std::string_view& rest = static_cast<GifReader*>(gif->UserData)->rest_;
    const size_t taken = std::min(rest.size(), static_cast<size_t>(count));
    std::memcpy(to, rest.data(), taken);
    rest.remove_prefix(taken);
    return static_cast<int>(taken);
  }
  // Adds up over the whole file, with the canvas once at the start and then each part and the full
  // frame copied for it. With full pictures of 1024 x 1024, 1 + 2n may reach 64 of those areas, so
  // 31 frames pass and the next one fails the file.
  bool fits(int64_t width, int64_t height) {
    pixels_ += width * height;
    return width > 0 && height > 0 && pixels_ <= kMaxMoviePixels;
  }

  // The time and the manner of the next picture; whatever else is said there means nothing to us.
  bool readExtension() {
    int kind = 0;
    GifByteType* block = nullptr;
    if (DGifGetExtension(gif_, &kind, &block) == GIF_ERROR) return false;
    // The first byte of a block is its length, the data stand behind it.
    if (kind == GRAPHICS_EXT_FUNC_CODE && block) DGifExtensionToGCB(block[0], block + 1, &control_);
    // The remaining blocks have to be read even when unused, or the next record would be looked
    // for in the middle of this one.
    while (block)
      if (DGifGetExtensionNext(gif_, &block) == GIF_ERROR) return false;
    return true;
  }

  bool readPicture() {
    if (DGifGetImageDesc(gif_) == GIF_ERROR) return false;
    const GifImageDesc& part = gif_->Image;
    // A picture's own colours go before those of the whole file; with neither its indexes mean
    // nothing and reading fails.
    const ColorMapObject* colors = part.ColorMap ? part.ColorMap : gif_->SColorMap;
    if (!colors || !fits(part.Width, part.Height) || !fits(seen_.width, seen_.height)) return false;
    // Must be taken before the painting; the other modes get by without the copy.
    const Image before = control_.DisposalMode == DISPOSE_PREVIOUS ? seen_ : Image();

    std::vector<GifPixelType> line(static_cast<size_t>(part.Width));
    for (const int32_t y : rowsOf(part)) {
      if (DGifGetLine(gif_, line.data(), part.Width) == GIF_ERROR) return false;
      for (int32_t x = 0; x < part.Width; ++x)
        if (const int32_t index = line[static_cast<size_t>(x)];
            index != control_.TransparentColor && index < colors->ColorCount)
          set(part.Left + x, part.Top + y, colors->Colors[index]);
    }
    // Stored before the disposal below, which only prepares the canvas for the next picture. A
    // delay of 10 becomes 0.1 seconds.
    frames_.push_back({seen_, static_cast<float>(control_.DelayTime) / 100});

    if (control_.DisposalMode == DISPOSE_PREVIOUS) seen_ = before;
    if (control_.DisposalMode == DISPOSE_BACKGROUND) clear(part);
    // An extension speaks for one picture only; the next without its own gets the usual values.
    control_ = kUsual;
    return true;
  }

  // In the order in which they are stored.
  static std::vector<int32_t> rowsOf(const GifImageDesc& part) {
    std::vector<int32_t> rows;
    if (part.Interlace)
      for (const auto& [first, step] : {std::pair{0, 8}, {4, 8}, {2, 4}, {1, 2}})
        for (int32_t y = first; y < part.Height; y += step) rows.push_back(y);
    else
      for (int32_t y = 0; y < part.Height; ++y) rows.push_back(y);
    return rows;
  }

  // Parts may reach beyond the canvas; set and clear skip the pixels for which this is null. The
  // factor of type size_t keeps the product from being worked out in 32 bits.
  uint8_t* at(int32_t x, int32_t y) {  // null outside
    const bool isInside = x >= 0 && y >= 0 && x < seen_.width && y < seen_.height;
    return isInside ? &seen_.rgba[(size_t{1} * y * seen_.width + x) * 4] : nullptr;
  }
  void set(int32_t x, int32_t y, const GifColorType& color) {
    const uint8_t rgba[] = {color.Red, color.Green, color.Blue, 255};
    if (uint8_t* pixel = at(x, y)) std::memcpy(pixel, rgba, sizeof(rgba));
  }
  // Makes the part transparent again and takes no background colour from the file.
  void clear(const GifImageDesc& part) {
    for (int32_t y = part.Top; y < part.Top + part.Height; ++y)
      for (int32_t x = part.Left; x < part.Left + part.Width; ++x)
        if (uint8_t* pixel = at(x, y)) std::memset(pixel, 0, 4);
  }

  static constexpr GraphicsControlBlock kUsual{DISPOSAL_UNSPECIFIED, false, 0, NO_TRANSPARENT_COLOR};
  std::string_view rest_;
  GifFileType* gif_;
  GraphicsControlBlock control_ = kUsual;
  int64_t pixels_ = 0;  // decoded so far
  Image seen_;
  std::vector<GifFrame> frames_;
};

}  // namespace

// The frames own their pixels, so `file` has to last only for this call.
std::vector<GifFrame> decodeGif(std::string_view file) { return GifReader(file).frames(); }

}  // namespace engine
