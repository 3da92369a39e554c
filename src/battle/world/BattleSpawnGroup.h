#pragma once
// BattleSpawnGroup: a wave of an area. BattleSpawnPoint: a place where its enemies come from, each point one
// kind, once or again and again, perhaps out of a gate that can be broken.
//
// They take hidden enemies of the registry. While as many are out as the level allows, the points wait. A
// boss is announced, and the others of its wave follow when it has appeared.

#include <vector>

#include "battle/world/camera/camera_settings.h"
#include "core/prelude.h"
#include "engine/audio/audio_clip.h"

class BattleArea;
class BattleSpawnPoint;
class Director;
class Enemy;
class EnemyGate;

class BattleSpawnGroup : public Component {
  CLASS(BattleSpawnGroup, Component)

  // When the next wave comes: when all have fallen, or when all have faded as well.
  NESTED_ENUM(eSpawnTimingType, int32_t, Hp = 0, Deactivate = 1)

  eSpawnTimingType spawnTimingType = eSpawnTimingType::Hp;
  std::vector<Ref<BattleSpawnPoint>> kSpawnPointList;
  CameraChoice Camera;
  Ref<AudioClip> BossMusic;  // begins when the boss comes; none: the stage's goes on
  FIELDS(spawnTimingType, kSpawnPointList, Camera, BossMusic)

  void Init(BattleArea* battleArea);
  int32_t monsterCount = 0;                                      // at most at the same time
  std::vector<std::pair<int32_t, int32_t>> MonsterInfo() const;  // by row, how many it needs

  void SpawnEnemy();             // the wave begins
  bool IsMonsterActive() const;  // and isn't over yet
  bool IsAllMonsterDie() const;
  void Deactivate();  // it was beaten in an earlier run
  std::optional<Vec3> FirstPlace() const;

 private:
  void Announce();
  Routine SpawnEnemyWithBoss();
  Routine FreePlayer();
  void StartSpawnWithBoss();
  void Spawn(const BattleSpawnPoint* except);
  void CameraSetting();
  Ref<BattleArea> mBattleArea_;
  Ref<BattleSpawnPoint> m_bossAppearSpawnPoint_;
};

class BattleSpawnPoint : public Component {
  CLASS(BattleSpawnPoint, Component)

  float startDealy = 0;         // seconds until the first one comes
  float spawnIntervalTime = 0;  // seconds between them; 0: only one comes
  int32_t maxMonsterCount = 1;  // in all; -1: until the gate is broken
  int32_t kMonsterID = 1;
  int32_t GateObjTableId = 0;   // of a monster's row; 0: no gate
  Ref<SceneObject> GateObjPos;  // else it stands at the point
  FIELDS(startDealy, spawnIntervalTime, maxMonsterCount, kMonsterID, GateObjTableId, GateObjPos)

  Ref<Enemy> kMonsterObj;                  // who came last
  std::vector<Ref<Enemy>> ListSpawnEnemy;  // who came since its wave began
  Ref<EnemyGate> GateObj;

  bool Init();  // false when there is nobody of that kind
  void Spawn();
  void SetSpawned() { mbSpawned_ = true; }
  bool IsOut() const { return mbSpawned_; }  // at least one has come
  int32_t GetMaxMonsterCount() const;
  bool IsAllMonsterDie() const;

 private:
  void CreateGateObj();
  bool StartSpawn();
  void Bring(Enemy& enemy);
  Routine DelaySpawn(float delay);
  Routine ReSpawn();
  bool IsSpent() const;
  bool mbSpawned_ = false;
  bool mRepeats_ = false;
};
