#include <benchmark/benchmark.h>

#include "net/records/account.h"

// The answer to the login of a player with 5,000 things.
static PktInfoDetailUser richAccount() {
  PktInfoDetailUser account;
  account.charInfo_.resize(20);
  account.cards_.infos_.resize(1500);
  account.weapons_.infos_.resize(1500);
  account.gems_.infos_.resize(1000);
  account.items_.infos_.resize(600);
  account.badges_.infos_.resize(400);
  account.userInfo_.nickName_ = "Velsa";
  return account;
}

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
    message.setPosition(0);
    PktInfoDetailUser account;
    benchmark::DoNotOptimize(account.Read(message));
  }
}
BENCHMARK(readAccount)->Unit(benchmark::kMillisecond);
