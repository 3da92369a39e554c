#pragma once
// The engine's start, its loop and its end.
//
// A frame runs in this order: what arrived meanwhile (input, web answers, scene switches); early frame hooks;
// for each physics step that is due its hooks and the routines that wait for it; frame hooks; routines;
// delayed calls; clips; late frame hooks; drawing; the routines that wait for the end of the frame; settings
// and the freeing of what was destroyed.

#include <cstdint>
#include <functional>
#include <string>

#include "engine/time/date_time.h"

namespace engine {

struct EngineOptions {
  std::string title = "Game";
  std::string builtInBundle;  // file of the bundle that comes with the program
  std::string dataFolder;     // for the settings store and the program's own files
  bool headless = false;      // no window; pictures are still drawn when something asks for one
  bool fixedTime = false;     // every frame lasts kFixedFrame and the clock moves by that
  bool fast = false;          // no waiting between frames; implies fixedTime
  bool silent = false;        // no sound device
  uint64_t seed = 0;          // of the random source; 0: another one every time
  DateTime now;               // start of the clock with fixedTime; none: the device's time
  int32_t width = 1280;       // of the window or of the pictures
  int32_t height = 720;
};

constexpr float kFixedFrame = 1.0f / 60;

namespace program {

bool start(
    const EngineOptions& options);  // false, with a line in the log, when something it needs is missing
int run(std::function<void()> eachFrame = {});  // frames until quit(); gives the exit code
void frame(float seconds);                      // one frame; what run() does over and over
void stop();

void quit(int exitCode = 0);  // after the current frame
bool isQuitting();
const EngineOptions& options();
std::string dataFolder();  // ends with "/"

}  // namespace program
}  // namespace engine
