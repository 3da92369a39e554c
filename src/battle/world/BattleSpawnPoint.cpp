/*
 * Brings the enemies of one spawn point and judges when they are beaten. Init looks for a
 * candidate and hides the gate in its place; Spawn then starts DelaySpawn, which shows the gate,
 * waits and tries StartSpawn until an enemy is free. The first success of a repeating point starts
 * ReSpawn, which uses StartSpawn again until IsSpent. Whoever comes is kept in ListSpawnEnemy, and
 * IsAllMonsterDie reads its answer from there and from the gate.
 */
#include "battle/actions/ActionSystem.h"
#include "battle/enemy/ActionEnemyBase.h"
#include "battle/enemy/enemy_kinds.h"
#include "battle/player/Player.h"
#include "battle/scenery/OtherObject.h"
#include "battle/unit/AniEvent.h"
#include "battle/world/BaseEnemyMgr.h"
#include "battle/world/BattleSpawnGroup.h"
#include "battle/world/World.h"
#include "engine/math/random.h"
#include "screens/Director.h"

REGISTER_CLASS(BattleSpawnPoint)

static bool isDecided() {
  const World* world = World::Instance();
  // No world counts as decided. Bring relies on that: the loops around StartSpawn ask this first,
  // ReSpawn by way of IsSpent, so there is a World when Bring uses it.
  return !world || world->IsEndGame || (world->ClearMode == World::eClearMode::BossDie && world->IsBossDead);
}

// --- Set-up

int32_t BattleSpawnPoint::GetMaxMonsterCount() const {
  // Without an interval the point brings one enemy, whatever maxMonsterCount says. For -1 the
  // limit of the level stands in: 6 gives 6, and 0 still gives 1.
  if (spawnIntervalTime <= 0) return 1;
  if (maxMonsterCount != -1) return maxMonsterCount;
  return std::max(1, BattleEnemies() ? BattleEnemies()->MaxSpawnMonsterCount : 1);
}

// Only looks whether there is one; who comes is taken when it is time.
bool BattleSpawnPoint::Init() {
  kMonsterObj = BattleEnemies() ? BattleEnemies()->GetDeactivateEnemy(kMonsterID) : nullptr;
  ListSpawnEnemy.clear();
  if (!kMonsterObj) {
    log::error("Nobody is left of monster {0}", kMonsterID);
    // With this flag set and the list empty, IsAllMonsterDie answers true.
    SetSpawned();  // or the wave would never be over
    return false;
  }
  CreateGateObj();
  return true;
}

void BattleSpawnPoint::CreateGateObj() {
  // The registry needs no test, since Init has returned by now if there is none. If the row
  // belongs to something other than an EnemyGate, the cast gives null and the point works without
  // a gate.
  GateObj = GateObjTableId > 0 ? dynamic_cast<EnemyGate*>(BattleEnemies()->GetDeactivateEnemy(GateObjTableId))
                               : nullptr;
  if (!GateObj) return;
  const SceneObject* place = GateObjPos ? GateObjPos.get() : object();
  GateObj->SetData(GateObjTableId);
  GateObj->SetSpawnPoint(this);
  // Switched on just long enough to be placed. DelaySpawn knows by its hidden state that it still
  // has to appear.
  GateObj->Activate();
  GateObj->SetInitialPosition(place->worldPosition(), place->worldRotation(), GateObj->scale);
  GateObj->Deactivate();  // it comes with the first one
}

// --- They come

void BattleSpawnPoint::Spawn() {
  if (!isDecided()) start(DelaySpawn(startDealy));
}

Routine BattleSpawnPoint::DelaySpawn(float delay) {
  if (GateObj && !GateObj->IsActivate()) {
    GateObj->Activate();
    const float length = GateObj->PlayAniImmediate(eAnimation::Appear);
    // The time of a cut-scene doesn't count, so the enemies don't come before the gate has
    // finished appearing.
    for (float t = 0; t < length; co_await nextFrame())
      if (!Director::IsPlaying()) t += time::delta();
    if (GateObj) GateObj->PlayAni(eAnimation::Idle01);
  }
  // The delay stands still while the registry holds spawning back. With a delay of 0 no frame is
  // lost.
  for (float t = 0; t < delay; co_await nextFrame())
    if (BattleEnemies() && !BattleEnemies()->IsHoldSpawn()) t += time::delta();
  while (!isDecided() && !StartSpawn()) co_await nextFrame();  // all of its kind are still out
}

bool BattleSpawnPoint::StartSpawn() {
  Enemy* enemy = BattleEnemies() ? BattleEnemies()->GetDeactivateEnemy(kMonsterID) : nullptr;
  // False means try again: the callers repeat the call in the next frame.
  if (!enemy) return false;
  kMonsterObj = enemy;
  enemy->SetData(kMonsterID);
  enemy->ShowMesh(true);
  enemy->myBattleSpawnPoint = this;
  enemy->SetGroundedRigidBody();
  Vec3 place = object()->worldPosition();
  // A repeating point scatters its enemies in half steps along x and z, so that they don't all
  // come on one spot; a draw of 3 with the minus sign shifts by -1.5.
  if (spawnIntervalTime > 0)
    for (float* axis : {&place.x, &place.z})
      *axis += static_cast<float>(random::below(0, 5)) * (random::below(0, 2) == 0 ? -0.5f : 0.5f);
  enemy->SetInitialPosition(place, object()->worldRotation(), enemy->scale);
  Bring(*enemy);

  ListSpawnEnemy.emplace_back(enemy);
  BattleEnemies()->SpawnEnemy(enemy);
  // The flag is raised with the first enemy, so the calls that ReSpawn makes itself don't start
  // another ReSpawn.
  if (spawnIntervalTime > 0 && !std::exchange(mRepeats_, true)) start(ReSpawn());
  mbSpawned_ = true;
  return true;
}

void BattleSpawnPoint::Bring(Enemy& enemy) {
  using enum BTBase::eTargetOnStart;
  const World& world = *World::Instance();
  const auto target = enemy.GetTargetOnStart();
  enemy.Activate();
  // None leaves LockTarget as it was, and the enemy begins without a main target.
  if (target != None) enemy.LockTarget = target == OtherObject;
  enemy.SetMainTarget(target == OtherObject ? BattleEnemies()->otherObject.get()
                      : target == Player    ? static_cast<Unit*>(world.Player.get())
                                            : nullptr);
  // Enemies are used again, so an action left from before is ended ahead of Appear.
  if (enemy.actionSystem) enemy.actionSystem->CancelCurrentAction();
  enemy.CommandAction(eActionCommand::Appear);
  if (world.Player) world.Player->SetEnemyNavigatorTarget(&enemy);
}

// Nobody follows: its gate is broken, all have come, or the battle is decided.
bool BattleSpawnPoint::IsSpent() const {
  // A gate at 0 health counts as broken even while it is still shown. An endless point without a
  // gate stops only when the battle is decided.
  const bool isGateBroken =
      maxMonsterCount == -1 && GateObj && (!GateObj->IsActivate() || GateObj->curHp <= 0);
  const bool areAllOut = maxMonsterCount >= 1 && std::ssize(ListSpawnEnemy) >= GetMaxMonsterCount();
  return isGateBroken || areAllOut || isDecided();
}

Routine BattleSpawnPoint::ReSpawn() {
  while (!IsSpent()) {
    // IsSpent is asked again after this wait, because the gate may break or the battle end in the
    // meantime.
    for (float t = 0; t < spawnIntervalTime; co_await nextFrame())
      if (BattleEnemies() && !BattleEnemies()->IsHoldSpawn()) t += time::kPhysicsStep;
    while (!IsSpent() && !StartSpawn()) co_await nextFrame();
    co_await nextFrame();
  }
}

// --- They are beaten

bool BattleSpawnPoint::IsAllMonsterDie() const {
  if (!mbSpawned_) return false;
  for (const Enemy* enemy : ListSpawnEnemy) {
    if (!enemy) continue;
    if (enemy->curHp > 0 && enemy->IsActivate()) return false;
    // A beaten enemy still counts while such an action is running.
    if (enemy->actionSystem && enemy->actionSystem->GetCurrentAction<ActionEnemyBase>()) return false;
    // A second form belongs to the same fight.
    const Enemy* second = enemy->ChangeEnemy;
    // The first form is down, but the fight goes on while the second has health or is shown.
    if (second && enemy->curHp <= 0 && (second->curHp > 0 || second->IsActivate())) return false;
  }
  if (ListSpawnEnemy.empty()) return true;
  // With a gate, beating the enemies isn't enough; it has to be broken as well.
  if (GateObj && GateObj->curHp > 0) return false;
  return GateObj || maxMonsterCount != -1;
}
