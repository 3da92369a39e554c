/*
 * Brings one wave of enemies out of a list of spawn points. Init cleans and orders that list and
 * has to run before SpawnEnemy, which readies the points and then takes one of two paths. Without
 * a boss, all points are released together. With one, a scenario or a warning comes first, then
 * the boss, and the other points follow once its appearance has ended. The points do the spawning
 * themselves; IsMonsterActive and IsAllMonsterDie put together what they answer about how the wave
 * stands.
 */
#include "battle/world/BattleSpawnGroup.h"

#include "assets/audio/SoundManager.h"
#include "battle/actions/ActionSelectSkillBase.h"
#include "battle/actions/ActionSystem.h"
#include "battle/actions/attack/ActionChargeAttack.h"
#include "battle/actions/attack/ActionTargetingAttack.h"
#include "battle/enemy/Enemy.h"
#include "battle/enemy/enemy_kinds.h"
#include "battle/events/EventMgr.h"
#include "battle/hud/battle_panel.h"
#include "battle/player/Player.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/BattleArea.h"
#include "battle/world/InGameCamera.h"
#include "battle/world/World.h"
#include "battle/world/WorldStage.h"
#include "screens/Director.h"
#include "state/GameInfo.h"

REGISTER_CLASS(BattleSpawnGroup)

// --- Set-up

void BattleSpawnGroup::Init(BattleArea* battleArea) {
  mBattleArea_ = battleArea;
  // Empty entries have to go first: the search below and SpawnEnemy use the points without testing
  // them.
  std::erase_if(kSpawnPointList, [](const BattleSpawnPoint* point) { return !point; });
  const auto appears = [](const BattleSpawnPoint* point) {
    const auto* row = account().GetMonsterData(point->kMonsterID);
    return row && !row->BossAppear.empty();
  };
  const auto boss = std::ranges::find_if(kSpawnPointList, appears);
  // The first point whose monster has a BossAppear entry goes to the end and the rest keep their
  // order: A, B, C with B as the boss becomes A, C, B. FirstPlace, which reads the front, then
  // gives this point only if it is alone in the list.
  if (boss != kSpawnPointList.end()) std::rotate(boss, boss + 1, kSpawnPointList.end());
  monsterCount = 0;
  // Gates are in this sum too, because MonsterInfo lists them beside the monsters.
  for (const auto& [id, count] : MonsterInfo()) monsterCount += count;
}

std::vector<std::pair<int32_t, int32_t>> BattleSpawnGroup::MonsterInfo() const {
  const int32_t cap = BattleEnemies() ? BattleEnemies()->MaxSpawnMonsterCount : 0;
  std::vector<std::pair<int32_t, int32_t>> info;
  const auto add = [&](int32_t id, int32_t count) {
    const auto known = std::ranges::find(info, id, &std::pair<int32_t, int32_t>::first);
    if (known == info.end()) return void(info.emplace_back(id, count));
    known->second += count;
    // The clamp works on the sum for one row. With a cap of 5, two points that need 3 of the same
    // monster give 5, not 6. A cap below 1, as without a registry, sets no limit.
    if (cap >= 1) known->second = std::clamp(known->second, 1, cap);
  };
  for (const BattleSpawnPoint* point : kSpawnPointList) {
    if (!point) continue;
    add(point->kMonsterID, point->GetMaxMonsterCount());
    if (point->GateObjTableId >= 1) add(point->GateObjTableId, 1);
  }
  return info;
}

// Empty when there is no point to name, so the caller has to test the result.
std::optional<Vec3> BattleSpawnGroup::FirstPlace() const {
  if (kSpawnPointList.empty() || !kSpawnPointList.front()) return {};
  return kSpawnPointList.front()->object()->worldPosition();
}

// --- The wave begins

void BattleSpawnGroup::SpawnEnemy() {
  // The markers of the wave before are removed here, before the loop below adds the gates of this
  // one.
  if (BattlePlayer()) {
    BattlePlayer()->ClearEnemyNavigators();
    BattlePlayer()->ClearGateNavigator();
  }
  m_bossAppearSpawnPoint_ = nullptr;
  for (BattleSpawnPoint* point : kSpawnPointList) {
    // A point that fails has no kMonsterObj, so the lines below mustn't touch it. It has already
    // marked itself as spawned and doesn't hold up the end of the wave.
    if (!point->Init()) continue;
    if (point->GateObj && BattlePlayer()) BattlePlayer()->AddGateNavigator(point->GateObj);
    if (point->kMonsterObj->data && point->kMonsterObj->data->Grade == toNumber(Unit::eGrade::Boss))
      m_bossAppearSpawnPoint_ = point;
  }
  // Nothing is spawned on this path yet. Announce is handed on as the step after the scenario, or
  // called directly when the world is no WorldStage.
  if (m_bossAppearSpawnPoint_) {
    auto* stage = dynamic_cast<WorldStage*>(World::Instance());
    const int32_t story = stage && stage->StageData ? stage->StageData->ScenarioID_BeforeBossAppear : 0;
    const Callback<void()> next(this, &BattleSpawnGroup::Announce);
    return stage ? stage->ShowScenario(story, next) : next();
  }
  // IsMonsterActive answers true for as long as WaitForSpawn is set, so the flag is cleared when
  // no point found anybody.
  const bool canCome =
      std::ranges::any_of(kSpawnPointList, [](auto& point) { return bool(point->kMonsterObj); });
  if (!canCome && BattleEnemies()) BattleEnemies()->WaitForSpawn = false;  // it is over at once
  CameraSetting();
  Spawn(nullptr);
}

// Null releases all points. The boss path passes the boss's point, which would otherwise start a
// second spawning routine.
void BattleSpawnGroup::Spawn(const BattleSpawnPoint* except) {
  for (BattleSpawnPoint* point : kSpawnPointList)
    if (point && point != except) point->Spawn();
}

void BattleSpawnGroup::CameraSetting() {
  const World* world = World::Instance();
  if (world && world->InGameCamera)
    Camera.Apply(*world->InGameCamera, Camera.CameraMode == eCameraMode::DEFAULT ? 0.2f : 0, true);
}

// --- A boss

void BattleSpawnGroup::Announce() { start(SpawnEnemyWithBoss()); }

// What it does is broken off, but a skill may come to its end.
Routine BattleSpawnGroup::FreePlayer() {
  ActionSystem* actions = BattlePlayer() ? BattlePlayer()->actionSystem.get() : nullptr;
  ActionBase* action = actions ? actions->peek() : nullptr;
  if (!action) co_return;
  // Charge attacks, targeting attacks and the current U skill don't count here, even if they
  // derive from ActionSelectSkillBase, and are cancelled like any other action.
  const bool isSkill = dynamic_cast<ActionSelectSkillBase*>(action) && !actions->IsCurrentUSkillAction() &&
                       !dynamic_cast<ActionChargeAttack*>(action) &&
                       !dynamic_cast<ActionTargetingAttack*>(action);
  if (!isSkill) actions->CancelCurrentAction();
  const Ref<ActionBase> skill = isSkill ? action : nullptr;
  while (skill && skill->isPlaying) co_await nextFrame();
}

Routine BattleSpawnGroup::SpawnEnemyWithBoss() {
  constexpr float kWarning = 1;
  World* world = World::Instance();
  // Taken without a test: SpawnEnemy leads here only after it has found a boss's point.
  BattleSpawnPoint& point = *m_bossAppearSpawnPoint_;
  const Vec3 place = point.object()->worldPosition();
  if (world->InGameCamera) world->InGameCamera->TurnToTarget(place, kWarning, true);

  // A scenario has already prepared the player for the boss, so the pause and the warning are left
  // out.
  const bool wasTold = world->StageData && world->StageData->ScenarioID_BeforeBossAppear > 0;
  if (!wasTold) {
    co_await FreePlayer();
    InputController* input = BattlePlayer() ? BattlePlayer()->Input.get() : nullptr;
    // Input that somebody else has paused isn't touched; otherwise the release below would end a
    // pause that isn't ours.
    const bool holds = input && !input->isPause;
    if (holds) {
      input->Pause(true);
      input->LockPause = true;
    }
    if (world->UIPlay) world->UIPlay->ShowBossWarning(kWarning);
    co_await seconds(kWarning);
    // Fetched again, because the player may be gone after the wait.
    input = BattlePlayer() ? BattlePlayer()->Input.get() : nullptr;
    if (holds && input) {
      input->LockPause = false;
      input->Pause(false);
    }
  }
  world->Moments(World::eMoment::BossComes);
  SoundManager::Instance()->PlayBgm(BossMusic, 1, true);
  world->BossSpawnPosition = place;
  world->BossSpawnRotation = point.object()->worldRotation();
  point.Spawn();
  // Spawn only starts a routine. The gate's appearance, the start delay and the search for a free
  // enemy can take many frames, and until then kMonsterObj is just the candidate that Init saw.
  const Ref<BattleSpawnPoint> from = &point;
  while (from && !from->IsOut()) co_await nextFrame();

  // The one that really came. Its appearance may be an animation, or a cut-scene that goes on behind it.
  const Ref<Enemy> boss = from ? from->kMonsterObj : nullptr;
  world->ChangeBoss(boss);
  const auto appears = [&] {
    const ActionBase* action = boss && boss->actionSystem ? boss->actionSystem->peek() : nullptr;
    return Director::IsPlaying() ||
           (action && action->isPlaying && action->actionCommand == eActionCommand::Appear);
  };
  // One physics step passes before the first look, even if nothing is appearing.
  do co_await nextPhysicsStep();
  while (appears());
  StartSpawnWithBoss();
}

void BattleSpawnGroup::StartSpawnWithBoss() {
  Spawn(m_bossAppearSpawnPoint_);
  CameraSetting();
}

// --- The wave is over

bool BattleSpawnGroup::IsMonsterActive() const {
  if (BattleEnemies() && BattleEnemies()->WaitForSpawn) return true;
  return std::ranges::any_of(kSpawnPointList, [this](const BattleSpawnPoint* point) {
    const Enemy* last = point ? point->kMonsterObj.get() : nullptr;
    // A point without kMonsterObj counts as finished. With Deactivate, a beaten enemy that is
    // still shown keeps the wave going, but just the last one of each point is looked at for this.
    return last && ((spawnTimingType == eSpawnTimingType::Deactivate && last->IsActivate()) ||
                    !point->IsAllMonsterDie());
  });
}

// Unlike IsMonsterActive, this asks neither whether the registry still waits nor whether the last
// enemy has faded. An empty list counts as beaten.
bool BattleSpawnGroup::IsAllMonsterDie() const {
  return std::ranges::all_of(
      kSpawnPointList, [](const BattleSpawnPoint* point) { return !point || point->IsAllMonsterDie(); });
}

void BattleSpawnGroup::Deactivate() {
  // A point that is marked as spawned and has an empty list answers true in IsAllMonsterDie, so
  // the wave counts as won without a fight.
  for (BattleSpawnPoint* point : kSpawnPointList)
    if (point) point->SetSpawned();
  object()->setActive(false);
}
