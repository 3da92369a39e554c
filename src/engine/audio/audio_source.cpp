/*
 * Starts, pauses and ends sounds by way of the shared list of voices; a source keeps no playing
 * state, its voices point back to it. The voice of its own clip is the one without oneShot, and
 * both ways to start it end the former one first. The spectrum is computed at each call from the
 * samples at the voices' positions, not from what the device puts out.
 */
#include "engine/audio/audio_source.h"

#include <array>
#include <cmath>

#include "engine/audio/seek.h"
#include "engine/audio/voices.h"

namespace engine {

REGISTER_CLASS(AudioSource)

namespace {

// Place runs from 0 to 1 over the stretch. The cosines fade it out at both ends: 0.00006 at place
// 0, 1 at 0.5.
float windowAt(AudioSource::Window window, double place) {
  if (window == AudioSource::Window::Rectangular) return 1;
  const double turn = 2 * M_PI * place;
  return static_cast<float>(0.35875 - 0.48829 * std::cos(turn) + 0.14128 * std::cos(2 * turn) -
                            0.01168 * std::cos(3 * turn));
}

// Adds the next values of the first channel.
void listen(Voice& voice, std::span<float> to) {
  // For a long sound samples() makes a new decoder at every call, so the voice keeps the one it
  // got.
  if (!voice.analysed) voice.analysed = voice.sound->samples();
  Samples& samples = *voice.analysed;
  std::vector<int16_t> values(to.size() * samples.channels());
  // Near the end of the sound fewer frames come back, and the rest of the stretch gets nothing
  // added.
  const size_t count = samples.read(static_cast<int64_t>(voice.positionNow() * samples.rate()), values);
  for (size_t i = 0; i < count; ++i) to[i] += values[i * samples.channels()] / 32767.0f;
}

}  // namespace

void AudioSource::setClip(AudioClip* clip) {
  if (clip == clip_) return;
  stop();
  clip_ = clip;
}

void AudioSource::play() {
  if (!isShown()) return;
  const auto isOwn = [this](const Voice& voice) { return voice.source == this && !voice.oneShot; };
  std::vector<Voice>& voices = voices::all();
  const auto own = std::find_if(voices.begin(), voices.end(), isOwn);
  // resume() wakes paused one-shots of this source too. An own voice that isn't paused is ended
  // below and starts anew.
  if (own != voices.end() && own->paused) return resume();
  voices::endIf(isOwn);
  if (clip_) voices::start({.source = this, .sound = clip_->sound()});
}

void AudioSource::playOneShot(AudioClip* clip, float scale, float pitch) {
  if (isShown() && clip)
    voices::start(
        {.source = this, .sound = clip->sound(), .oneShot = true, .scale = scale, .ownPitch = pitch});
}

void AudioSource::pause() {
  for (Voice& voice : voices::all())
    if (voice.source == this) voice.setPaused(true);
}

void AudioSource::resume() {
  for (Voice& voice : voices::all())
    if (voice.source == this) voice.setPaused(false);
}

void AudioSource::stop() {
  voices::endIf([this](const Voice& voice) { return voice.source == this; });
}

bool AudioSource::isPlaying() const {
  const std::vector<Voice>& voices = voices::all();
  return std::any_of(voices.begin(), voices.end(), [this](const Voice& voice) {
    return voice.source == this && !voice.paused && !voice.isOver();
  });
}

// A plain Fourier sum over twice as many values as there are bands, so the work grows with the
// square of their number. 512 bands take 1024 frames; at a rate of 44100 they lie about 43 Hz
// apart.
void AudioSource::spectrum(std::span<float> bands, Window window) const {
  const size_t size = bands.size() * 2;
  std::vector<float> values(size);
  for (Voice& voice : voices::all())
    if (voice.source == this && !voice.paused && !voice.isOver()) listen(voice, values);

  std::vector<float> cosine(size);
  for (size_t i = 0; i < size; ++i) {
    values[i] *= windowAt(window, static_cast<double>(i) / size);
    cosine[i] = static_cast<float>(std::cos(2 * M_PI * i / size));
  }
  for (size_t band = 0; band < bands.size(); ++band) {
    float real = 0;
    float imaginary = 0;
    for (size_t i = 0; i < size; ++i) {
      // The table holds one full turn, so the angle wraps: with size 8, band 3 and i 5 it is 15 %
      // 8 = 7. A quarter turn further on, the cosine is the negative sine, which saves a second
      // table; size / 4 is exactly that for an even number of bands.
      const size_t turn = band * i % size;
      real += values[i] * cosine[turn];
      imaginary += values[i] * cosine[(turn + size / 4) % size];
    }
    // Unwindowed, a full-scale tone that fits its band sums up to half of size, which is the
    // number of bands, and so gives 1.
    bands[band] = std::hypot(real, imaginary) / bands.size();
  }
}

void AudioSource::onHidden() { stop(); }

double placeIn(const AudioSource& source) {
  for (const Voice& voice : voices::all())
    if (voice.source == &source && !voice.oneShot) return voice.positionNow();
  return 0;
}

// Unlike play() it replaces a paused voice instead of resuming it. One-shots go on.
void playFrom(AudioSource& source, double seconds) {
  voices::endIf([&source](const Voice& voice) { return voice.source == &source && !voice.oneShot; });
  if (source.isShown() && source.clip())
    voices::start({.source = &source, .sound = source.clip()->sound(), .position = seconds});
}

}  // namespace engine
