/*
 * Shows a video as a texture whose picture follows the clock, with its sound on a scene object
 * beside it. Drawing calls handle(), which works out the picture that is due, skips those that
 * were missed and sets the new pixels. FilePlayer starts and stops both halves together; after the
 * start, nothing ties the sound's position to the picture's.
 */
#include "engine/render/video_player.h"

#include "engine/asset/assets.h"
#include "engine/audio/audio_source.h"
#include "engine/object/scene_object.h"
#include "engine/render/video_file.h"
#include "engine/time/time.h"

namespace engine {
namespace {

// Pictures are only made when somebody draws them: a video that nobody sees costs nothing.
class VideoTexture final : public Texture {
 public:
  explicit VideoTexture(VideoFile& file) : file_(file) {
    owned_ = true;
    const auto [width, height] = file.size();
    // Transparent until the first picture, and of the video's size, so that each picture fits as a
    // part in showDue().
    setPixels({width, height, std::vector<uint8_t>(size_t{4} * width * height)});
  }

  void start() {
    file_.rewind();
    startedAt_ = time::now();
    shown_ = 0;
    isPlaying_ = true;
  }
  void stop() { isPlaying_ = false; }

  uint32_t handle() const override {
    const_cast<VideoTexture*>(this)->showDue();
    return Texture::handle();
  }

 private:
  void showDue() {
    if (!isPlaying_) return;
    // With pictures of 0.04 seconds, 0.1 seconds after the start give 1 + 2 = 3. If none was shown
    // yet, two are skipped and the third is drawn.
    const auto due = 1 + static_cast<int64_t>((time::now() - startedAt_) / file_.frameLength());
    if (due <= shown_) return;
    for (; shown_ + 1 < due; ++shown_)
      if (!file_.skip()) return stop();
    ++shown_;
    if (const std::optional<Image> image = file_.next()) setPixels(0, 0, *image);
  }

  VideoFile& file_;
  double startedAt_ = 0;
  int64_t shown_ = 0;  // pictures so far
  bool isPlaying_ = false;
};

class FilePlayer final : public VideoPlayer {
 public:
  FilePlayer(std::unique_ptr<VideoFile> file, AudioClip* sound)
      : file_(std::move(file)), picture_(*file_), sound_(sound) {}
  ~FilePlayer() override { stop(); }

  Texture* picture() override { return &picture_; }
  float length() const override { return file_->length(); }
  void play() override {
    // Ends an earlier run first, so that its speaker doesn't sound along with the new one.
    stop();
    picture_.start();
    // A video without sound plays silently.
    if (!sound_) return;
    speaker_ = create("Video");
    auto* source = speaker_->add<AudioSource>();
    source->setClip(sound_);
    source->volume = volume;
    source->play();
  }
  void stop() override {
    picture_.stop();
    destroy(speaker_.get());
  }

 private:
  // Declared before picture_, which takes a reference to the file when it is built and must go
  // before it.
  const std::unique_ptr<VideoFile> file_;
  VideoTexture picture_;
  const Ref<AudioClip> sound_;
  Ref<SceneObject> speaker_;
};

std::unique_ptr<VideoPlayer> playerOf(const FileAsset* stored, AudioClip* sound) {
  // The video gets a copy of the bytes, so it doesn't depend on the stored asset.
  std::unique_ptr<VideoFile> file = stored ? VideoFile::open(std::string(stored->bytes())) : nullptr;
  return file ? std::make_unique<FilePlayer>(std::move(file), sound) : nullptr;
}

}  // namespace

std::unique_ptr<VideoPlayer> VideoPlayer::openFile(std::string_view path) {
  // One path is asked for as two kinds of asset: the file for the pictures, and a clip for the
  // sound, which may be missing.
  return playerOf(assets::loadBuiltIn<FileAsset>(path), assets::loadBuiltIn<AudioClip>(path));
}

std::unique_ptr<VideoPlayer> VideoPlayer::openFrom(std::string_view bundle, std::string_view path) {
  return playerOf(assets::load<FileAsset>(bundle, path), assets::load<AudioClip>(bundle, path));
}

}  // namespace engine
