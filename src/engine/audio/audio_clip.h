#pragma once
// AudioClip: a sound of a bundle, an OGG, WAV or FLAC file with one or two channels.
//
// Short clips are decoded when they are first played and kept until releaseMemory(); long ones are decoded
// while they play. A clip may be released, unloaded or destroyed while it sounds: it is heard to its end.

#include <memory>

#include "engine/asset/asset.h"

namespace engine {

class Sound;

class AudioClip final : public Asset {
 public:
  static constexpr std::string_view kAssetKind = "sound";
  static std::unique_ptr<AudioClip> open(const AssetData& data);

  float length() const;  // seconds
  bool isLong() const;   // decoded while it plays, as music is
  void releaseMemory() override;

  const std::shared_ptr<Sound>& sound() const { return sound_; }  // for who plays it

 private:
  std::shared_ptr<Sound> sound_;
};

}  // namespace engine
