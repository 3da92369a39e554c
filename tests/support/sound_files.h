/*
 * Turns a function of time into the bytes of a sound file, with no disk involved. soundFile()
 * samples the function and has libsndfile encode it through callbacks that write into a Writer,
 * tone() supplies a sine, and makeClip() opens the result as a clip.
 */
#pragma once
// Sounds made in code.

#include <sndfile.h>

#include <cmath>
#include <functional>

#include "engine/audio/audio_clip.h"

namespace engine {

constexpr int32_t kRate = 8000;

// Here `at` can lie before the end, because the library goes back to complete the header.
struct Writer {
  std::string bytes;
  size_t at = 0;
};

// A sound file whose value at each second is given.
inline AssetData soundFile(float seconds, const std::function<float(float)>& value,
                           int format = SF_FORMAT_WAV | SF_FORMAT_PCM_16) {
  // The callbacks capture nothing and get their Writer as an argument, so one static table serves
  // all calls. The read callback is null as the file is only written.
  static SF_VIRTUAL_IO io{
      [](void* w) { return static_cast<sf_count_t>(static_cast<Writer*>(w)->bytes.size()); },
      [](sf_count_t offset, int whence, void* user) {
        Writer& w = *static_cast<Writer*>(user);
        return static_cast<sf_count_t>(w.at = offset + (whence == SEEK_SET   ? 0
                                                        : whence == SEEK_CUR ? w.at
                                                                             : w.bytes.size()));
      },
      nullptr,
      [](const void* from, sf_count_t count, void* user) {
        Writer& w = *static_cast<Writer*>(user);
        // Grows only past the end: 4 bytes at 4 in a file of 44 overwrite and leave it at 44.
        w.bytes.resize(std::max(w.bytes.size(), w.at + count));
        std::copy_n(static_cast<const char*>(from), count, w.bytes.begin() + w.at);
        w.at += count;
        return count;
      },
      [](void* w) { return static_cast<sf_count_t>(static_cast<Writer*>(w)->at); }};
  Writer writer;
  SF_INFO info{.samplerate = kRate, .channels = 1, .format = format};
  SNDFILE* file = sf_open_virtual(&io, SFM_WRITE, &info, &writer);
  // Half a second gives 4000 samples.
  for (int32_t i = 0; i < seconds * kRate; ++i) {
    const float v = value(static_cast<float>(i) / kRate);
    sf_write_float(file, &v, 1);
  }
  // Closing finishes the header, so the bytes may be taken only afterwards.
  sf_close(file);
  const auto bytes = std::make_shared<std::string>(std::move(writer.bytes));
  return {"Test.wav", *bytes, bytes, nullptr};
}

inline std::function<float(float)> tone(float frequency, float volume = 0.5f) {
  return [=](float t) { return volume * std::sin(2 * kPi * frequency * t); };
}

inline std::unique_ptr<AudioClip> makeClip(float seconds, float volume = 0.5f) {
  // At 8000 samples a second, 500 Hz gives 16 samples for each wave.
  auto asset = AudioClip::open(soundFile(seconds, tone(500, volume)));
  return asset;
}

}  // namespace engine
