/*
 * Keeps the one shared state of game time, which the engine's loop moves and others read.
 * beginFrame() scales the frame's seconds and adds them to the step debt; dueSteps() then turns
 * that debt into a number of steps, to be run between beginStep() and endStep().
 */
#include "engine/time/time.h"

#include "engine/time/time_control.h"

namespace engine::time {

namespace {

constexpr int32_t kMostStepsPerFrame =
    16;  // a third of a second: beyond it the game slows down instead of stalling

struct GameTime {
  float delta = 0;
  float unscaledDelta = 0;
  float scale = 1;
  double now = 0;
  double unscaledNow = 0;
  double stepDebt = 0;
  int64_t frames = 0;
  int64_t steps = 0;
  bool inStep = false;
} state;

}  // namespace

float delta() { return state.inStep ? kPhysicsStep : state.delta; }
float unscaledDelta() { return state.unscaledDelta; }
double now() { return state.now; }
double unscaledNow() { return state.unscaledNow; }
int64_t frameCount() { return state.frames; }
float scale() { return state.scale; }
void setScale(float scale) { state.scale = scale > 0 ? scale : 0; }

void beginFrame(float seconds) {
  state.unscaledDelta = seconds;
  state.delta = seconds * state.scale;
  state.now += state.delta;
  state.unscaledNow += state.unscaledDelta;
  state.stepDebt += state.delta;
  ++state.frames;
}

int32_t dueSteps() {
  int32_t steps = 0;
  // The debt is paid down even where the result is capped, so lost steps do not come back in later
  // frames. kRounding lets a sum just short of a step count.
  while (state.stepDebt >= kPhysicsStep - kRounding) {
    state.stepDebt -= kPhysicsStep;
    ++steps;
  }
  return steps < kMostStepsPerFrame ? steps : kMostStepsPerFrame;
}

void beginStep() {
  state.inStep = true;
  ++state.steps;
}
void endStep() { state.inStep = false; }
int64_t stepCount() { return state.steps; }
void reset() { state = {}; }

}  // namespace engine::time
