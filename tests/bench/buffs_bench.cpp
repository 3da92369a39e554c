// What buffs cost in a physics step of the fullest battle: 50 units, each with an aura, with damage over time
// and with an answer to hits. And what they leave behind: ten minutes of it must not take more and more
// memory.

#include <benchmark/benchmark.h>
#include <malloc.h>

#include "assets/config/battle_config.h"
#include "battle/buffs/CmptBuffDebuff.h"
#include "battle/buffs/battle_option_data.h"
#include "battle/unit/UnitCollider.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/World.h"
#include "core/util/layers.h"
#include "engine/engine.h"
#include "engine/time/time_control.h"
#include "state/GameInfo.h"

namespace {

constexpr int32_t kUnits = 50;

// Everybody's enemies are those of the other layer; nobody dies.
class BenchFighter : public Unit {
  CLASS(BenchFighter, Unit)

  void SetData(int32_t id) override {
    tableId = id;
    maxHp = curHp = 1e7f;
    attackPower = 100;
    SetSpeed(4);
  }
  Colliders GetTargetColliderListByAround(const Vec3& pos, float radius, bool) override {
    Colliders found;
    for (BenchFighter* unit : all)
      if (Utility::IsEnemyLayer(object()->layer(), unit->object()->layer()) &&
          length(unit->object()->worldPosition() - pos) < radius)
        found.push_back(unit->MainCollider);
    return found;
  }
  static inline std::vector<BenchFighter*> all;
};
REGISTER_CLASS(BenchFighter)

class Battle {
 public:
  Battle() {
    Lifecycle::reset();
    GameInfo::Instance()->BattleConfig = std::make_shared<BattleConfig>();
    SceneObject* battle = create("World");
    auto* world = battle->add<World>();
    world->StageType = eSTAGETYPE::STAGE_MAIN_STORY;
    world->EnemyMgr = battle->add<BaseEnemyMgr>();
    for (int32_t i = 0; i < kUnits; ++i) Add(i);
    for (BenchFighter* unit : BenchFighter::all) {
      Give(*unit, eEventType::EVENT_DEBUFF_SPEED_DOWN_TO_TARGET);
      Give(*unit, eEventType::EVENT_DEBUFF_DOT_DMG);
      Give(*unit, eEventType::EVENT_BUFF_REFLECTION);
    }
    Play(5);
  }
  ~Battle() {
    BenchFighter::all.clear();
    Lifecycle::reset();
  }

  static void Step() {
    time::beginFrame(time::kPhysicsStep);
    program::moveGame();
    Lifecycle::freeDestroyed();
  }
  static void Play(int32_t seconds) {
    for (int32_t left = seconds * 50; left > 0; --left) Step();
  }

 private:
  static void Add(int32_t i) {
    SceneObject* object = create("Fighter");
    object->setLayer(toNumber(i % 2 ? eLayer::Enemy : eLayer::Player));
    object->setPosition({static_cast<float>(i % 10), 0, static_cast<float>(i / 10)});
    object->add<CapsuleCollider>();
    auto* unit = object->add<BenchFighter>();
    unit->Init(1, eCharacterType::Monster, "");
    unit->Activate();
    BenchFighter::all.push_back(unit);
  }
  static void Give(BenchFighter& unit, eEventType type) {
    const auto evt = std::make_shared<BuffEvent>();
    evt->eventType = type;
    evt->id = toNumber(type);
    evt->sender = BenchFighter::all.front();
    evt->duration = 1e6f;
    evt->tick = 1;
    evt->value = 0.1f;
    sBattleOptionData& option = *evt->battleOptionData;
    option.value = 0.1f;
    option.value2 = 3;  // seconds
    option.value3 = 3;  // metres
    unit.cmptBuffDebuff->Execute(evt);
  }
};

void stepBuffs(benchmark::State& state) {
  Battle battle;
  for (auto _ : state) battle.Step();
  const BenchFighter& last = *BenchFighter::all.back();
  if (last.curHp == last.maxHp || last.speed >= 4) state.SkipWithError("nothing acts on them");
}
BENCHMARK(stepBuffs)->Unit(benchmark::kMicrosecond);

void keepBuffsForTenMinutes(benchmark::State& state) {
  Battle battle;
  const size_t before = mallinfo2().uordblks;
  for (auto _ : state) battle.Play(600);
  const double grown = static_cast<double>(mallinfo2().uordblks) - static_cast<double>(before);
  state.counters["bytes left"] = grown;
  if (grown > 100'000) state.SkipWithError("they take more and more memory");
}
BENCHMARK(keepBuffsForTenMinutes)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
