#pragma once
// The scripted player: plays the running program from a script, as a person would, and ends it with exit code
// 0, or with 1 after telling the failing line and what stood there instead.
//
// What it prints goes to standard output, what fails to standard error. It counts game time, so a script
// plays the same at any speed.

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/play/commands.h"
#include "engine/play/hands.h"
#include "engine/play/script.h"

namespace engine {

class ScriptPlayer {
 public:
  // Starts the program anew on the same data and goes on behind the given line; doesn't return.
  using Restart = std::function<void(int32_t line)>;

  // Leaves out the lines up to `playedLine`, which a program before a restart has played.
  ScriptPlayer(std::string file, Restart restart, int32_t playedLine = 0);
  bool isSound() const { return sound_; }  // else its errors were told

  void step();  // after each frame of the program
  // For a program that has ended: 1 when it did so in the middle of the script, which is told.
  int exitCode(int exitCode);

  PlayedWith with = PlayedWith::Keys;
  std::function<std::unique_ptr<Hands>()> borrowHands;  // set by the game; for whatever needs skill
  void hold(int32_t key, float seconds);                // while the script goes on
  void restart();
  void end();  // leaves out what follows

  static std::string help();  // all commands

 private:
  void releaseKeys();  // whose time is over
  void tell(int32_t line, std::string_view text, const std::string& problem);

  std::string file_;
  Restart restart_;
  bool sound_ = true;
  std::vector<ScriptLine> lines_;
  size_t at_ = 0;
  CommandRun running_;
  std::map<int32_t, double> held_;  // keys, and until when
};

}  // namespace engine
