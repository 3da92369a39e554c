/*
 * Times writing the large account into a fresh Message, and reading it back from one that was
 * filled beforehand.
 */
#include <benchmark/benchmark.h>

#include "rich_account.h"

static void writeAccount(benchmark::State& state) {
  const PktInfoDetailUser account = richAccount();
  for (auto _ : state) {
    Message message;
    account.Write(message);
    benchmark::DoNotOptimize(message.size());
  }
}
BENCHMARK(writeAccount)->Unit(benchmark::kMillisecond);

static void readAccount(benchmark::State& state) {
  Message message;
  richAccount().Write(message);
  for (auto _ : state) {
    // Each round reads the same bytes from their start.
    message.setPosition(0);
    PktInfoDetailUser account;
    benchmark::DoNotOptimize(account.Read(message));
  }
}
BENCHMARK(readAccount)->Unit(benchmark::kMillisecond);
