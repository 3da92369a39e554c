/*
 * Opens a mouth by the loudest band of a voice: Follow measures it and Move eases the layer's
 * weight towards it.
 */
#include "battle/unit/lips.h"

#include <algorithm>
#include <array>

static constexpr int32_t kMouth = 1;  // layer

float lips::LoudnessOf(const AudioSource* voice, AudioSource::Window window) {
  std::array<float, 128> bands{};
  if (voice) voice->spectrum(bands, window);
  return *std::ranges::max_element(bands);
}

void lips::Move(Animator* face, float loudness, float part) {
  // Loudness 0.05 aims at weight 0.5; from 0, with part 0.4, one call reaches 0.2.
  constexpr float kWideOpen = 0.1f;  // so loud
  if (face)
    face->setLayerWeight(kMouth, lerp(face->layerWeight(kMouth), clamp01(loudness / kWideOpen), part));
}

void lips::Follow(Animator* face, const AudioSource* voice) {
  if (!face) return;
  const bool speaks = voice && voice->isPlaying();
  speaks ? Move(face, LoudnessOf(voice, AudioSource::Window::BlackmanHarris)) : Move(face, 0, 0.1f);
}
