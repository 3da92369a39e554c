#pragma once
// How the engine's loop drives game time. Game code reads time.h only.

#include <cstdint>

namespace engine::time {

// Begins a frame that lasts `seconds` of unscaled time; the scale set by then holds for all of it.
void beginFrame(float seconds);
// Says how many physics steps the frame's scaled time has made due; a slow machine loses steps over the
// limit.
int32_t dueSteps();
void beginStep();  // delta() reads as the physics step until endStep()
void endStep();
int64_t stepCount();
void reset();

}  // namespace engine::time
