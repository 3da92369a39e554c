// How hard the first stages are for a new account. One beginner knows the attack button only; the other also
// evades, most blows and none too early. Aims: the first evening leaves both half of their life, the second
// is a narrow thing for the first one, and the keeper of the lighthouse falls to the second one alone.
//
// Run it after every change of monsters, levels or heroes: ./bench --benchmark_filter=beginner

#include <benchmark/benchmark.h>

#include "battle/player/Player.h"
#include "battle/world/World.h"
#include "bench/running_battle.h"
#include "core/AppMgr.h"
#include "dev/Beginner.h"
#include "state/GameInfo.h"

namespace {

void beginner(benchmark::State& state) {
  const Battle battle;
  double life = 0, won = 0, seconds = 0;
  uint32_t seed = 0;
  for (auto _ : state) {
    GameInfo::Instance()->SelecteStageTableId = static_cast<int32_t>(state.range(0));
    AppMgr::Instance()->SceneType = AppMgr::eSceneType::None;  // so that it begins by itself
    scenes::load(
        GameInfo::Instance()->GameTable->FindStage(GameInfo::Instance()->SelecteStageTableId)->Scene);
    frames(60);
    World* world = World::Instance();
    if (!world || !world->Player) return state.SkipWithError("the stage didn't begin");
    Beginner somebody(state.range(1) != 0, ++seed);
    constexpr float kLongest = 400;
    while (!world->IsOver() && world->ProgressTime < kLongest) {
      somebody.play();
      frames(1);
    }
    const Player& hero = *world->Player;
    won += hero.curHp > 0 && world->IsOver();
    life += 100 * std::max(hero.curHp, 0.0f) / hero.maxHp;
    seconds += world->ProgressTime;
    scenes::load("WidgetGallery");
    frames(10);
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

}  // namespace
