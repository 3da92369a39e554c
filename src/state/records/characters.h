#pragma once
// Characters of the account with their skills, colours and buffs. Characters of other players are the same
// records, held by the teams and rankings that show them.
//
// What a character can is worked out anew at every question. Without a row in the tables it is 0.

#include <array>
#include <cstdint>
#include <vector>

#include "assets/tables/game_table.h"
#include "core/prelude.h"
#include "net/records/arena.h"
#include "net/records/characters.h"
#include "net/records/events.h"
#include "state/Persist.h"

class CardData;

ENUM(eBuffEffectType, int32_t, NONE = 0, Buff_SkillSlot = 1, Buff_MaxAP = 2, Buff_BonusDrop = 3,
     Buff_CharExpAll = 4)

// What of a costume is hidden or changed; bits of a character's CostumeStateFlag.
ENUM(eCostumeStateFlag, int32_t, CSF_WEAPON = 0, CSF_HAIR = 1, CSF_ATTACH_1 = 2, CSF_ATTACH_2 = 3,
     CSF_ATTACH_3 = 4, CSF_ATTACH_4 = 5, CSF_ATTACH_5 = 6, MAX_ = 7)
ENUM_SPELLING(eCostumeStateFlag, {eCostumeStateFlag::MAX_, "_MAX_"})

ENUM(eCARDSLOT, int32_t, SLOT_MAIN = 0, SLOT_SUB1 = 1, SLOT_SUB2 = 2)

// Packets carry the hair's bit the other way round for costumes with a second hair style.
int32_t CostumeStateOf(uint32_t packetFlag, int32_t costumeId);

class PassiveData {
 public:
  PassiveData() = default;
  PassiveData(int32_t tableid, int32_t level);

  void Init();  // finds the row of SkillID
  float GetValue1() const { return GetValue1(SkillLevel); }
  float GetValue2() const { return GetValue2(SkillLevel); }
  float GetValue1(int32_t level) const;
  float GetValue2(int32_t level) const;
  void Persist(Saved& saved, int32_t character, int32_t n);  // positions of the character and in its list

  int32_t SkillID = 0;
  int32_t SkillLevel = 0;
  const GameTable::CharacterSkillPassive::Param* TableData = nullptr;
};

// A skill that all characters of the account share.
struct AwakenSkillInfo {
  void SetLevel(int32_t level) { Level = level; }
  void SetPktData(int32_t id, int32_t level) { *this = {id, level}; }

  int32_t TableId = 0;
  int32_t Level = 0;
};

struct DyeingData {
  DyeingData();
  explicit DyeingData(const PktInfoConPosCharDetail::CostumeDyeing& info);
  void ChangeColorData(const PktInfoConPosCharDetail::CostumeDyeing& info);
  void ChangeColorData(const PktInfoCostume::Piece& info);

  bool IsFirstDyeing = false;         // the costume still has its own colours
  std::vector<Color> PartsColorList;  // of the three dyed parts
};

struct MyDyeingData {
  MyDyeingData();
  explicit MyDyeingData(const PktInfoCostume::Piece& info);
  void ChangeData(const PktInfoCostume::Piece& info);

  int64_t TableId = 0;              // of the costume
  uint8_t LockFlag = 0;             // bit i: part i keeps its colour
  Shared<::DyeingData> DyeingData;  // never null
};

struct BuffEffectData {
  void SetBuffEffectData(const PktInfoEffect::Buff& buff);
  void SetBuffEffectData(const PktInfoEffect::BuffP& buff);  // never ends

  DateTime BuffEndTime;  // local
  int64_t BuffTableID = 0;
  eBuffEffectType BuffEffectType = eBuffEffectType::NONE;
  const GameTable::Buff::Param* TableData = nullptr;

 private:
  void SetBuff(uint32_t tableId, DateTime end);
};

class CharData : public Persistent<CharData> {
 public:
  void Init(int64_t uid, int32_t tableid);  // a fresh character; what it has learned stays
  void SetPktData(const PktInfoChar& charInfo);
  void SetPktSkinColorData(const PktInfoCharSkinColor& skinColorInfo);
  void Persist(Saved& saved, int32_t n);

  int32_t GetCharHP() const;
  int32_t GetCharATK() const;
  int32_t GetCharDEF() const;
  int32_t GetCharCRI() const;

  // --- Cards. An empty slot holds 0, so 0 is "equipped" as long as a slot is free.
  bool IsEquipCard(int64_t cuid) const { return GetEquipCardIndex(cuid) >= 0; }
  Shared<CardData> GetEquipCard(int64_t cuid) const;
  int32_t GetEquipCardIndex(int64_t cuid) const;                  // -1 when it is in no slot
  bool DelEquipCard(int64_t cuid);                                // from every slot; always false
  bool CarriesAnother(const CardData& card, int32_t slot) const;  // of its kind, in another slot than this
  bool IsEquipCardTypeIndex(int32_t index, int32_t cardtype) const;
  bool IsEquipCardType(int32_t cardtype) const { return GetEquipCardTypeCount(cardtype) > 0; }
  int32_t GetEquipCardTypeCount(int32_t cardtype) const;
  int32_t GetEquipCardCount() const;

  // --- The same for characters of others, whose slots hold table ids and whose cards come in a list
  static bool IsEquipCardTypeIndexWithTableData(const Shared<CardData>& cardData, int32_t cardtype);
  static int32_t GetEquipCardTypeCountWithTableData(const SharedList<CardData>& listCardData,
                                                    int32_t cardtype);
  int32_t GetEquipCardCountWithTableData() const;

  bool IsEquipSkill(int32_t skillId) const;

  void DoOnCostumeStateFlag(eCostumeStateFlag flag);
  void DoOffCostumeStateFlag(eCostumeStateFlag flag);
  bool IsOnCostumeStateFlag(eCostumeStateFlag flag) const;

  static int32_t CompareFuncTableID(const CharData& a, const CharData& b);

  int64_t CUID = 0;
  int32_t TableID = 0;
  int32_t Grade = 0;
  int32_t Level = 0;
  int32_t Exp = 0;
  int32_t PassviePoint = 0;  // for learning and raising skills
  int32_t EquipCostumeID = 0;
  int64_t EquipWeaponUID = 0;
  int64_t EquipWeapon2UID = 0;
  int32_t EquipWeaponSkinTID = 0;  // the weapon whose look is shown; 0 for its own
  int32_t EquipWeapon2SkinTID = 0;
  int32_t CostumeStateFlag = 0;  // bits of eCostumeStateFlag
  int32_t CostumeColor = 0;
  Shared<::DyeingData> DyeingData;     // of others only; the account's stand in GameInfo.DyeingDataList
  std::array<int64_t, 3> EquipCard{};  // by eCARDSLOT
  std::array<int32_t, 4> EquipSkill{};
  SharedList<PassiveData> PassvieList;
  const GameTable::Character::Param* TableData = nullptr;
  int32_t CharAniFlag = 0;  // bits of the lobby animations owned
  int32_t FavorExp = 0;
  int32_t FavorLevel = 0;
  int32_t FavorPreCnt = 5;       // gifts it still takes today
  int32_t OperationRoomTID = 0;  // facility it works in
  int32_t SecretQuestCount = 0;

 private:
  using Row = GameTable::Character::Param;
  int32_t GetStat(int32_t Row::*base, float Row::*perLevel) const;
};
