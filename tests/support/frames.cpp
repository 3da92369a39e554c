#include "support/frames.h"

#include "engine/object/delayed_calls.h"
#include "engine/object/scenes.h"
#include "engine/time/time.h"
#include "engine/time/time_control.h"
#include "engine/ui/clip_player.h"

namespace engine {

void playFrame(float seconds, const std::function<void()>& arrivals) {
  Lifecycle::switchScenes();
  time::beginFrame(seconds);
  if (arrivals) arrivals();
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
  ClipPlayer::stepAll();
  Lifecycle::runLateFrame();
  Routines::runEndOfFrame();
  Lifecycle::freeDestroyed();
}

}  // namespace engine
