// What buffs and projectiles cost in a physics step of the fullest battle: 50 units, each with an aura, with
// damage over time and with an answer to hits, and 200 shots that fly through them. And what they leave
// behind: ten minutes of it must not take more and more memory.

#include <benchmark/benchmark.h>
#include <malloc.h>

#include "assets/config/battle_config.h"
#include "battle/buffs/CmptBuffDebuff.h"
#include "battle/buffs/battle_option_data.h"
#include "battle/projectiles/Projectile.h"
#include "battle/projectiles/ProjectileMgr.h"
#include "battle/unit/AniEvent.h"
#include "battle/unit/UnitCollider.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/World.h"
#include "core/util/layers.h"
#include "engine/engine.h"
#include "engine/time/time_control.h"
#include "state/GameInfo.h"

namespace {

constexpr int32_t kUnits = 50;
// Four for each unit, because Step() fires shot i from unit i % kUnits: shots 3, 53, 103 and 153
// all start from unit 3.
constexpr size_t kShots = 200;

// Everybody's enemies are those of the other layer; nobody dies.
class BenchFighter : public Unit {
  CLASS(BenchFighter, Unit)

  void SetData(int32_t id) override {
    tableId = id;
    maxHp = curHp = 1e7f;
    attackPower = 100;
    // stepBuffs() compares the speed with this 4 afterwards, so the two numbers have to change
    // together.
    SetSpeed(4);
  }
  // Goes through the whole list in each call and measures from pos to an enemy's position, not to
  // the edge of its collider. One at exactly the radius is left out.
  Colliders GetTargetColliderListByAround(const Vec3& pos, float radius, bool) override {
    Colliders found;
    for (BenchFighter* unit : all)
      if (Utility::IsEnemyLayer(object()->layer(), unit->object()->layer()) &&
          length(unit->object()->worldPosition() - pos) < radius)
        found.push_back(unit->MainCollider);
    return found;
  }
  // Plain pointers that own nothing, in the order of Add(), so index i is unit i. Only one battle
  // at a time can use the list.
  static inline std::vector<BenchFighter*> all;
};
REGISTER_CLASS(BenchFighter)

class Battle {
 public:
  explicit Battle(size_t shots) {
    Lifecycle::reset();
    account().BattleConfig = std::make_shared<BattleConfig>();
    SceneObject* battle = create("World");
    auto* world = battle->add<World>();
    world->StageType = eSTAGETYPE::STAGE_MAIN_STORY;
    world->EnemyMgr = battle->add<BaseEnemyMgr>();
    world->ProjectileMgr = battle->add<ProjectileMgr>();
    for (int32_t i = 0; i < kUnits; ++i) Add(i);
    for (BenchFighter* unit : BenchFighter::all) {
      Give(*unit, eEventType::EVENT_DEBUFF_SPEED_DOWN_TO_TARGET);
      Give(*unit, eEventType::EVENT_DEBUFF_DOT_DMG);
      Give(*unit, eEventType::EVENT_BUFF_REFLECTION);
    }
    way_.addedPosition = {0, 1, 0};
    way_.useAddRotOnFire = true;
    way_.addedRotOnFire = {0, 90, 0};  // the others stand aside
    while (shots_.size() < shots) shots_.emplace_back(MakeShot());
    // These 250 steps come before any measuring, so that shots and buffs are under way; the memory
    // count of keepBuffsForTenMinutes() starts after them too.
    Play(5);
  }
  ~Battle() {
    // The list is static and outlives the battle. Pointers left in it would come first in the next
    // battle, where Give() takes the sender from the front.
    BenchFighter::all.clear();
    Lifecycle::reset();
  }

  void Step() {
    // A shot is fired anew only when its main object is inactive, so the same projectiles serve
    // for the whole battle.
    for (size_t i = 0; i < shots_.size(); ++i)
      if (!shots_[i]->main->active()) shots_[i]->Fire(BenchFighter::all[i % kUnits], blow_, way_, {});
    time::beginFrame(time::kPhysicsStep);
    program::moveGame();
    Lifecycle::freeDestroyed();
  }
  void Play(int32_t seconds) {
    // The factor 50 has to fit time::kPhysicsStep. Play(600) makes 30,000 steps.
    for (int32_t left = seconds * 50; left > 0; --left) Step();
  }

 private:
  static void Add(int32_t i) {
    SceneObject* object = create("Fighter");
    // With ten in a row, neighbours along x are enemies one metre apart: unit 23 is an Enemy at x
    // 3, z 2, between the Players 22 and 24.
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
    // Far beyond the ten minutes of the longest run, so that the load stays the same throughout.
    evt->duration = 1e6f;
    evt->tick = 1;
    evt->value = 0.1f;
    sBattleOptionData& option = *evt->battleOptionData;
    option.value = 0.1f;
    option.value2 = 3;  // seconds
    option.value3 = 3;  // metres
    unit.cmptBuffDebuff->Execute(evt);
  }

  // Copied, as from a template: it looks for its parts when it is made.
  static Projectile* MakeShot() {
    SceneObject* object = create("Shot");
    SceneObject* main = create("main", object);
    for (SceneObject* part : {object, main}) part->setLayer(toNumber(eLayer::Projectile));
    auto* box = main->add<BoxCollider>();
    box->trigger = true;
    box->setSize({0.3f, 0.3f, 0.3f});
    auto* shot = object->add<Projectile>();
    shot->main = main;
    shot->damageType = Projectile::eDamageType::Once;
    shot->passEnemy = true;
    shot->value1 = 8;  // metres
    shot->duration = 1;
    auto* copy = instantiate(object)->get<Projectile>();
    destroy(object);
    return copy;
  }

  std::vector<Ref<Projectile>> shots_;  // each flies again when it has arrived
  sAniEvent blow_;
  sProjectileInfo way_;
};

void stepBuffs(benchmark::State& state) {
  Battle battle(static_cast<size_t>(state.range(0)));
  for (auto _ : state) battle.Step();
  // Without this check a battle in which no buff works would pass as a fast one. It has to hold
  // with 0 shots too, where only the buffs can take life.
  const BenchFighter& last = *BenchFighter::all.back();
  if (last.curHp == last.maxHp || last.speed >= 4) state.SkipWithError("nothing acts on them");
}
BENCHMARK(stepBuffs)->ArgName("shots")->Arg(0)->Arg(kShots)->Unit(benchmark::kMicrosecond);

void keepBuffsForTenMinutes(benchmark::State& state) {
  Battle battle(kShots);
  const size_t before = mallinfo2().uordblks;
  for (auto _ : state) battle.Play(600);
  // Both are converted before the subtraction, as size_t would wrap around if less memory were in
  // use than before.
  const double grown = static_cast<double>(mallinfo2().uordblks) - static_cast<double>(before);
  state.counters["bytes left"] = grown;
  // Spread over 30,000 steps this is about 3 bytes a step, so even 16 bytes lost in each step,
  // 480,000 in all, would be noticed.
  if (grown > 100'000) state.SkipWithError("they take more and more memory");
}
BENCHMARK(keepBuffsForTenMinutes)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
