#pragma once
// Where an AudioSource is in its own clip, for music that goes on where it was left.

namespace engine {

class AudioSource;

double placeIn(const AudioSource& source);           // seconds; 0 when it doesn't play its clip
void playFrom(AudioSource& source, double seconds);  // in place of play()

}  // namespace engine
