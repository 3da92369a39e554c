#pragma once
// AudioSource: plays a clip of its own, and any number of others on top of it as one-shots.
//
// Volume, pitch, muting and output hold for everything it plays, also for what sounds already. It falls
// silent when it is hidden or gets another clip. Sounds follow unscaled time, see audio.h.

#include <span>

#include "engine/audio/audio_clip.h"
#include "engine/audio/audio_mixer.h"
#include "engine/object/component.h"

namespace engine {

class AudioSource : public Component {
  CLASS(AudioSource, Component)

  float volume = 1;  // 0 to 1
  float pitch = 1;   // 2: twice as fast and an octave higher
  bool loop = false;
  bool mute = false;
  int32_t priority = 128;  // when too much plays at once, sounds of the highest number go first
  MixerGroup output;

  // A placed sound comes from where its object is, as heard at the main camera: at full volume within
  // nearDistance, and at half of it at twice the distance.
  bool placed = false;
  float nearDistance = 1;

  AudioClip* clip() const { return clip_; }
  void setClip(AudioClip* clip);

  void play();  // from the start, or on from where it was paused; nothing while hidden or without a clip
  void playOneShot(AudioClip* clip, float scale = 1, float pitch = 1);  // both on top of the source's
  void pause();
  void resume();
  void stop();             // one-shots too
  bool isPlaying() const;  // one-shots count, a pause doesn't

  // How loud each of the bands is that the sound divides into now, from low to high: 1 for a pure tone at
  // full scale. Volumes don't count.
  enum class Window { Rectangular, BlackmanHarris };
  void spectrum(std::span<float> bands, Window window = Window::Rectangular) const;

  void onHidden() override;

 protected:
  Ref<AudioClip> clip_;

 public:
  FIELDS((clip_, "clip"), volume, pitch, loop, mute, priority, output, placed, nearDistance)
};

}  // namespace engine
