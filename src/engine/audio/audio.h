#pragma once
// Sound as the engine's loop drives it. Game code uses AudioSource.
//
// Sounds follow unscaled game time: they go on at time scale 0 and sound the same in slow motion. What isn't
// heard, for want of a device or because too much plays at once, takes its time all the same.

namespace engine::audio {

void start(bool silent);      // silent: without ever looking for a device
void step();                  // once a frame, after everything that starts or changes sounds
void setPaused(bool paused);  // while the program is off a phone's screen
void stop();

}  // namespace engine::audio
