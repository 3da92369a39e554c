#pragma once
// Voices: everything that plays now. A voice keeps its time by the clock of the game; a channel makes it
// heard, if there is a device and enough of them.

#include <functional>
#include <memory>
#include <vector>

#include "engine/audio/audio_source.h"
#include "engine/audio/loudspeaker.h"
#include "engine/audio/samples.h"

namespace engine {

struct Voice {
  Ref<AudioSource> source;
  std::shared_ptr<Sound> sound;
  bool oneShot = false;
  float scale = 1;
  float ownPitch = 1;  // on top of the source's
  bool paused = false;
  uint64_t number = 0;  // of its own, from start()

  double position = 0;  // seconds into the sound, when it was last settled
  double settledAt = 0;
  double startedAt = 0;
  float pitch = 1;
  std::unique_ptr<Channel> channel;
  float heard = 0;                    // the volume of the channel, or that of its last one
  double swellsAt = 0;                // one that begins in the middle of its sound would click
  std::shared_ptr<Samples> analysed;  // for the spectrum

  double positionNow() const;
  bool loops() const { return !oneShot && source->loop; }
  bool isOver() const;
  void settle();  // before a pause begins or ends, and once a frame
  void setPaused(bool paused);
};

namespace voices {

std::vector<Voice>& all();     // the oldest first
uint64_t start(Voice voice);   // gives its number
Voice* find(uint64_t number);  // null when it is over
void end(uint64_t number);
void endIf(const std::function<bool(const Voice&)>& isMeant);  // they die away within a moment, music slower

}  // namespace voices
}  // namespace engine
