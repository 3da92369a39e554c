// How hard the first stages are for a new account. One beginner knows the attack button only; the other also
// evades, most blows and none too early. Aims: the first evening leaves both half of their life, the second
// is a narrow thing for the first one, and the keeper of the lighthouse falls to the second one alone.
//
// Run it after every change of monsters, levels or heroes: ./bench --benchmark_filter=beginner

#include <benchmark/benchmark.h>

#include <random>

#include "battle/actions/ActionSystem.h"
#include "battle/enemy/ActionEnemyBase.h"
#include "battle/enemy/Enemy.h"
#include "battle/player/Player.h"
#include "battle/unit/AniEvent.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/World.h"
#include "bench/running_battle.h"
#include "core/AppMgr.h"
#include "engine/input/input.h"
#include "engine/render/camera.h"
#include "engine/time/time.h"
#include "state/GameInfo.h"

namespace {

using namespace engine;

Vec3 flat(Vec3 way) { return {way.x, 0, way.z}; }

// Plays with the keys, as people do.
class Beginner {
 public:
  Beginner(bool evades, uint32_t seed) : evades_(evades), chance_(seed) {}
  ~Beginner() {
    Walk({});
    inputSource::key(key::kMouse0, false);
    inputSource::key(key::kSpace, false);
  }

  void Play(World& world) {
    Player& hero = *world.Player;
    const Vec3 here = hero.object()->worldPosition();
    Release();
    if (world.IsPause || hero.curHp <= 0) return Walk({});
    const Enemy* foe = Nearest(*world.EnemyMgr, here);
    if (!foe) return GoOn(*world.EnemyMgr, here);
    const Vec3 way = flat(foe->object()->worldPosition() - here);
    if (evades_ && SeesABlow(*world.EnemyMgr, here)) return Press(key::kSpace, dashUp_, 0.4);
    Walk(length(way) > 1.9f ? way : Vec3{});
    if (length(way) < 3 && time::now() >= nextPress_) Press(key::kMouse0, attackUp_, Between(0.22, 0.36));
  }

 private:
  double Between(double low, double high) { return std::uniform_real_distribution(low, high)(chance_); }

  void Press(int32_t button, double& up, double pause) {
    if (button == key::kMouse0) inputSource::mouseMove({400, 300});  // no button lies there
    inputSource::key(button, true);
    up = time::now() + 0.06;
    nextPress_ = time::now() + pause;
  }
  void Release() {
    if (time::now() > attackUp_) inputSource::key(key::kMouse0, false);
    if (time::now() > dashUp_) inputSource::key(key::kSpace, false);
  }

  void Walk(const Vec3& way) {
    const Camera* camera = Camera::main();
    const Vec3 ahead = camera ? normalized(flat(camera->object()->forward())) : Vec3{0, 0, 1};
    const Vec3 to = way == Vec3{} ? way : normalized(way);
    const float up = to.x * ahead.x + to.z * ahead.z, right = to.x * ahead.z - to.z * ahead.x;
    constexpr float kEighth = 0.38f;  // of a circle, and the key belongs to the direction
    inputSource::key('w', up > kEighth);
    inputSource::key('s', up < -kEighth);
    inputSource::key('d', right > kEighth);
    inputSource::key('a', right < -kEighth);
  }

  void GoOn(const BaseEnemyMgr& level, const Vec3& here) {
    Vec3 goal = here;
    level.FindWayOn(goal);
    const Vec3 way = flat(goal - here);
    Walk(length(way) > 0.15f ? way : Vec3{});
  }

  static const Enemy* Nearest(const BaseEnemyMgr& level, const Vec3& here) {
    const Enemy* nearest = nullptr;
    float distance = 1000;
    for (const Unit* unit : level.listEnemy) {
      const auto* enemy = dynamic_cast<const Enemy*>(unit);
      if (!enemy || !enemy->IsActivate() || enemy->curHp <= 0) continue;
      const float away = length(enemy->object()->worldPosition() - here);
      if (away < distance) {
        distance = away;
        nearest = enemy;
      }
    }
    return nearest;
  }

  // Waits for the moment before it falls, and misses four in ten.
  bool SeesABlow(const BaseEnemyMgr& level, const Vec3& here) {
    for (const Unit* enemy : level.listEnemy) {
      const ActionBase* deed = enemy && enemy->IsActivate() ? enemy->actionSystem->peek() : nullptr;
      if (!deed || !deed->isPlaying || !dynamic_cast<const ActionEnemyAttackBase*>(deed)) {
        evadeAt_.erase(enemy);
        continue;
      }
      if (length(enemy->object()->worldPosition() - here) > 5) continue;
      const double falls = enemy->aniEvent->GetFirstAttackEventLength(enemy->aniEvent->curAniType);
      const auto [moment, isNew] = evadeAt_.try_emplace(enemy, 0);
      if (isNew) moment->second = time::now() + std::max(0.25, falls - Between(0.04, 0.26));
      if (time::now() < moment->second) continue;
      moment->second = 1e9;
      if (Between(0, 1) < 0.6) return true;
    }
    return false;
  }

  bool evades_;
  std::minstd_rand chance_;
  double nextPress_ = 0, attackUp_ = 0, dashUp_ = 0;
  std::map<const Unit*, double> evadeAt_;
};

void beginner(benchmark::State& state) {
  const Battle battle;
  double life = 0, won = 0, seconds = 0;
  uint32_t seed = 0;
  for (auto _ : state) {
    GameInfo::Instance()->SelecteStageTableId = static_cast<int32_t>(state.range(0));
    AppMgr::Instance()->SceneType = AppMgr::eSceneType::None;  // so that it begins by itself
    scenes::load("StageHarbour");
    frames(60);
    World* world = World::Instance();
    if (!world || !world->Player) return state.SkipWithError("the stage didn't begin");
    Beginner somebody(state.range(1) != 0, ++seed);
    constexpr float kLongest = 400;
    while (!world->IsOver() && world->ProgressTime < kLongest) {
      somebody.Play(*world);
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
