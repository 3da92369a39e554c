#pragma once
// BattleAreaManager: the root of a stage's level. It leads from area to area and from wave to wave, has all
// enemies made beforehand, and tells the battle when the last one has fallen.
//
// Its objects are inactive until the enemies come. A level's author lists the areas in the order of play; see
// BattleArea, BattleSpawnGroup and BattleSpawnPoint for what lies below.

#include "battle/world/BaseEnemyMgr.h"

class BattleArea;
class BattleSpawnGroup;

class BattleAreaManager : public BaseEnemyMgr {
  CLASS(BattleAreaManager, BaseEnemyMgr)

  int32_t DefenceObjTableId = 0;  // of a monster's row; 0: nobody is to be defended
  Ref<SceneObject> DefenceObjStartPos;
  std::vector<Ref<BattleArea>> kBattleAreaList;
  FIELDS(DefenceObjTableId, DefenceObjStartPos, kBattleAreaList)

  int32_t CurBattleAreaIndex = -1;
  int32_t CurSpawnGroupIndex = -1;

  void Init() override;
  void Active() override;
  void AddEnemy(Unit* enemy) override;
  void AddStageBOSet(int32_t stageBOSetGroupId) override;
  int32_t GetEnvObjectCount() const override;
  std::optional<Place> GetStartPoint() const override;

  // --- The course
  void NextBattleArea();
  void NextBattleSpawnGroup();
  void onFrame() override;

  // --- Where it is fought
  BattleArea* GetBattleArea(int32_t index) const;
  BattleArea* GetCurrentBattleArea() const { return GetBattleArea(CurBattleAreaIndex); }
  BattleArea* GetNextBattleAreaOrNull() const;
  BattleSpawnGroup* GetCurrentSpawnGroup() const;
  bool IsPortalOrPathOpen() const;
  bool IsAllMonsterDie() const;
  int32_t CountFleeing() const;  // who make for the way out, or will when they come
  Units GetActiveEnvObjects() override;
  bool HasBattleArea() const override { return !kBattleAreaList.empty(); }
  std::optional<Vec3> AreaCenter() const override;
  std::vector<Ref<SceneObject>> GetEdgePoints() const override;
  bool FindWayOn(Vec3& dest) const override;
  std::vector<Vec3> PathFrom(const Vec3& pos) const override;

 private:
  void MakeDefended();
  void MakeEnemies();
  void Continue();  // where a broken-off run ended
  void LeadOn(const BattleArea& area, BattleArea* next);
  std::optional<Vec3> GuideTarget(const BattleArea& area, const BattleArea* next) const;
  bool NotifyOnce_ = false;  // all have fallen, and the battle knows
};
