/*
 * Builds the records of equipment, items, collection books and the weapon depot from packets and
 * saves, computes stats and compares records for sorting. Where a record has a table row, the id
 * is set first and the row found from it; stats and orders read the row and use 0 without it. A
 * stat is the base value grown by level and multiplied by the awakening's rate, for weapons and
 * cards also by those of skill and enchantment. The compare functions give -1, 0 or 1, and SortUp
 * turns them round except for books.
 */
#include "state/records/equipment.h"

#include "core/CurrentGameConfig.h"
#include "state/GameInfo.h"
#include "state/records/stats.h"

namespace {

// What a thing is sorted by, the first that differs decides.
using Order = std::array<int64_t, 3>;

// Arrays compare from the front: {3, 10, 5} comes before {3, 12, 1} because the second entry
// decides. Entries left out of a shorter braced list are 0 on both sides and so decide nothing.
int32_t compareOrders(const Order& a, const Order& b) { return a < b ? -1 : a > b; }

// The last entry is whatever the caller passes: the uid for weapons and cards, the level for gems.
// Without a row it alone tells things apart.
template <class Thing>
Order gradeLevelOf(const Thing& thing, int64_t uid) {
  return thing.TableData ? Order{thing.TableData->Grade, thing.TableData->ID, uid} : Order{0, 0, uid};
}

int64_t gradeOf(const ItemData* item) { return item && item->TableData ? item->TableData->Grade : 0; }

// Ids, values and packet options share one N, so a packet with another number of options doesn't
// compile. Id and value of an option stay at the same index.
template <size_t N, class Option>
void setOptions(std::array<int32_t, N>& ids, std::array<int32_t, N>& values,
                const std::array<Option, N>& options) {
  for (size_t i = 0; i < N; ++i) {
    ids[i] = static_cast<int32_t>(options[i].optID_);
    values[i] = static_cast<int32_t>(options[i].value_);
  }
}

float enchantRate(int32_t group, int32_t level) {
  if (level < 1) return 1;
  const auto* enchant = Rows().FindEnchant(
      [&](const GameTable::Enchant::Param& row) { return row.GroupID == group && row.Level == level; });
  // IncreaseValue is a percentage on top: 15 gives 115 / 100 = 1.15. A level without a row gives
  // 1, which leaves the stat as it is instead of wiping it out.
  return enchant ? static_cast<float>(enchant->IncreaseValue + 100) / 100 : 1;
}

// Weapons and cards grow alike: by level, then by awakening, skill and enchantment.
template <class Thing, class Row>
int32_t statOf(const Thing& thing, int32_t Row::*base, float Row::*perLevel, int32_t level, float wakeRate,
               float skillRate) {
  if (!thing.TableData) return 0;
  // A grown value of 200 with rates of 1.5 for awakening, 1.25 for skill and 2 for enchantment
  // gives 750. It stays a float until the end; another order of the factors can change its last
  // digits and with them the integer.
  float stat = wakeRate * grownStat(thing.TableData->*base, thing.TableData->*perLevel, level);
  stat *= skillRate;
  stat *= enchantRate(thing.TableData->EnchantGroup, thing.EnchantLv);
  return toInt(stat);
}

}  // namespace

// --- Weapons

WeaponData::WeaponData(int64_t uid, int32_t tableid)
    : WeaponUID(uid), TableID(tableid), Level(1), SkillLv(1), TableData(Rows().FindWeapon(tableid)) {}

void WeaponData::SetPktData(const PktInfoWeapon::Piece& weapon) {
  WeaponUID = static_cast<int64_t>(weapon.weaponUID_);
  TableID = static_cast<int32_t>(weapon.tableID_);
  Level = weapon.lv_;
  Exp = static_cast<int32_t>(weapon.exp_);
  Wake = weapon.wake_;
  SkillLv = weapon.skillLv_;
  Lock = weapon.lock_;
  EnchantLv = weapon.encLv_;
  // The count comes from the record, so the packet must have at least as many slots.
  for (size_t i = 0; i < SlotGemUID.size(); ++i)
    SlotGemUID[i] = static_cast<int64_t>(weapon.slot_[i].gemUID_);
  TableData = Rows().FindWeapon(TableID);
}

void WeaponData::Persist(Saved& saved, int32_t n) {
  saved("WeaponData_UID_", n, WeaponUID);
  saved("WeaponData_TableID_", n, TableID);
  saved("WeaponData_Level_", n, Level);
  saved("WeaponData_Exp_", n, Exp);
  saved("WeaponData_Wake_", n, Wake);
  saved("WeaponData_SkillLv_", n, SkillLv);
  saved("WeaponData_SlotGemUID_", n, SlotGemUID);
  saved("WeaponData_Lock_", n, Lock);
  saved("WeaponData_EnchantLv_", n, EnchantLv);
  // The row is a pointer into the tables and isn't saved; it can be found only once TableID has
  // been read.
  if (saved.isLoading()) TableData = Rows().FindWeapon(TableID);
}

// The level is the caller's, so the stat can be asked for a level not yet reached. Awakening,
// skill and enchantment are still those the weapon has now.
int32_t WeaponData::GetWeaponATK(int32_t level) const { return GetStat(&Row::ATK, &Row::IncATK, level); }
int32_t WeaponData::GetWeaponCRI(int32_t level) const { return GetStat(&Row::CRI, &Row::IncCRI, level); }

int32_t WeaponData::GetStat(int32_t Row::*base, float Row::*perLevel, int32_t level) const {
  const GameConfig& config = CurrentGameConfig();
  return statOf(*this, base, perLevel, level, rateAt(config.WeaponWakeStatRate, Wake, "WeaponWakeStatRate"),
                rateAt(config.WeaponSkillLvStatRate, SkillLv, "WeaponSkillLvStatRate"));
}

int32_t WeaponData::CompareFuncGradeLevel(const WeaponData& a, const WeaponData& b) {
  // Grade decides first, then table id, then uid, so two weapons with different uids never compare
  // as equal.
  const int32_t order = compareOrders(gradeLevelOf(a, a.WeaponUID), gradeLevelOf(b, b.WeaponUID));
  return SortUp ? order : -order;
}

// --- Gems

GemData::GemData(int64_t uid, int32_t tableid)
    : GemUID(uid), TableID(tableid), Level(1), TableData(Rows().FindGem(tableid)) {}

void GemData::SetPktData(const PktInfoGem::Piece& gem) {
  GemUID = static_cast<int64_t>(gem.gemUID_);
  TableID = static_cast<int32_t>(gem.tableID_);
  Level = gem.lv_;
  Exp = static_cast<int32_t>(gem.exp_);
  Wake = gem.wake_;
  Lock = gem.lock_;
  // The packet marks a missing temporary option by optID_ 0. The index then becomes -1, whatever
  // rstIdx_ holds, since 0 could be taken for the first place.
  TempOptIndex = gem.rstOpt_.optID_ != 0 ? gem.rstIdx_ : -1;
  TempOptID = static_cast<int32_t>(gem.rstOpt_.optID_);
  TempOptValue = static_cast<int32_t>(gem.rstOpt_.value_);
  setOptions(RandOptID, RandOptValue, gem.opt_);
  TableData = Rows().FindGem(TableID);
}

void GemData::Persist(Saved& saved, int32_t n) {
  saved("GemData_UID_", n, GemUID);
  saved("GemData_TableID_", n, TableID);
  saved("GemData_Level_", n, Level);
  saved("GemData_Exp_", n, Exp);
  saved("GemData_Wake_", n, Wake);
  saved("GemData_TempOptIndex_", n, TempOptIndex);
  saved("GemData_TempOptID_", n, TempOptID);
  saved("GemData_TempOptValue_", n, TempOptValue);
  saved("GemData_RandOptID_", n, RandOptID);
  saved("GemData_RandOptValue_", n, RandOptValue);
  saved("GemData_Lock_", n, Lock);
  if (saved.isLoading()) TableData = Rows().FindGem(TableID);
}

int32_t GemData::GetGemHP(int32_t level) const { return GetStat(&Row::HP, &Row::IncHP, level); }
int32_t GemData::GetGemATK(int32_t level) const { return GetStat(&Row::ATK, &Row::IncATK, level); }
int32_t GemData::GetGemDEF(int32_t level) const { return GetStat(&Row::DEF, &Row::IncDEF, level); }
int32_t GemData::GetGemCRI(int32_t level) const { return GetStat(&Row::CRI, &Row::IncCRI, level); }

int32_t GemData::GetStat(int32_t Row::*base, float Row::*perLevel, int32_t level) const {
  if (!TableData) return 0;
  // Gems have no factor for skill or enchantment here, so they don't go through statOf.
  const float rate = rateAt(CurrentGameConfig().GemWakeStatRate, Wake, "GemWakeStatRate");
  return toInt(rate * grownStat(TableData->*base, TableData->*perLevel, level));
}

// Counts from 1, so a caller whose index starts at 0 has to add one; a number outside 1 to 4 gives
// 0.
int32_t GemData::GetTypeStatus(int32_t i, int32_t level) const {
  switch (i) {
    case 1: return GetGemHP(level);
    case 2: return GetGemATK(level);
    case 3: return GetGemDEF(level);
    case 4: return GetGemCRI(level);
    default: return 0;
  }
}

int32_t GemData::CompareFuncGradeLevel(const GemData& a, const GemData& b) {
  const auto orderOf = [](const GemData& gem) {
    const Order order = gradeLevelOf(gem, gem.Level);
    // With SortUp set, higher grades come first, then lower ids, then higher levels: {-3, 20, -5}
    // stands before {-3, 20, -2}. The uid plays no part, so gems alike in all three compare as
    // equal.
    return Order{-order[0], order[1], -order[2]};
  };
  const int32_t order = compareOrders(orderOf(a), orderOf(b));
  return SortUp ? order : -order;
}

// --- Cards

CardData::CardData(int64_t uid, int32_t tableid)
    : CardUID(uid), TableID(tableid), Level(1), SkillLv(1), TableData(Rows().FindCard(tableid)) {}

void CardData::SetPktData(const PktInfoCard::Piece& card) {
  CardUID = static_cast<int64_t>(card.cardUID_);
  TableID = static_cast<int32_t>(card.tableID_);
  Level = card.lv_;
  Exp = static_cast<int32_t>(card.exp_);
  SkillLv = card.skillLv_;
  EnchantLv = card.encLv_;
  Wake = card.wake_;
  SetPos(static_cast<int64_t>(card.posValue_), toNumber(card.posKind_), card.posSlotNum_);
  Lock = card.lock_;
  TableData = Rows().FindCard(TableID);
  // Has to follow the lookup. A packet type of 0 takes the row's, so 0 with a row of type 3 gives
  // 3, while 2 stays 2. Without a row it remains 0.
  Type = card.type_ == 0 && TableData ? TableData->Type : card.type_;
}

// The position isn't saved, and loading leaves it untouched.
void CardData::Persist(Saved& saved, int32_t n) {
  saved("CardData_UID_", n, CardUID);
  saved("CardData_TableID_", n, TableID);
  saved("CardData_Level_", n, Level);
  saved("CardData_Exp_", n, Exp);
  saved("CardData_Wake_", n, Wake);
  saved("CardData_SkillLv_", n, SkillLv);
  saved("CardData_Lock_", n, Lock);
  saved("CardData_EnchantLv_", n, EnchantLv);
  saved("CardData_Type_", n, Type);
  if (saved.isLoading()) TableData = Rows().FindCard(TableID);
}

int32_t CardData::GetCardHP(int32_t level) const { return GetStat(&Row::HP, &Row::IncHP, level); }
int32_t CardData::GetCardDEF(int32_t level) const { return GetStat(&Row::DEF, &Row::IncDEF, level); }

int32_t CardData::GetStat(int32_t Row::*base, float Row::*perLevel, int32_t level) const {
  const GameConfig& config = CurrentGameConfig();
  return statOf(*this, base, perLevel, level, rateAt(config.CardWakeStatRate, Wake, "CardWakeStatRate"),
                rateAt(config.CardSkillLvStatRate, SkillLv, "CardSkillLvStatRate"));
}

void CardData::SetPos(int64_t v, int32_t k, int32_t s) {
  PosValue = v;
  PosKind = k;
  PosSlot = s;
}

int32_t CardData::CompareFuncGradeLevel(const CardData& a, const CardData& b) {
  const int32_t order = compareOrders(gradeLevelOf(a, a.CardUID), gradeLevelOf(b, b.CardUID));
  return SortUp ? order : -order;
}

// --- Badges

void BadgeData::SetPktData(const PktInfoBadge::Piece& badge) {
  BadgeUID = static_cast<int64_t>(badge.badgeUID_);
  setOptions(OptID, OptVal, badge.opt_);
  Level = badge.lv_;
  RemainLvCnt = badge.remainLvCnt_;
  Lock = badge.lock_;
  PosValue = static_cast<int64_t>(badge.posValue_);
  PosKind = toNumber(badge.posKind_);
  PosSlotNum = badge.posSlotNum_;
}

// Takes options and level alone; uid, lock, position and RemainLvCnt keep what they held.
void BadgeData::SetPktData(const PktInfoArenaUserBadge& badge) {
  setOptions(OptID, OptVal, badge.opt_);
  Level = badge.lv_;
}

int32_t BadgeData::CompareFuncOptID(const BadgeData& a, const BadgeData& b) {
  // Only the first option counts, and its id goes upward. The negated level puts level 3 before
  // level 1 within the same id; it is widened first because the smallest 32-bit number has no
  // positive counterpart.
  const int32_t order = compareOrders({a.OptID[0], -int64_t{a.Level}}, {b.OptID[0], -int64_t{b.Level}});
  return SortUp ? order : -order;
}

// --- Items

ItemData::ItemData(int64_t uid, int32_t tableid)
    : ItemUID(uid), TableID(tableid), TableData(Rows().FindItem(tableid)) {}

void ItemData::SetPktData(const PktInfoItem::Piece& item) {
  ItemUID = static_cast<int64_t>(item.itemUID_);
  TableID = static_cast<int32_t>(item.tableID_);
  Count = static_cast<int32_t>(item.cnt_);
  TableData = Rows().FindItem(TableID);
}

void ItemData::Persist(Saved& saved, int32_t n) {
  saved("ItemData_UID_", n, ItemUID);
  saved("ItemData_TableID_", n, TableID);
  saved("ItemData_Count_", n, Count);
  if (saved.isLoading()) TableData = Rows().FindItem(TableID);
}

int32_t ItemData::CompareFuncGrade(const ItemData& a, const ItemData& b) {
  // The sides are swapped so that SortUp puts higher grades first: a of grade 5 and b of grade 2
  // compare as 2 with 5, giving -1. Equal grades give 0, which leaves their order to the sort.
  const int32_t order = compareOrders({gradeOf(&b)}, {gradeOf(&a)});
  return SortUp ? order : -order;
}

int32_t MatItemData::CompareFuncGrade(const MatItemData& a, const MatItemData& b) {
  // An entry without an item counts as grade 0, like one whose item has no row.
  const int32_t order = compareOrders({gradeOf(b.ItemData.get())}, {gradeOf(a.ItemData.get())});
  return SortUp ? order : -order;
}

// --- Collection books and the depot

int32_t BookData::CompareFuncTableID(const BookData& a, const BookData& b) {
  return compareOrders({a.TableID}, {b.TableID});
}

void BookData::SetEntry(uint32_t tableId, uint32_t state) {
  TableID = static_cast<int32_t>(tableId);
  StateFlag = static_cast<int32_t>(state);
}
// The book's name starts the key, so that books of different kinds don't overwrite each other's
// entries.
void BookData::PersistEntry(Saved& saved, std::string_view book, int32_t n) {
  saved(fillIn("{0}_TableID_", book), n, TableID);
  saved(fillIn("{0}_StateFlag_", book), n, StateFlag);
}

void CardBookData::SetPktData(const PktInfoCardBook::Piece& entry) {
  SetEntry(entry.tableID_, entry.stateFlag_);
  FavorExp = static_cast<int32_t>(entry.favorExp_);
  FavorLevel = entry.favorLv_;
}
void CardBookData::Persist(Saved& saved, int32_t n) {
  PersistEntry(saved, "CardBookData", n);
  saved("CardBookData_FavorLevel_", n, FavorLevel);
  saved("CardBookData_FavorExp_", n, FavorExp);
}

void WeaponArmoryData::SetWeaponArmoryData(const PktInfoWpnDepotSet& depot) {
  ArmorySlotCnt = depot.value_.maxCnt_;
  SetWeapons(depot.infos_);
}
void WeaponArmoryData::SetWeapons(const std::vector<PktInfoWpnDepotSet::Piece>& slots) {
  ArmoryWeaponUIDList.clear();
  // Empty slots are dropped, so a place in the list is not a slot number: 7, 0, 9 becomes 7, 9.
  // The number of slots is ArmorySlotCnt, not the length of this list.
  for (const PktInfoWpnDepotSet::Piece& slot : slots)
    if (slot.wnpUID_ != 0) ArmoryWeaponUIDList.push_back(static_cast<int64_t>(slot.wnpUID_));
}
