// How hard the first stages are for a new account. One beginner knows the attack button only; the other also
// evades, most blows and none too early. Aims: the first evening leaves both half of their life, the second
// is a narrow thing for the first one, and the keeper of the lighthouse falls to the second one alone.
//
// Run it after every change of monsters, levels or heroes: ./bench --benchmark_filter=beginner

#include <benchmark/benchmark.h>

#include "bench/fights.h"
#include "dev/TestScene.h"

namespace {

void beginner(benchmark::State& state) {
  const auto stage = static_cast<int32_t>(state.range(0));
  const bool evades = state.range(1) != 0;
  const Battle battle;
  double life = 0, won = 0, seconds = 0;
  uint32_t seed = 0;
  for (auto _ : state) {
    account().SelecteStageTableId = stage;
    const FightResult end = fight(account().GameTable->FindStage(stage)->Scene, evades, ++seed);
    if (!end.hasBegun) return state.SkipWithError("the stage didn't begin");
    won += end.isWon;
    life += end.life;
    seconds += end.seconds;
  }
  const auto plays = static_cast<double>(state.iterations());
  state.counters["won"] = won / plays;
  state.counters["life left"] = life / plays;
  state.counters["seconds"] = seconds / plays;
}

BENCHMARK(beginner)
    ->ArgNames({"stage", "evades"})
    ->ArgsProduct({{1, 2, 3}, {0, 1}})
    ->Iterations(6)
    ->Unit(benchmark::kMillisecond);

// What one who only holds the attack button does in 20 s, as a share of one who only taps it. Aim: worth it,
// but never more than tapping.
void holding(benchmark::State& state) {
  const Battle battle;
  const auto fight = [&](bool holds) {
    auto* scene = scenes::findOfType<TestScene>();
    scene->PlayerTableId = static_cast<int32_t>(state.range(0));
    scene->EnemyTableId = {1};
    scene->InvinciblePlayer = true;
    scene->EnableDamage = true;
    scene->Again();
    frames(90);
    const auto hands = PlayDevice::Make(PlayedWith::Keys);
    const auto enemies = scene->GetActiveEnemies(nullptr);
    if (enemies.empty()) return 0.0;
    Unit* enemy = enemies.front();
    const float life = enemy->curHp = enemy->maxHp = 1e7f;
    const int32_t period = holds ? 1200 : 10, down = holds ? 1199 : 3;
    for (int32_t i = 0; i < 1200; ++i) {
      if (i % period == 0) hands->Hold(PlayDevice::eKeyKind::Attack, true);
      if (i % period == down) hands->Hold(PlayDevice::eKeyKind::Attack, false);
      frames(1);
      SceneObject& hero = *World::Instance()->Player->object();
      const Vec3 before = hero.worldPosition() + hero.forward() * 1.4f;
      if (i % 60 == 0 && length(enemy->object()->worldPosition() - before) > 1)  // thrown away
        enemy->SetInitialPosition(before, enemy->object()->worldRotation(), enemy->scale);
    }
    hands->Hold(PlayDevice::eKeyKind::Attack, false);
    return static_cast<double>(life - enemy->curHp);
  };
  double held = 0, tapped = 0;
  for (auto _ : state) {
    held += fight(true);
    tapped += fight(false);
  }
  const auto plays = static_cast<double>(state.iterations());
  state.counters["held"] = held / plays;
  state.counters["tapped"] = tapped / plays;
  state.counters["share"] = held / std::max(tapped, 1.0);
}
BENCHMARK(holding)->ArgName("id")->DenseRange(1, 19)->Iterations(2)->Unit(benchmark::kMillisecond);

}  // namespace
