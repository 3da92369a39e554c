// What a player waits for, measured on the program itself. Aims: from its start to "touch to start", with
// nothing to download, less than a second; the home panel costs less than 1 ms a frame, undrawn, and all of
// it less than 300 MB.

#include <benchmark/benchmark.h>
#include <sys/resource.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "support/shell.h"
#include "support/temp_folder.h"

namespace {

constexpr const char* kFirstStart = R"(until LawPopup
tap LawPopup.OnClick_CloseBtn
until TitlePanel.OnClick_Progress
tap TitlePanel.OnClick_Progress
until LawPopup
tap LawPopup.OnClick_OKBtn
until MessagePopup 3000
tap MessagePopup.OnClickYes
)";
constexpr const char* kTouchPrompt = "until TitlePanel.OnClick_StartBtn 9000\n";
constexpr const char* kHome = "tap TitlePanel.OnClick_StartBtn\nuntil MainPanel\n";

// A player's device, on which the script is played from the program's start to its end.
class Device {
 public:
  explicit Device(benchmark::State& state) : state_(state) { play(std::string(kFirstStart) + kTouchPrompt); }

  void play(const std::string& script) {
    std::ofstream(folder_ / "script.play") << script;
    const std::string program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "play";
    const std::string command = engine::shellWord(program) + " --headless --fast --data " +
                                engine::shellWord(folder_ / "data") + " --script " +
                                engine::shellWord(folder_ / "script.play") + " > /dev/null";
    if (std::system(command.c_str()) != 0) state_.SkipWithError("the script failed");
  }

 private:
  benchmark::State& state_;
  const TempFolder folder_;
};

void startToTouchPrompt(benchmark::State& state) {
  Device device(state);
  for (auto _ : state) device.play(kTouchPrompt);
}
BENCHMARK(startToTouchPrompt)->Unit(benchmark::kMillisecond)->UseRealTime();

void thousandFramesOfHome(benchmark::State& state) {
  Device device(state);
  device.play(std::string(kTouchPrompt) + kHome);
  for (auto _ : state) device.play(std::string(kTouchPrompt) + kHome + "wait 16.7");
  rusage all;
  getrusage(RUSAGE_CHILDREN, &all);
  state.counters["MB"] = static_cast<double>(all.ru_maxrss) / 1000;
}
BENCHMARK(thousandFramesOfHome)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
