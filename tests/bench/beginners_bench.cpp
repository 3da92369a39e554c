// How hard the first stages are for a new account. One beginner knows the attack button only; the other also
// evades, most blows and none too early. Aims: the first evening leaves both half of their life, the second
// is a narrow thing for the first one, and the keeper of the lighthouse falls to the second one alone.
//
// Run it after every change of monsters, levels or heroes: ./bench --benchmark_filter=beginner

#include <benchmark/benchmark.h>

#include "assets/config/game_config.h"
#include "battle/player/Player.h"
#include "battle/world/World.h"
#include "bench/running_battle.h"
#include "core/AppMgr.h"
#include "dev/Beginner.h"
#include "dev/TestScene.h"
#include "state/GameInfo.h"

namespace {

// `hero`: 0 for whom the account begins with.
void playStage(benchmark::State& state, int32_t stage, bool evades, int32_t hero) {
  const Battle battle;
  GameInfo& account = *GameInfo::Instance();
  if (hero > 0) {  // each fight begins with a new account
    auto config = std::make_shared<GameConfig>(*account.GameConfig);
    config->TestInitCharTID = hero;
    account.GameConfig = config;
  }
  double life = 0, won = 0, seconds = 0;
  uint32_t seed = 0;
  for (auto _ : state) {
    account.SelecteStageTableId = stage;
    AppMgr::Instance()->SceneType = AppMgr::eSceneType::None;  // so that it begins by itself
    scenes::load(
        GameInfo::Instance()->GameTable->FindStage(GameInfo::Instance()->SelecteStageTableId)->Scene);
    frames(60);
    World* world = World::Instance();
    if (!world || !world->Player) return state.SkipWithError("the stage didn't begin");
    if (hero > 0 && world->Player->charData->TableID != hero)
      return state.SkipWithError("another hero fights");
    Beginner somebody(evades, ++seed);
    constexpr float kLongest = 400;
    while (!world->IsOver() && world->ProgressTime < kLongest) {
      somebody.play();
      frames(1);
    }
    const Player& fighter = *world->Player;
    won += fighter.curHp > 0 && world->IsOver();
    life += 100 * std::max(fighter.curHp, 0.0f) / fighter.maxHp;
    seconds += world->ProgressTime;
    scenes::load("WidgetGallery");
    frames(10);
  }
  const auto plays = static_cast<double>(state.iterations());
  state.counters["won"] = won / plays;
  state.counters["life left"] = life / plays;
  state.counters["seconds"] = seconds / plays;
}

void beginner(benchmark::State& state) {
  playStage(state, static_cast<int32_t>(state.range(0)), state.range(1) != 0, 0);
}
BENCHMARK(beginner)
    ->ArgNames({"stage", "evades"})
    ->ArgsProduct({{1, 2, 3}, {0, 1}})
    ->Iterations(6)
    ->Unit(benchmark::kMillisecond);

// Each hero with the growth of the first day: none is so much harder that it seems broken.
void hero(benchmark::State& state) { playStage(state, 2, true, static_cast<int32_t>(state.range(0))); }
BENCHMARK(hero)->ArgName("id")->DenseRange(1, 19)->Iterations(10)->Unit(benchmark::kMillisecond);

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
