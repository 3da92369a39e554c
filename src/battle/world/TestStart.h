#pragma once
// TestStart: with what a developer begins a battle whose scene is started by itself. It lies on the world's
// object and means nothing in a battle that the game starts.

#include "core/prelude.h"

class CharData;

class TestStart : public Component {
  CLASS(TestStart, Component)
  NESTED_ENUM(eSpecialStageType, int32_t, None = 0, Tower = 1)

  struct Hero {
    int32_t CharacterId = 0;  // 0 for nobody
    int32_t EquipCardTableId = 0, EquipCardLevel = 1, EquipCardWake = 0;
    int32_t EquipWeapon1TableId = 0, EquipWeapon1Wake = 0;
    int32_t EquipWeapon2TableId = 0, EquipWeapon2Wake = 0;
    int32_t EquipCostumeTableId = 0;
    std::vector<int32_t> SelectSkill;  // learned and equipped
    FIELDS(CharacterId, EquipCardTableId, EquipCardLevel, EquipCardWake, EquipWeapon1TableId,
           EquipWeapon1Wake, EquipWeapon2TableId, EquipWeapon2Wake, EquipCostumeTableId, SelectSkill)
  };
  std::vector<Hero> Heroes;  // the first one fights; in the tower up to three
  int32_t TestSelectStageTableId = 0;
  eSpecialStageType SpecialStageType = eSpecialStageType::None;
  int32_t CardFormationTableId = 0;
  bool TurnCameraToTarget = false;
  FIELDS(Heroes, TestSelectStageTableId, SpecialStageType, CardFormationTableId, TurnCameraToTarget)

  void Prepare() const;

 private:
  static CharData* SetTestPlayerOrNull(const Hero& hero);
};
