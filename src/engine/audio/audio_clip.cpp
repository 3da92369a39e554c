/*
 * Opens a bundle's sound as an asset and passes questions about length, decoding and memory on to
 * the Sound, which it shares with whoever plays it.
 */
#include "engine/audio/audio_clip.h"

#include "engine/audio/samples.h"

namespace engine {

REGISTER_ASSET(AudioClip, &AudioClip::open)

std::unique_ptr<AudioClip> AudioClip::open(const AssetData& data) {
  std::shared_ptr<Sound> sound = Sound::open(data);
  // What can't be decoded gives no clip, so a clip from here has its sound and the methods below
  // don't check.
  if (!sound) return nullptr;
  auto clip = std::make_unique<AudioClip>();
  clip->name = data.name;
  clip->sound_ = std::move(sound);
  return clip;
}

float AudioClip::length() const { return static_cast<float>(sound_->length()); }
bool AudioClip::isLong() const { return sound_->isLong(); }
void AudioClip::releaseMemory() { sound_->releaseMemory(); }

}  // namespace engine
