// What a fight costs, on the real monsters with their trees. Aims: fifty of them take less than a quarter of
// the time that they show, a hundred pickups fly to the hero without a frame that one would feel, and a
// battle that is left leaves nothing behind.

#include <benchmark/benchmark.h>
#include <malloc.h>

#include "assets/config/battle_config.h"
#include "battle/actions/ActionSystem.h"
#include "battle/player/Player.h"
#include "battle/world/DropItem.h"
#include "battle/world/DropItemMgr.h"
#include "battle/world/World.h"
#include "bench/running_battle.h"
#include "core/AppMgr.h"
#include "dev/TestScene.h"
#include "engine/input/input.h"
#include "state/GameInfo.h"

namespace {

using engine::kFixedFrame;

// The developers' fight against so many of one kind; nothing hurts the hero.
TestScene* meet(int32_t monster, size_t count) {
  auto* scene = scenes::findOfType<TestScene>();
  if (!scene || !World::Instance()) return nullptr;
  scene->EnemyTableId.assign(count, monster);
  scene->InvinciblePlayer = true;
  scene->Again();
  DropItemMgr::Instance()->LoadDropItems();
  frames(60);
  return scene;
}

void monsters(benchmark::State& state) {
  const Battle battle;
  const auto count = static_cast<size_t>(state.range());
  TestScene* scene = meet(1, count);
  if (!scene || scene->GetActiveEnemies(nullptr).size() != count)
    return state.SkipWithError("they didn't come");
  double strikes = 0;
  for (auto _ : state) {
    frames(1);
    for (Unit* monster : scene->listEnemy) strikes += monster->actionSystem->IsCurrentNormalAttackAction();
  }
  state.counters["strike at a time"] = strikes / static_cast<double>(state.iterations());
  if (strikes == 0) state.SkipWithError("they don't fight");
  state.counters["times real time"] =
      benchmark::Counter(static_cast<double>(state.iterations()) * kFixedFrame, benchmark::Counter::kIsRate);
}
BENCHMARK(monsters)->Arg(10)->Arg(50)->Arg(160)->Iterations(1000)->Unit(benchmark::kMillisecond);

// From the ground into the purse.
void hundredPickups(benchmark::State& state) {
  constexpr int32_t kCoin = 1;
  const Battle battle;
  TestScene* scene = meet(1, 50);
  if (!scene) return state.SkipWithError("there is no fight");
  const auto lying = [] {
    return std::ranges::count_if(scenes::findAll<DropItem>(),
                                 [](const DropItem* item) { return item->IsActive(); });
  };
  for (auto _ : state) {
    state.PauseTiming();
    const int32_t most = account().BattleConfig->MaxDropItemNum;
    for (int32_t i = 0; i < 100; i += most)
      DropItemMgr::Instance()->DropItemBySkill(World::Instance()->Player, kCoin, std::min(most, 100 - i));
    if (lying() != 100) return state.SkipWithError("not all of them fell");
    state.ResumeTiming();
    scene->CollectDropItem();
    for (int32_t waited = 0; lying() > 0; ++waited) {
      if (waited > 300) return state.SkipWithError("not all of them arrived");
      frames(1);
    }
  }
}
BENCHMARK(hundredPickups)->Iterations(5)->Unit(benchmark::kMillisecond);

// A stage that is entered and left, twenty times in one process.
void twentyStages(benchmark::State& state) {
  const Battle battle;
  const auto play = [] {
    AppMgr::Instance()->SceneType = AppMgr::eSceneType::None;  // so that it begins by itself
    engine::scenes::load("StageHarbour");
    const auto isFought = [] {
      const World* world = World::Instance();
      return world && world->EnemyMgr && world->EnemyMgr->HasAliveMonster();
    };
    frames(1200);                         // its opening
    engine::inputSource::key('w', true);  // they come when she does
    frames(90);
    engine::inputSource::key('w', false);
    frames(300);
    const bool hasBegun = isFought();
    engine::scenes::load("WidgetGallery");
    frames(10);
    return hasBegun;
  };
  for (int32_t i = 0; i < 2; ++i)
    if (!play()) return state.SkipWithError("the stage didn't begin");
  const auto objects = [] { return static_cast<double>(scenes::findAll<engine::Component>().size()); };
  const double before = objects();
  const size_t bytes = mallinfo2().uordblks;
  bool isFought = true;
  for (auto _ : state) isFought &= play();
  state.counters["components left"] = objects() - before;
  state.counters["bytes left"] = static_cast<double>(mallinfo2().uordblks) - static_cast<double>(bytes);
  if (!isFought) state.SkipWithError("one of them didn't begin");
  if (objects() != before) state.SkipWithError("it leaves something behind");
}
BENCHMARK(twentyStages)->Iterations(20)->Unit(benchmark::kMillisecond);

}  // namespace
