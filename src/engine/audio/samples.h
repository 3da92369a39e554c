#pragma once
// The inside of a sound file. Sound knows its form and length and is shared by the clip and by everything
// that plays it, so a clip may go while it still sounds. Samples decodes it, as far as somebody reads.

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/asset/asset.h"

namespace engine {

class Samples {
 public:
  // `keep`: what was decoded stays in memory, for many readers; else for one that reads from front to back.
  Samples(const AssetData& data, bool keep);
  ~Samples();

  bool isSound() const { return decoder_ != nullptr; }  // as long as nothing was read
  int32_t channels() const { return channels_; }        // 1 or 2; a frame has a value for each
  int32_t rate() const { return rate_; }                // frames a second
  int64_t frames() const { return frames_; }

  // Fills `to` with whole frames from there on; gives how many. Damaged places are silent.
  size_t read(int64_t frame, std::span<int16_t> to);

 private:
  struct Decoder;
  void decode(std::span<int16_t> to);

  std::unique_ptr<Decoder> decoder_;
  std::vector<int16_t> kept_;
  bool keep_;
  int32_t channels_ = 0;
  int32_t rate_ = 0;
  int64_t frames_ = 0;
  int64_t next_ = 0;  // the frame that the decoder gives next
};

class Sound {
 public:
  static std::shared_ptr<Sound> open(const AssetData& data);  // null when the bytes are no sound

  const std::string& name() const { return data_.name; }
  double length() const { return length_; }  // seconds
  bool isLong() const;                       // everyone who plays it decodes it anew
  std::shared_ptr<Samples> samples();        // ready to read
  void releaseMemory() { shared_.reset(); }  // who reads now goes on

 private:
  AssetData data_;
  double length_ = 0;
  std::shared_ptr<Samples> shared_;  // of a short sound
};

}  // namespace engine
