#pragma once
// Characters of the account with their skills, colours and buffs.

#include <array>
#include <cstdint>
#include <vector>

#include "assets/tables/game_table.h"
#include "core/prelude.h"
#include "state/records/shared.h"

ENUM(eBuffEffectType, int32_t, NONE = 0, Buff_SkillSlot = 1, Buff_MaxAP = 2, Buff_BonusDrop = 3,
     Buff_CharExpAll = 4)

// What of a costume is hidden or changed; bits of a character's CostumeStateFlag.
ENUM(eCostumeStateFlag, int32_t, CSF_WEAPON = 0, CSF_HAIR = 1, CSF_ATTACH_1 = 2, CSF_ATTACH_2 = 3,
     CSF_ATTACH_3 = 4, CSF_ATTACH_4 = 5, CSF_ATTACH_5 = 6, MAX_ = 7)
ENUM_SPELLING(eCostumeStateFlag, {eCostumeStateFlag::MAX_, "_MAX_"})

struct PassiveData {
  int32_t SkillID = 0;
  int32_t SkillLevel = 0;
  const GameTable::CharacterSkillPassive::Param* TableData = nullptr;
};

struct AwakenSkillInfo {
  int32_t TableId = 0;
  int32_t Level = 0;
};

struct DyeingData {
  bool IsFirstDyeing = false;  // the costume still has its own colours
  std::vector<Color> PartsColorList{Color{}, Color{}, Color{}};
};

struct MyDyeingData {
  int64_t TableId = 0;   // of the costume
  uint8_t LockFlag = 0;  // bit i: part i keeps its colour
  Shared<::DyeingData> DyeingData;
};

struct BuffEffectData {
  DateTime BuffEndTime;  // local
  int64_t BuffTableID = 0;
  eBuffEffectType BuffEffectType = eBuffEffectType::NONE;
  const GameTable::Buff::Param* TableData = nullptr;
};

class CharData {
 public:
  int64_t CUID = 0;
  int32_t TableID = 0;
  int32_t Grade = 0;
  int32_t Level = 0;
  int32_t Exp = 0;
  int32_t PassviePoint = 0;
  int32_t EquipCostumeID = 0;
  int64_t EquipWeaponUID = 0;
  int64_t EquipWeapon2UID = 0;
  int32_t EquipWeaponSkinTID = 0;
  int32_t EquipWeapon2SkinTID = 0;
  int32_t CostumeStateFlag = 0;
  int32_t CostumeColor = 0;
  Shared<::DyeingData> DyeingData;
  std::array<int64_t, 3> EquipCard{};
  std::array<int32_t, 4> EquipSkill{};
  SharedList<PassiveData> PassvieList;
  const GameTable::Character::Param* TableData = nullptr;
  int32_t CharAniFlag = 0;
  int32_t FavorExp = 0;
  int32_t FavorLevel = 0;
  int32_t FavorPreCnt = 5;
  int32_t OperationRoomTID = 0;
  int32_t SecretQuestCount = 0;
};
