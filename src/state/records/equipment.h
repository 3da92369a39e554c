#pragma once
// Weapons, gems, cards, badges and items of the account, and its collection books.

#include <array>
#include <cstdint>
#include <vector>

#include "assets/tables/game_table.h"
#include "core/enums/items.h"
#include "core/prelude.h"
#include "state/records/shared.h"

ENUM(eBookStateFlag, int32_t, NEW_CHK = 0, MAX_WAKE_AND_LV = 1, MAX_FAVOR_LV = 2, FAVOR_RWD_GET_1 = 11,
     FAVOR_RWD_GET_2 = 12, FAVOR_RWD_GET_3 = 13, FAVOR_RWD_GET_4 = 14, FAVOR_RWD_GET_5 = 15, MAX_ = 16)
ENUM_SPELLING(eBookStateFlag, {eBookStateFlag::MAX_, "_MAX_"})

// SortUp of each class steers its comparisons: set it just before sorting.

class WeaponData {
 public:
  int64_t WeaponUID = 0;
  int32_t TableID = 0;
  int32_t Level = 0;
  int32_t Exp = 0;
  int32_t Wake = 0;
  int32_t SkillLv = 0;
  int32_t EnchantLv = 0;
  std::array<int64_t, 4> SlotGemUID{};
  bool Lock = false;
  bool New = false;
  bool RedDot = false;
  const GameTable::Weapon::Param* TableData = nullptr;
  static inline bool SortUp = true;
};

class GemData {
 public:
  int64_t GemUID = 0;
  int32_t TableID = 0;
  int32_t Level = 0;
  int32_t Exp = 0;
  int32_t Wake = 0;
  std::array<int32_t, 5> RandOptID{-1, -1, -1, -1, -1};
  std::array<int32_t, 5> RandOptValue{-1, -1, -1, -1, -1};
  int32_t TempOptIndex = -1;
  int32_t TempOptID = -1;
  int32_t TempOptValue = 0;
  bool Lock = false;
  bool New = false;
  const GameTable::Gem::Param* TableData = nullptr;
  static inline bool SortUp = true;
};

class CardData {
 public:
  int64_t CardUID = 0;
  int32_t TableID = 0;
  int32_t Level = 0;
  int32_t Exp = 0;
  int32_t Wake = 0;
  int32_t SkillLv = 0;
  int32_t EnchantLv = 0;
  bool Lock = false;
  bool New = false;
  bool RedDot = false;
  int64_t PosValue = 0;  // what it is placed on
  int32_t PosKind = 0;   // eContentsPosKind
  int32_t PosSlot = 0;
  int32_t Type = 0;
  const GameTable::Card::Param* TableData = nullptr;
  static inline bool SortUp = true;
};

class BadgeData {
 public:
  int64_t BadgeUID = 0;
  std::array<int32_t, 3> OptID{};
  std::array<int32_t, 3> OptVal{};
  int32_t Level = 0;
  int32_t RemainLvCnt = 0;  // attempts to level up that are left
  bool Lock = false;
  int64_t PosValue = 0;
  int32_t PosKind = 0;  // eContentsPosKind
  int32_t PosSlotNum = 0;
  bool New = false;
  bool RedDot = false;
  static inline bool SortUp = true;
};

class ItemData {
 public:
  int64_t ItemUID = 0;
  int32_t TableID = 0;
  int32_t Count = 0;
  bool New = false;
  const GameTable::Item::Param* TableData = nullptr;
  static inline bool SortUp = true;
};

struct MatItemData {
  Shared<::ItemData> ItemData;
  int32_t Count = 0;  // how many of the stack are chosen
  static inline bool SortUp = true;
};

// One thing chosen as material; only the reference that Type names is set.
struct MatSkillData {
  NESTED_ENUM(eTYPE, int32_t, ITEM = 0, WEAPON = 1, CARD = 2)
  eTYPE Type = eTYPE::ITEM;
  Shared<::ItemData> ItemData;
  Shared<::WeaponData> WeaponData;
  Shared<::CardData> CardData;
};

// StateFlag holds the bits of eBookStateFlag.
struct WeaponBookData {
  int32_t TableID = 0;
  int32_t StateFlag = 0;
};
struct MonsterBookData {
  int32_t TableID = 0;
  int32_t StateFlag = 0;
};
struct CardBookData {
  int32_t TableID = 0;
  int32_t FavorLevel = 0;
  int32_t FavorExp = 0;
  int32_t StateFlag = 0;
};

struct WeaponArmoryData {
  int32_t ArmorySlotCnt = 0;
  std::vector<int64_t> ArmoryWeaponUIDList;  // in slot order, without gaps
};
