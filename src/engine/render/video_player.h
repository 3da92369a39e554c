#pragma once
// VideoPlayer: plays a video, with its sound, into a texture.

#include <memory>
#include <string_view>

#include "engine/object/callback.h"
#include "engine/render/texture.h"

namespace engine {

class VideoPlayer {
 public:
  virtual ~VideoPlayer() = default;

  virtual Texture* picture() = 0;    // lives as long as the player
  virtual float length() const = 0;  // seconds
  virtual void play() = 0;           // from the beginning, its sound at this volume:
  float volume = 1;
  virtual void stop() = 0;

  // A video that comes with the program: an Ogg file with Theora pictures, and for its sound an audio clip of
  // the same name. Null when there is none.
  static std::unique_ptr<VideoPlayer> open(std::string_view path) { return Open(path); }
  static std::unique_ptr<VideoPlayer> openFile(std::string_view path);
  // The same from an open bundle.
  static std::unique_ptr<VideoPlayer> openFrom(std::string_view bundle, std::string_view path);
  static inline Callback<std::unique_ptr<VideoPlayer>(std::string_view)> Open =
      openFile;  // for tests to replace
};

}  // namespace engine
