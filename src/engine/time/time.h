#pragma once
// Game time. One frame follows another; physics runs in steps of fixed length between them.
//
// Scaled time drives the game: physics, routines, delayed calls, clips. At scale 0 it stands still while
// frames go on. Unscaled time goes on whatever the scale.

#include <cstdint>

namespace engine::time {

constexpr float kPhysicsStep = 0.02f;  // seconds

// Seconds; sums of frame times fall short of the time that was asked for by less than this. All who wait use
// it, so that a clip's end and a call for it agree.
constexpr double kRounding = 1e-6;

float delta();          // seconds of scaled time of this frame, or of this step inside a physics step
float unscaledDelta();  // seconds of this frame
double now();           // scaled seconds since the start
double unscaledNow();   // unscaled seconds since the start
int64_t frameCount();

float scale();
void setScale(float scale);  // 0 or more; holds from the next frame on

}  // namespace engine::time
