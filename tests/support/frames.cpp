#include "support/frames.h"

#include "engine/object/delayed_calls.h"
#include "engine/object/scenes.h"
#include "engine/time/time.h"
#include "engine/time/time_control.h"

namespace engine {

void playFrame(float seconds) {
  Lifecycle::switchScenes();
  time::beginFrame(seconds);
  Lifecycle::runEarlyFrame();
  for (int32_t i = time::dueSteps(); i > 0; --i) {
    time::beginStep();
    Lifecycle::runPhysicsStep();
    Routines::runPhysicsStep();
    time::endStep();
  }
  Lifecycle::runFrame();
  Routines::runFrame();
  DelayedCalls::run();
  Lifecycle::runLateFrame();
  Routines::runEndOfFrame();
  Lifecycle::freeDestroyed();
}

}  // namespace engine
