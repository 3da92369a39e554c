/*
 * Runs the engine headless on a temporary data folder for as long as a Program lives, and reads
 * the memory of the process.
 */
#pragma once
// The program as a player gets it, run by a benchmark frame by frame.

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <map>
#include <string>

#include "engine/engine.h"
#include "engine/object/scenes.h"

namespace engine {

inline double residentMegabytes() {
  std::ifstream status("/proc/self/statm");
  double pages = 0;
  // The second number, the resident pages, overwrites the first: 25,000 pages give 102.4.
  status >> pages >> pages;
  return pages * 4096 / 1e6;
}

class Program {
 public:
  explicit Program(const char* scene = nullptr, std::map<std::string, std::string> configuration = {}) {
    std::string folder = std::filesystem::temp_directory_path() / "bench-XXXXXX";
    // mkdtemp replaces the X's in place, so it needs a writable string.
    folder_ = mkdtemp(folder.data());
    EngineOptions options{.dataFolder = folder_, .headless = true, .fast = true, .silent = true, .seed = 1};
    options.configuration = std::move(configuration);
    options.builtInBundle = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content/builtin";
    if (!program::start(options)) std::exit(1);
    if (scene) scenes::load(scene);
    // Callers get the program after 60 frames, with or without a scene.
    for (int i = 0; i < 60; ++i) program::frame(kFixedFrame);
  }
  ~Program() {
    // The engine stops before its folder is removed.
    program::stop();
    Lifecycle::reset();
    std::filesystem::remove_all(folder_);
  }

 private:
  std::string folder_;
};

}  // namespace engine
