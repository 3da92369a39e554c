#pragma once
// Lips: a mouth opens as far as a voice is loud. It is layer 1 of a face, see AniEvent::aniFace.

#include "engine/audio/audio_source.h"
#include "engine/model/animator.h"

namespace lips {

// Of the voice's bands, the loudest one now: 0 to 1. Silence for null.
float LoudnessOf(const AudioSource* voice, AudioSource::Window window = AudioSource::Window::Rectangular);

// Once a frame or step: goes this part of the way to where a voice so loud opens it.
void Move(Animator* face, float loudness, float part = 0.4f);
void Follow(Animator* face, const AudioSource* voice);  // null or silent: the mouth closes, more slowly

}  // namespace lips
