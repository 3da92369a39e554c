#pragma once
// TestScene: the developers' fight: one hero of any growth against any monsters, without a stage and whatever
// the account owns. Its template says who fights; BattleTest steers it.
//
// Keys: 3 collects what lies there, 5 looks from the side, R brings the fallen back, - and = show the keys of
// keyboard and gamepad, \ puts the pieces of monsters on again, backspace lets them aim or not, insert holds
// them as they are.

#include "battle/world/BaseEnemyMgr.h"

class TestScene : public BaseEnemyMgr {
  CLASS(TestScene, BaseEnemyMgr)

  // --- The rules
  bool InvinciblePlayer = false;
  bool EnableDamage = false;
  bool EasyEvade = false;  // from the moment at which an attack begins
  bool AutoTargeting = true;
  bool TurnCameraToTarget = false;

  // --- The hero
  struct sWeaponData {
    int32_t TableId = 1;  // which of the character's weapons, from 1 on
    int32_t SkinTID = 0;
    int32_t Level = 1;
    int32_t SkillLevel = 1;
    int32_t Wake = 0;
    FIELDS(TableId, SkinTID, Level, SkillLevel, Wake)
  };
  int32_t PlayerTableId = 0;
  int32_t PlayerGrade = 1;
  int32_t PlayerLevel = 1;
  Vec3 BasePlayerPos;
  Vec3 BasePlayerRot;
  std::vector<int32_t> PlayerBOSetIds;
  std::vector<int32_t> SelectSkillIds;  // its own are learned, the first four in hand; none: as it comes
  std::vector<sWeaponData> WeaponDatas;
  std::vector<int32_t> EquipCardTableIds;  // three at most
  int32_t EquipCardLevel = 1;
  int32_t EquipCardSkillLv = 1;
  int32_t EquipCardWake = 0;
  int32_t EquipCostumeTableId = 0;
  int32_t EquipCostumeColor = 0;

  // --- The monsters, all around one place
  std::vector<int32_t> EnemyTableId;
  int32_t EnemyStageBOSetGroupId = 0;
  Vec3 BaseSpawnPos;
  Vec3 BaseSpawnRot;
  std::vector<Ref<SceneObject>> EdgePoints;
  FIELDS(InvinciblePlayer, EnableDamage, EasyEvade, AutoTargeting, TurnCameraToTarget, PlayerTableId,
         PlayerGrade, PlayerLevel, BasePlayerPos, BasePlayerRot, PlayerBOSetIds, SelectSkillIds, WeaponDatas,
         EquipCardTableIds, EquipCardLevel, EquipCardSkillLv, EquipCardWake, EquipCostumeTableId,
         EquipCostumeColor, EnemyTableId, EnemyStageBOSetGroupId, BaseSpawnPos, BaseSpawnRot, EdgePoints)

  void Init() override;    // makes them
  void Active() override;  // they fight
  void Again();            // both, as the fields say now
  void AddStageBOSet(int32_t stageBOSetGroupId) override;
  Units GetActiveEnvObjects() override;
  std::vector<Ref<SceneObject>> GetEdgePoints() const override { return EdgePoints; }
  std::optional<Vec3> AreaCenter() const override { return Vec3{}; }

  void onCreated() override;
  void onFrame() override;
  void onDestroyed() override;

 private:
  void InitPlayer();
  void InitEnemy();
  void BringBack();
  bool activeConsts_ = true;  // pieces aim
  bool locked_ = false;
};
