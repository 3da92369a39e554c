/*
 * Steps one frame in a fixed order: time first, scene switches before arrivals, and destroyed
 * objects freed last, after the end-of-frame routines.
 */
#include "support/frames.h"

#include "engine/engine.h"
#include "engine/object/scenes.h"
#include "engine/time/time_control.h"

namespace engine {

void playFrame(float seconds, const std::function<void()>& arrivals) {
  time::beginFrame(seconds);
  Lifecycle::switchScenes();
  if (arrivals) arrivals();
  program::moveGame();
  Routines::runEndOfFrame();
  Lifecycle::freeDestroyed();
}

}  // namespace engine
