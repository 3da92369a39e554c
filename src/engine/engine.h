#pragma once
// The engine's start, its loop and its end.
//
// A frame runs in this order: what arrived meanwhile (input, web answers, scene switches); early frame hooks;
// for each physics step that is due its hooks and the routines that wait for it; frame hooks; routines;
// delayed calls; clips; late frame hooks; drawing; the routines that wait for the end of the frame; settings
// and the freeing of what was destroyed.

#include <cstdint>
#include <functional>
#include <map>
#include <string>

#include "engine/time/date_time.h"

namespace engine {

struct EngineOptions {
  std::string title;          // of the window
  std::string builtInBundle;  // file of the bundle that comes with the program
  std::string dataFolder;     // for the settings store and the program's own files; made when it is missing
  bool headless = false;      // no window; pictures are still drawn when something asks for one
  bool scripted = false;      // a script plays: devices are ignored, frames are fixed, the clock follows them
  bool fast = false;          // no waiting between frames, which are fixed, too
  int32_t frameRate = 60;     // fixed frames a second
  bool slow = false;          // fixed frames are long and uneven, as on a machine that has too much to do
  bool silent = false;        // no sound device
  bool mayForget = false;     // starts also when the settings can't be stored; see store/settings_file.h
  uint64_t seed = 0;          // of the random source; 0: another one every time
  DateTime now;               // where the clock starts, in UTC; none: the device's time
  int32_t width = 1280;       // of the window or of the pictures
  int32_t height = 720;
  bool keepsWindow = false;                          // of that size, whatever the player has chosen
  std::map<std::string, std::string> configuration;  // values that replace those of the build configuration
};

constexpr float kFixedFrame = 1.0f / 60;

namespace program {

// False, with a line in the log, when something that it needs is missing.
bool start(const EngineOptions& options);
int run(const std::function<void()>& afterFrame = {});  // frames until quit(); gives the exit code
void frame(float seconds);                              // one frame; what run() does over and over
void moveGame();                                        // its middle: hooks, routines, calls and clips
void stop();

void quit(int exitCode = 0);  // after the current frame
bool isQuitting();
const EngineOptions& options();
std::string dataFolder();     // ends with "/"
std::string playersFolder();  // where the system keeps this player's data of this program

}  // namespace program
}  // namespace engine
