#pragma once
// BaseEnemyMgr: knows all units that the player fights, active or not, and says who is there, who is near and
// whom an attacker should go for. A battle has one.
//
// Lists are the caller's own. Those who may be fought are active, alive and don't ignore hits; each is
// followed by its minions.
//
// A stage makes all its enemies at its start. Whoever needs one takes a hidden one of that kind, and who has
// died and left may be taken again.

#include <vector>

#include "assets/tables/battle_sheets.h"
#include "battle/unit/Unit.h"
#include "battle/world/camera/camera_settings.h"

class DropItem;
class Enemy;
class EnvObject;
class OtherObject;

class BaseEnemyMgr : public Component {
  CLASS(BaseEnemyMgr, Component)

  using Units = Unit::Units;

  // --- Level data
  int32_t MaxSpawnMonsterCount = 0;  // at the same time; 0 for any number
  Ref<SceneObject> m_startPoint;
  std::vector<Ref<EnvObject>> envObjects;  // of no area; nobody aims at them
  CameraChoice Camera;                     // with which it begins
  FIELDS(MaxSpawnMonsterCount, (m_startPoint, "m_startPoint"), envObjects, Camera)

  int32_t maxMonsterCountInSpawnGroup = 0;
  Ref<OtherObject> otherObject;  // that is to be defended
  Units listEnemy;               // all, in the order of their coming

  virtual void Init() {}
  virtual void Active();  // play begins
  virtual void AddEnemy(Unit* enemy);
  virtual void Clear() { listEnemy.clear(); }
  virtual void AddStageBOSet(int32_t /*stageBOSetGroupId*/) {}  // to all enemies
  void ClearEnvObjects();                                       // and all enemies: the fight is over
  virtual int32_t GetEnvObjectCount() const { return static_cast<int32_t>(envObjects.size()); }

  // --- New ones, hidden. Without a row or a template there is none. Its child comes with it.
  Enemy* CreateEnemy(int32_t tableId);
  Enemy* CreateEnemyWithoutAddEnemy(int32_t tableId);  // a second form: it is registered when it comes
  virtual Enemy* GetDeactivateEnemy(int32_t tableId);  // a hidden one that nobody has summoned

  // --- How many are out. Who was counted is given back once, when it leaves.
  bool WaitForSpawn = true;  // nobody of this section has come yet
  int32_t CurSpawnMonsterCount = 0;
  void SpawnEnemy(Enemy* enemy);
  void DeactivateEnemy(Enemy* enemy);
  bool IsHoldSpawn() const {
    return MaxSpawnMonsterCount >= 1 && CurSpawnMonsterCount >= MaxSpawnMonsterCount;
  }

  // --- What lies on the ground
  void AddDropItem(DropItem* item);
  void CollectDropItem();  // all of it flies to the player

  // --- The level
  struct Place {
    Vec3 position;
    Quat rotation;
  };
  virtual std::optional<Place> GetStartPoint() const;                         // where the player comes in
  virtual std::vector<Ref<SceneObject>> GetEdgePoints() const { return {}; }  // of the area that is fought in

  // --- Who is there
  virtual Units GetActiveEnemies(Unit* mine);
  virtual Units GetActiveEnvObjects() { return {}; }
  Units GetAllActiveUnit(Unit* mine);  // both
  virtual Units GetMarkingEnemies(Unit::eMarkingType markingType);
  bool IsEmptyEnemy(Unit* mine) { return GetActiveEnemies(mine).empty(); }
  bool IsAllMonsterDeactive() const;
  bool HasAliveMonster() { return !GetActiveEnemies(nullptr).empty(); }
  bool HasFloatingEnemy();
  Vec3 GetCenterPosOfEnemies(Unit* mine);               // its own place without any
  virtual bool HasBattleArea() const { return false; }  // the way leads from one to the next
  virtual std::optional<Vec3> AreaCenter() const {
    return {};
  }  // of the area that is fought in, if there are any

  // --- For a character that walks by itself
  // True when it goes on from here, to the next area or a portal; that is `dest` then, and stays as it was
  // when nothing follows. Else it goes for the nearest target.
  virtual bool FindWayOn(Vec3& /*dest*/) const { return false; }
  virtual std::vector<Vec3> PathFrom(const Vec3& /*pos*/) const { return {}; }  // the points on the way

  // --- Whom to go for. Near and ahead come first, and before that whoever draws more attention.
  void SortListTargetByNearDistance(Unit* unit, Units& listTarget) const;
  virtual Unit* GetNearestTarget(Unit* mine, bool onlyEnemy, bool skipHasShieldTarget, bool onlyAir,
                                 float vision = 0);
  virtual Unit* GetNearestTarget(Unit* unit, Units listTarget);
  virtual Unit* GetNearestTarget(Unit* mine, float dist, float angle);
  Unit* GetTargetAhead(Unit* mine, const Vec3& way, float dist, float angle);  // the nearest one on that way
  virtual Unit* GetEvadedTarget(Unit* mine);  // whose attack it can still get away from

  // --- All active ones at once
  virtual void PauseAll(Unit* exceptUnit);
  virtual void ResumeAll();
  virtual void SetSpeedRateAll(float aniSpeedRate);
  virtual void AllEnemyRetarget();

 private:
  Enemy* Make(int32_t tableId);
  std::vector<Ref<DropItem>> m_listCurDropItem_;
};
