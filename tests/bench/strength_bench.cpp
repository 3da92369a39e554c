// Whether stages and heroes are fair, with the growth that a player has when he meets the stage: no stage
// that can't be lost, none that can't be won, and no hero who wins less than half as often as the best.
// Beginners fight: one evades, the other knows the attack button only.
//
//   ./bench --benchmark_filter=stages        a table of all stages, by step of their difficulty
//   ./bench --benchmark_filter=heroes/stage:21
//   ./bench --benchmark_filter=tower         the floors of the arena's tower, by growth of who climbs
//   ./bench --benchmark_filter=doors         the same for secret doors

#include <benchmark/benchmark.h>

#include <iostream>

#include "bench/grown_hero.h"
#include "engine/time/clock.h"
#include "rules/stage_checks.h"

namespace {

void begin() {
  engine::clock::setManual(engine::DateTime(2026, 1, 5, 8));
  NetSession::Instance()->DoInitGame(false);
  NetLocalSvr::Instance().Proc_Login(OnReceiveCallBack::unowned([](int32_t, const Shared<PktMsgType>&) {}));
  endTutorial();
}

struct Tally {
  int32_t fights = 0, won = 0;
  double life = 0, seconds = 0;
  int32_t power = 0;  // of the hero
  float attack = 0, health = 0;
};
template <class Fight>
Tally often(int32_t times, Fight fight) {
  Tally tally;
  for (uint32_t seed = 1; seed <= static_cast<uint32_t>(times); ++seed) {
    const FightResult end = fight(seed);
    ++tally.fights;
    tally.won += end.isWon;
    tally.attack = end.attack;
    tally.health = end.health;
    tally.power = end.power;
    tally.life += end.life / times;
    tally.seconds += end.seconds / times;
  }
  return tally;
}
Tally fightOften(const GameTable::Stage::Param& stage, int32_t hero, bool evades, int32_t times) {
  return often(times, [&](uint32_t seed) {
    return fightStage(stage, grownHero(hero, growthFor(stage), seed), evades, seed);
  });
}
std::ostream& operator<<(std::ostream& out, const Tally& tally) {
  return out << tally.won << " of " << tally.fights << ", life " << static_cast<int32_t>(tally.life) << "%, "
             << static_cast<int32_t>(tally.seconds) << " s, with power " << tally.power << ", attack "
             << tally.attack << " and health " << tally.health;
}

void stages(benchmark::State& state) {
  constexpr int32_t kTimes = 10, kVelsa = 1;  // once with each first friend
  const RunningScene scene("WidgetGallery", true);
  begin();
  for (auto _ : state)
    for (const auto& stage : Rows().Stages) {
      if (stepOf(stage) != state.range(0) || stage.StageType == toNumber(eSTAGETYPE::STAGE_SPECIAL)) continue;
      std::cout << "stage " << stage.ID << ": evades " << fightOften(stage, kVelsa, true, kTimes)
                << "; attacks only " << fightOften(stage, kVelsa, false, kTimes) << std::endl;
    }
}
BENCHMARK(stages)->ArgName("step")->DenseRange(0, std::ssize(kGrowthOfStep) - 1)->Iterations(1);

void heroes(benchmark::State& state) {
  constexpr int32_t kTimes = 10;
  const RunningScene scene("WidgetGallery", true);
  begin();
  const auto& stage = *Rows().FindStage(static_cast<int32_t>(state.range(0)));
  for (auto _ : state)
    for (const auto& hero : Rows().Characters)
      std::cout << "stage " << stage.ID << ", hero " << hero.ID << ": "
                << fightOften(stage, hero.ID, true, kTimes) << std::endl;
}
BENCHMARK(heroes)->ArgName("stage")->ArgsProduct({{1, 2, 3, 4, 5, 6, 21, 24, 26, 43, 46}})->Iterations(1);

// What can be met at any time of the month, at each other step of growth and at its end.
void tellByGrowth(const std::string& what, auto fight) {
  constexpr int32_t kTimes = 5;
  std::vector<Growth> growths;
  for (size_t step = 0; step < std::size(kGrowthOfStep); step += 2) growths.push_back(kGrowthOfStep[step]);
  growths.push_back(kFullyGrown);
  for (const Growth& growth : growths) {
    const auto fightOnce = [&](bool evades, uint32_t seed) {
      std::vector<int64_t> team;
      for (const int32_t hero : {1, 2, 3}) team.push_back(grownHero(hero, growth, seed));
      return fight(team, evades, seed);
    };
    std::cout << what;
    for (const bool evades : {true, false})
      std::cout << (evades ? ": evades " : "; attacks only ")
                << often(kTimes, [&](uint32_t seed) { return fightOnce(evades, seed); });
    std::cout << std::endl;
  }
}

void tower(benchmark::State& state) {
  const RunningScene scene("WidgetGallery", true);
  begin();
  const auto& floor = *Rows().FindArenaTower(static_cast<int32_t>(state.range(0)));
  const auto climb = [&](auto team, bool evades, uint32_t seed) {
    team.resize(static_cast<size_t>(state.range(1)));
    return fightFloor(floor, team, evades, seed);
  };
  for (auto _ : state) tellByGrowth("floor " + std::to_string(floor.ID), climb);
}
BENCHMARK(tower)
    ->ArgNames({"floor", "heroes"})
    ->ArgsProduct({benchmark::CreateDenseRange(1, 10, 1), {1, 3}})
    ->Iterations(1);

void doors(benchmark::State& state) {
  const RunningScene scene("WidgetGallery", true);
  begin();
  for (auto _ : state)
    for (const auto& stage : Rows().Stages)
      if (GameSupport::IsOf(stage, eSTAGETYPE::STAGE_SECRET))
        tellByGrowth("secret door " + std::to_string(stage.Section),
                     [&](const auto& team, bool evades, uint32_t seed) {
                       return fightStage(stage, team[0], evades, seed);
                     });
}
BENCHMARK(doors)->Iterations(1);

}  // namespace
