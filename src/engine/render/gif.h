#pragma once
// Animated pictures: GIF files.
//
// GifWriter makes one that plays for ever, picture by picture, since each of them takes some milliseconds.
// All share one table of colours; what lies between two of them is dithered.

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/render/image.h"

namespace engine {

struct GifFrame {
  Image image;  // all that is seen then, not only what changed
  float seconds = 0;
};

// Nothing for a damaged file, or one with more pixels than a long animation in full size.
std::vector<GifFrame> decodeGif(std::string_view file);

class GifWriter {
 public:
  GifWriter(ImageSize size, int32_t hundredths);  // of a second, for which each picture is shown
  GifWriter(GifWriter&&) noexcept;
  ~GifWriter();

  void add(const Image& picture);  // of any size: it is scaled smoothly
  std::string finish();            // the file; empty without pictures

 private:
  struct File;
  std::unique_ptr<File> file_;
};

}  // namespace engine
