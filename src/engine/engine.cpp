/*
 * Starts the engine, runs its frames and ends it, with the run's options and flags in one State
 * that start() sets anew. run() asks a Pace for the length of the next frame, which waits there if
 * need be, and hands it to frame(), which hears the devices first and frees destroyed objects
 * last. quit() just sets a flag, so the frame at hand is finished before run() returns the exit
 * code. start() comes before the first frame and stop() after the last.
 */
#include "engine/engine.h"

#include <SDL.h>

#include <atomic>
#include <chrono>
#include <csignal>
#include <random>
#include <thread>

#include "engine/asset/assets.h"
#include "engine/audio/audio.h"
#include "engine/base/log.h"
#include "engine/device/device.h"
#include "engine/input/device_events.h"
#include "engine/input/input.h"
#include "engine/math/random.h"
#include "engine/model/aim_constraint.h"
#include "engine/model/animator.h"
#include "engine/model/limbs.h"
#include "engine/model/spring_bones.h"
#include "engine/object/delayed_calls.h"
#include "engine/object/routine.h"
#include "engine/object/scenes.h"
#include "engine/physics/physics.h"
#include "engine/render/screen.h"
#include "engine/render/window.h"
#include "engine/store/settings.h"
#include "engine/time/clock.h"
#include "engine/time/real_time.h"
#include "engine/time/time.h"
#include "engine/time/time_control.h"
#include "engine/timeline/timeline_player.h"
#include "engine/ui/clip_player.h"
#include "engine/ui/pointer.h"
#include "engine/web/web.h"

namespace engine::program {

namespace {

struct State {
  EngineOptions options;
  bool quitting = false;
  int exitCode = 0;
  bool paused = false;
  double clockTime = 0;  // seconds that the clock was moved since the start
};
State& state() {
  static State state;
  return state;
}

// Atomic, as a signal may arrive in the middle of anything. The handler does no more than set it;
// hearDevices() turns it into quit().
std::atomic<bool> asked = false;  // by the system, to end
void onSignal(int) { asked = true; }

bool hasFixedFrames() { return state().options.scripted || state().options.fast; }

constexpr float kLongestFrame = 0.25f;  // after a stall the game goes on where it was

// Waits between frames, so that the machine rests and the game keeps its speed.
class Pace {
 public:
  // Seconds since the last frame.
  float next() {
    using namespace std::chrono;
    const float fixed = fixedFrame();
    const float wanted = hasFixedFrames() ? fixed : 1.0f / std::max(screen::targetFrameRate(), 1);
    // Counts on from the last due time and not from now, so that a sleep that ends a little late
    // shortens the next one and the rate holds.
    due_ += duration_cast<nanoseconds>(duration<float>(wanted));
    const auto now = steady_clock::now();
    const bool isPaced = !state().options.fast || time::RealTime::isWanted();
    if (due_ < now || !isPaced)
      due_ = now;  // late or hurried: nothing to make up for
    else
      std::this_thread::sleep_until(due_);
    // Measured after the sleep, so the wait is part of the frame's length.
    const float seconds = duration<float>(steady_clock::now() - last_).count();
    last_ = steady_clock::now();
    return hasFixedFrames() ? fixed : std::min(seconds, kLongestFrame);
  }

 private:
  float fixedFrame() {
    if (!state().options.slow) return 1.0f / static_cast<float>(std::max(state().options.frameRate, 1));
    // The part runs from 0 to 1, so a frame takes from 1/60 to 1/4 of a second; at 0.5 it is about
    // 0.133.
    const float part = static_cast<float>(uneven_()) / static_cast<float>(uneven_.max());
    return kFixedFrame + part * (kLongestFrame - kFixedFrame);
  }

  std::minstd_rand uneven_;  // not the game's own, whose rolls stay as they are
  std::chrono::steady_clock::time_point last_ = std::chrono::steady_clock::now();
  std::chrono::steady_clock::time_point due_ = last_;
};

void setClock() {
  const EngineOptions& options = state().options;
  if (!hasFixedFrames() && options.now.isNone()) return clock::useDevice();
  // With fixed frames and no set time the clock starts at the present, but from there it goes by
  // game time.
  clock::setManual(options.now.isNone() ? clock::utcNow() : options.now);  // in UTC, the same everywhere
}

// The clock follows game time exactly: rounded steps of one frame would add up.
void moveClock() {
  const double now = time::unscaledNow();
  // The difference of two rounded totals: what rounding drops in one frame comes back in a later
  // one.
  clock::advance(TimeSpan::fromSeconds(now) - TimeSpan::fromSeconds(state().clockTime));
  state().clockTime = now;
}

void hearDevices() {
  const inputDevices::News news = inputDevices::pump(!state().options.scripted);
  if (news.quit || asked) quit();
  if (news.focused) Lifecycle::applicationFocused(*news.focused);
  if (!news.paused) return;
  state().paused = *news.paused;
  Lifecycle::applicationPaused(*news.paused);
  audio::setPaused(*news.paused);
  // A phone may end a program in the background without telling it, so this may be the last chance
  // for a checkpoint.
  settings::checkpoint();
}

void switchScenes() {
  const Ref<Scene> before = scenes::current();
  Lifecycle::switchScenes();
  if (scenes::current() != before) settings::checkpoint();
}

}  // namespace

bool start(const EngineOptions& options) {
  // Drops what an earlier run left, its quit flag and exit code among it.
  state() = {.options = options};
  std::signal(SIGINT, onSignal);
  std::signal(SIGTERM, onSignal);

  if (!settings::open(dataFolder() + "settings.db") && !options.mayForget) return false;
  if (!options.headless && !window::open(options.title, options.width, options.height)) return false;
  if (!assets::openBuiltIn(options.builtInBundle)) return false;
  if (options.headless) screen::setResolution(options.width, options.height, screen::Mode::Windowed);
  inputSource::reset();
  pointer::reset();
  inputDevices::open();
  audio::start(options.silent || options.headless || options.fast);

  random::seed(options.seed ? options.seed : std::random_device()());
  time::reset();
  setClock();
  Lifecycle::setSceneBuilder(assets::buildScene);
  return true;
}

int run(const std::function<void()>& afterFrame) {
  for (Pace pace; !isQuitting();) {
    const float seconds = pace.next();
    // next() has been called all the same: its wait keeps a paced loop from spinning, and the time
    // away doesn't pile up into one long frame.
    if (state().paused) {
      hearDevices();
      continue;
    }
    frame(seconds);
    if (afterFrame) afterFrame();
  }
  return state().exitCode;
}

void moveGame() {
  Lifecycle::runEarlyFrame();
  for (int32_t steps = time::dueSteps(); steps > 0; --steps) {
    time::beginStep();
    Lifecycle::runPhysicsStep();
    physics::step(time::delta());
    Routines::runPhysicsStep();
    time::endStep();
  }
  Lifecycle::runFrame();
  Routines::runFrame();
  DelayedCalls::run();
  TimelinePlayer::stepAll();
  ClipPlayer::stepAll();
  Animator::stepAll();
  Limbs::stepAll();
  AimConstraint::stepAll();
  SpringBones::stepAll();
  Lifecycle::runLateFrame();
}

void frame(float seconds) {
  hearDevices();
  time::beginFrame(seconds);
  moveClock();
  inputSource::beginFrame();
  web::step();
  switchScenes();
  pointer::step();

  moveGame();
  audio::step();

  window::draw();
  Routines::runEndOfFrame();
  window::swap();
  settings::writeChanges();
  Lifecycle::freeDestroyed();
}

void stop() {
  // The hooks for the end run first, while sound, settings and assets are still open.
  Lifecycle::quit();
  audio::stop();
  settings::close();
  assets::closeAll();
  inputDevices::close();
  window::close();
  state().options = {};
}

void quit(int exitCode) {
  // The first call wins: after quit(2) a later quit() leaves the exit code at 2.
  if (std::exchange(state().quitting, true)) return;
  state().exitCode = exitCode;
}
bool isQuitting() { return state().quitting; }

const EngineOptions& options() { return state().options; }

std::string dataFolder() {
  std::string folder = state().options.dataFolder;
  if (folder.empty() || folder.back() != '/') folder += '/';
  return folder;
}

std::string playersFolder() {
  char* found = SDL_GetPrefPath(nullptr, device::kApplicationId);
  // SDL gives null when it can't find or make the folder; the result is empty then.
  const std::string folder = found ? found : "";
  SDL_free(found);
  return folder;
}

}  // namespace engine::program
