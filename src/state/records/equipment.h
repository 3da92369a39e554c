#pragma once
// Weapons, gems, cards, badges and items of the account, and its collection books.
//
// Stats are worked out anew at every question. Without a row in the tables, or with a grade, awakening or
// skill level that the game's configuration doesn't know, they are 0.
//
// Comparisons give -1, 0 or 1. SortUp of each class steers them: set it just before sorting.

#include <array>
#include <cstdint>
#include <vector>

#include "assets/tables/game_table.h"
#include "core/enums/items.h"
#include "core/prelude.h"
#include "net/records/arena.h"
#include "net/records/cards.h"
#include "net/records/items.h"
#include "net/records/weapons.h"
#include "state/Persist.h"

ENUM(eCARDTYPE, int32_t, NONE = 0, ASSIST = 1, PROTECT = 2, DOMINATE = 3, COUNT = 4, ALL = 99)

ENUM(eBookStateFlag, int32_t, NEW_CHK = 0, MAX_WAKE_AND_LV = 1, MAX_FAVOR_LV = 2, FAVOR_RWD_GET_1 = 11,
     FAVOR_RWD_GET_2 = 12, FAVOR_RWD_GET_3 = 13, FAVOR_RWD_GET_4 = 14, FAVOR_RWD_GET_5 = 15, MAX_ = 16)
ENUM_SPELLING(eBookStateFlag, {eBookStateFlag::MAX_, "_MAX_"})

class WeaponData : public Persistent<WeaponData> {
 public:
  WeaponData() = default;
  WeaponData(int64_t uid, int32_t tableid);
  void SetPktData(const PktInfoWeapon::Piece& weapon);
  void Persist(Saved& saved, int32_t n);

  int32_t GetWeaponATK() const { return GetWeaponATK(Level); }
  int32_t GetWeaponCRI() const { return GetWeaponCRI(Level); }
  int32_t GetWeaponATK(int32_t level) const;
  int32_t GetWeaponCRI(int32_t level) const;

  // With SortUp the lower grade, table id and unique id first, else the higher.
  static int32_t CompareFuncGradeLevel(const WeaponData& a, const WeaponData& b);
  static inline bool SortUp = true;

  int64_t WeaponUID = 0;
  int32_t TableID = 0;
  int32_t Level = 0;
  int32_t Exp = 0;
  int32_t Wake = 0;
  int32_t SkillLv = 0;
  int32_t EnchantLv = 0;
  std::array<int64_t, 4> SlotGemUID{};  // 0 for an empty slot
  bool Lock = false;                    // can't be sold or used up
  bool New = false;
  bool RedDot = false;
  const GameTable::Weapon::Param* TableData = nullptr;

 private:
  using Row = GameTable::Weapon::Param;
  int32_t GetStat(int32_t Row::*base, float Row::*perLevel, int32_t level) const;
};

class GemData : public Persistent<GemData> {
 public:
  GemData() = default;
  GemData(int64_t uid, int32_t tableid);
  void SetPktData(const PktInfoGem::Piece& gem);
  void Persist(Saved& saved, int32_t n);

  int32_t GetGemHP() const { return GetGemHP(Level); }
  int32_t GetGemATK() const { return GetGemATK(Level); }
  int32_t GetGemDEF() const { return GetGemDEF(Level); }
  int32_t GetGemCRI() const { return GetGemCRI(Level); }
  int32_t GetGemHP(int32_t level) const;
  int32_t GetGemATK(int32_t level) const;
  int32_t GetGemDEF(int32_t level) const;
  int32_t GetGemCRI(int32_t level) const;

  // The stat that the table's MainType and SubType name: 1 HP, 2 ATK, 3 DEF, 4 CRI, else 0.
  int32_t GetTypeStatus(int32_t i) const { return GetTypeStatus(i, Level); }
  int32_t GetTypeStatus(int32_t i, int32_t level) const;
  int32_t GetOptCount() const { return Wake; }  // slots of options that are open

  // With SortUp the higher grade, the lower table id and the higher level first, else the other way round.
  static int32_t CompareFuncGradeLevel(const GemData& a, const GemData& b);
  static inline bool SortUp = true;

  int64_t GemUID = 0;
  int32_t TableID = 0;
  int32_t Level = 0;
  int32_t Exp = 0;
  int32_t Wake = 0;
  std::array<int32_t, 5> RandOptID{-1, -1, -1, -1, -1};
  std::array<int32_t, 5> RandOptValue{-1, -1, -1, -1, -1};
  int32_t TempOptIndex = -1;  // the slot whose new option waits for the player's choice, -1 for none
  int32_t TempOptID = -1;
  int32_t TempOptValue = 0;
  bool Lock = false;
  bool New = false;
  const GameTable::Gem::Param* TableData = nullptr;

 private:
  using Row = GameTable::Gem::Param;
  int32_t GetStat(int32_t Row::*base, float Row::*perLevel, int32_t level) const;
};

class CardData : public Persistent<CardData> {
 public:
  CardData() = default;
  CardData(int64_t uid, int32_t tableid);
  void SetPktData(const PktInfoCard::Piece& card);
  void Persist(Saved& saved, int32_t n);

  int32_t GetCardHP() const { return GetCardHP(Level); }
  int32_t GetCardDEF() const { return GetCardDEF(Level); }
  int32_t GetCardHP(int32_t level) const;
  int32_t GetCardDEF(int32_t level) const;

  void InitPos() { SetPos(0, 0, 0); }
  void SetPos(int64_t v, int32_t k, int32_t s);

  // With SortUp the lower grade, table id and unique id first, else the higher.
  static int32_t CompareFuncGradeLevel(const CardData& a, const CardData& b);
  static inline bool SortUp = true;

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
  int64_t PosValue = 0;  // what it is placed on: a character's unique id, a facility's or dispatch's table id
  int32_t PosKind = 0;   // eContentsPosKind
  int32_t PosSlot = 0;   // eCARDSLOT on a character
  int32_t Type = 0;      // eCARDTYPE; it can be changed, so it may differ from the row's
  const GameTable::Card::Param* TableData = nullptr;

 private:
  using Row = GameTable::Card::Param;
  int32_t GetStat(int32_t Row::*base, float Row::*perLevel, int32_t level) const;
};

class BadgeData {
 public:
  void SetPktData(const PktInfoBadge::Piece& badge);
  void SetPktData(const PktInfoArenaUserBadge& badge);  // of another player: options and level

  // With SortUp by first option and then the higher level first, else the other way round.
  static int32_t CompareFuncOptID(const BadgeData& a, const BadgeData& b);
  static inline bool SortUp = true;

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
};

// A stack of items.
class ItemData : public Persistent<ItemData> {
 public:
  ItemData() = default;
  ItemData(int64_t uid, int32_t tableid);
  void SetPktData(const PktInfoItem::Piece& item);
  void Persist(Saved& saved, int32_t n);

  static int32_t CompareFuncGrade(const ItemData& a, const ItemData& b);  // with SortUp the higher first
  static inline bool SortUp = true;

  int64_t ItemUID = 0;
  int32_t TableID = 0;
  int32_t Count = 0;
  bool New = false;
  const GameTable::Item::Param* TableData = nullptr;
};

// Items chosen as material.
struct MatItemData {
  MatItemData(Shared<::ItemData> itemdata, int32_t count) : ItemData(std::move(itemdata)), Count(count) {}

  static int32_t CompareFuncGrade(const MatItemData& a, const MatItemData& b);
  static inline bool SortUp = true;

  Shared<::ItemData> ItemData;
  int32_t Count = 0;  // how many of the stack
};

// One thing chosen as material; only the reference that Type names is set.
struct MatSkillData {
  NESTED_ENUM(eTYPE, int32_t, ITEM = 0, WEAPON = 1, CARD = 2)

  explicit MatSkillData(Shared<::ItemData> item) : Type(eTYPE::ITEM), ItemData(std::move(item)) {}
  explicit MatSkillData(Shared<::WeaponData> weapon) : Type(eTYPE::WEAPON), WeaponData(std::move(weapon)) {}
  explicit MatSkillData(Shared<::CardData> card) : Type(eTYPE::CARD), CardData(std::move(card)) {}

  eTYPE Type;
  Shared<::ItemData> ItemData;
  Shared<::WeaponData> WeaponData;
  Shared<::CardData> CardData;
};

// An entry of a collection book: something that was owned once.
struct BookData {
  BookData() = default;
  BookData(int32_t tableid, int32_t state) : TableID(tableid), StateFlag(state) {}

  void DoOnFlag(eBookStateFlag flag) { StateFlag |= BitOf(flag); }
  void DoOffFlag(eBookStateFlag flag) { StateFlag &= ~BitOf(flag); }
  bool IsOnFlag(eBookStateFlag flag) const { return (StateFlag & BitOf(flag)) != 0; }

  static int32_t CompareFuncTableID(const BookData& a, const BookData& b);

  int32_t TableID = 0;
  int32_t StateFlag = 0;  // bits of eBookStateFlag

 protected:
  void SetEntry(uint32_t tableId, uint32_t state);
  void PersistEntry(Saved& saved, std::string_view book, int32_t n);

 private:
  static int32_t BitOf(eBookStateFlag flag) {
    return static_cast<int32_t>(1u << (static_cast<uint32_t>(flag) & 31));
  }
};

struct WeaponBookData : BookData, Persistent<WeaponBookData> {
  using BookData::BookData;
  void SetPktData(const PktInfoWeaponBook::Piece& entry) { SetEntry(entry.tableID_, entry.stateFlag_); }
  void Persist(Saved& saved, int32_t n) { PersistEntry(saved, "WeaponBookData", n); }
};

struct MonsterBookData : BookData, Persistent<MonsterBookData> {
  using BookData::BookData;
  void SetPktData(const PktInfoMonsterBook::Piece& entry) { SetEntry(entry.tableID_, entry.stateFlag_); }
  void Persist(Saved& saved, int32_t n) { PersistEntry(saved, "MonsterBookData", n); }
};

struct CardBookData : BookData, Persistent<CardBookData> {
  using BookData::BookData;
  void SetPktData(const PktInfoCardBook::Piece& entry);
  void Persist(Saved& saved, int32_t n);

  int32_t FavorLevel = 0;
  int32_t FavorExp = 0;
};

// Weapons on display, which strengthen the account.
struct WeaponArmoryData {
  void SetWeaponArmoryData(const PktInfoWpnDepotSet& depot);
  void SetWeaponArmorySlot(const PktInfoWpnDepotApply& depot) { SetWeapons(depot.slots_); }

  int32_t ArmorySlotCnt = 0;
  std::vector<int64_t> ArmoryWeaponUIDList;  // in slot order, without gaps

 private:
  void SetWeapons(const std::vector<PktInfoWpnDepotSet::Piece>& slots);
};
