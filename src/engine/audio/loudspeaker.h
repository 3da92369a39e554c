#pragma once
// The sound device. It is opened in the background, may be missing and may go and come back; nobody waits for
// it. What is heard goes through Channels: each plays one sound, from a few seconds that lie ready for it.

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/math/math.h"

namespace engine {

class Samples;

namespace loudspeaker {

void open();
bool isReady();
// Whenever it isn't ready, once all channels are gone: takes what was opened meanwhile, and looks for another
// device in place of a lost one.
void recover();
void close();  // after the last channel is gone
void setPaused(bool paused);

// In place of a device: what would be heard, in stereo, whenever render() asks for the next stretch of it.
void openInMemory(int32_t rate);
std::vector<float> render(size_t frames);  // 1 is full scale, and what is too loud lies above it

}  // namespace loudspeaker

class Channel {
 public:
  // Starts at that frame with the first feed(). A placed sound comes from one direction, another is the same
  // in both ears.
  Channel(std::shared_ptr<Samples> samples, int64_t frame, bool placed);
  ~Channel();  // silent at once
  Channel(const Channel&) = delete;
  Channel& operator=(const Channel&) = delete;

  void set(float volume, float pitch, const Vec3& direction);
  void setVolume(float volume);
  void feed(bool loop);  // once a frame
  bool isOver() const;   // everything was heard
  bool hasLooped() const { return hasLooped_; }

 private:
  void takeBack();
  void queue(std::span<const int16_t> values);
  size_t read(std::span<int16_t> to, bool loop);

  std::shared_ptr<Samples> samples_;
  bool placed_;
  int64_t next_;  // frame
  uint32_t source_ = 0;
  std::vector<uint32_t> buffers_;
  std::vector<uint32_t> free_;  // those that aren't queued
  bool hasLooped_ = false;
  bool ended_ = false;  // nothing is left to queue
};

}  // namespace engine
