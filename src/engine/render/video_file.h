#pragma once
// VideoFile: the pictures of a video, one after the other. It reads Ogg files with Theora pictures.

#include <memory>
#include <optional>
#include <string>

#include "engine/render/image.h"

namespace engine {

class VideoFile {
 public:
  static std::unique_ptr<VideoFile> open(std::string bytes);  // null when it isn't one
  ~VideoFile();

  ImageSize size() const;
  float length() const;       // seconds
  float frameLength() const;  // of one picture

  void rewind();
  bool skip();                  // the next picture, faster than showing it; false at the end
  std::optional<Image> next();  // nothing at the end

 private:
  struct Stream;
  explicit VideoFile(std::unique_ptr<Stream> stream);
  std::unique_ptr<Stream> stream_;
};

}  // namespace engine
