#pragma once
// Game time. One frame follows another; physics runs in steps of fixed length between them.
//
// Scaled time drives the game: physics, routines, delayed calls, clips. At scale 0 it stands still while
// frames go on. Unscaled time goes on whatever the scale.

#include <cstdint>

namespace engine::time {

constexpr float kPhysicsStep = 0.02f;  // seconds

float delta();          // seconds of scaled time of this frame, or of this step inside a physics step
float unscaledDelta();  // seconds of this frame
double now();           // scaled seconds since the start
double unscaledNow();   // unscaled seconds since the start
int64_t frameCount();

float scale();
void setScale(float scale);  // 0 or more; holds from the next frame on

}  // namespace engine::time
