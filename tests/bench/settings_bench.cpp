/*
 * Times setting many whole numbers and writing them with one writeChanges, for 100 and 20,000 keys
 * in a temporary store.
 */
#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/store/settings.h"

// A whole account changes and is written: what one frame pays for it.
static void writeChangedSettings(benchmark::State& state) {
  const std::filesystem::path folder = std::filesystem::temp_directory_path() / "game-bench-settings";
  engine::settings::open(folder / "settings.db");
  std::vector<std::string> keys;
  for (int64_t i = 0; i < state.range(0); ++i) keys.push_back("CHAR_RECORD_FIELD_" + std::to_string(i));
  int32_t value = 0;
  for (auto _ : state) {
    // A new number each round, so that each key differs from its last value.
    ++value;
    for (const std::string& key : keys) engine::settings::setInt(key, value);
    engine::settings::writeChanges();
  }
  // Closed before its folder is removed.
  engine::settings::close();
  std::filesystem::remove_all(folder);
}
BENCHMARK(writeChangedSettings)->Arg(100)->Arg(20'000)->Unit(benchmark::kMillisecond);
