/*
 * Adds up what the account's collection gives: costume stats for one character, and percentages
 * from card formations and depot weapons for all. Each call walks the account and the tables
 * afresh, so results follow the current state but cost a full pass. For the depot, each weapon
 * counts by grade and level, then each group by how many of its weapons are there; both parts go
 * through depotWeapons and so see the same list.
 */
#include "rules/collection_bonuses.h"

#include "core/CurrentGameConfig.h"
#include "rules/card_teams.h"
#include "rules/growth.h"
#include "rules/requirements.h"
#include "rules/screen_hooks.h"
#include "state/GameInfo.h"

namespace GameSupport {
namespace {

constexpr eCHARABILITY kStats[] = {eCHARABILITY::HP, eCHARABILITY::ATK, eCHARABILITY::DEF, eCHARABILITY::CRI};

// Those that are still owned.
SharedList<WeaponData> depotWeapons() {
  const GameInfo& store = account();
  SharedList<WeaponData> weapons;
  // Uids without a weapon are dropped, so the result holds no null and callers dereference its
  // entries unchecked. It can be shorter than the uid list.
  for (const int64_t uid : store.WeaponArmoryData->ArmoryWeaponUIDList)
    if (Shared<WeaponData> weapon = store.GetWeaponData(uid)) weapons.push_back(std::move(weapon));
  return weapons;
}

// How often the weapon names the group in its list "3,12".
int32_t timesInGroup(const GameTable::Weapon::Param* weapon, int32_t group) {
  if (!weapon) return 0;
  const std::vector<std::string> groups = split(weapon->WpnDepotSetFlag, U',');
  // Whole entries are compared, so group 1 is not found in "3,12". A list "3,3" counts twice for
  // group 3.
  return static_cast<int32_t>(std::count(groups.begin(), groups.end(), std::to_string(group)));
}

}  // namespace

// --- Costumes

bool IsOnCostumePassvie(const GameTable::Costume::Param& param) {
  // Widening the first operand makes the whole sum 64 bits wide, so four large stats can't
  // overflow.
  return int64_t{param.HP} + param.DEF + param.ATK + param.CRI > 0;
}

int32_t GetCostumePassvieStatCount(const GameTable::Costume::Param& param) {
  std::vector<int32_t> stats;
  GetCostumePassvieStatList(param, stats);
  return static_cast<int32_t>(stats.size());
}

void GetCostumePassvieStatList(const GameTable::Costume::Param& param, std::vector<int32_t>& list) {
  for (const eCHARABILITY stat : kStats)
    if (GetCostumePassvieStat(param, stat) > 0) list.push_back(toNumber(stat));
}

int32_t GetCostumePassvieStat(const GameTable::Costume::Param& param, eCHARABILITY eStat) {
  switch (eStat) {
    case eCHARABILITY::HP: return param.HP;
    case eCHARABILITY::ATK: return param.ATK;
    case eCHARABILITY::DEF: return param.DEF;
    case eCHARABILITY::CRI: return param.CRI;
    default: return 0;
  }
}

int32_t GetCostumeStat(const CharData& chardata, eCHARABILITY eStat) {
  int32_t sum = 0;
  for (const int32_t id : account().CostumeList) {
    const auto* costume = Rows().FindCostume(id);
    if (costume && costume->CharacterID == chardata.TableID) sum += GetCostumePassvieStat(*costume, eStat);
  }
  return sum;
}

// --- Card formations

float GetTotalCardFormationEffectValue() {
  float sum = 0;
  for (const auto& row : Rows().CardFormations) {
    const CardTeamState state = StateOfTeam(row);
    if (!state.isThere) continue;
    sum += row.GetHP;
    if (state.isGrown) sum += row.LevelHP;
    if (state.isLoved) sum += row.FavorHP;
  }
  return sum;
}

float GetAddHpFromCardFormations() {
  float sum = 0;
  for (const auto& row : Rows().CardFormations) {
    // The first place must hold a card, the others may be empty.
    int32_t present = (row.CardID2 == 0) + (row.CardID3 == 0), levelled = 0, favoured = 0;
    for (const int32_t card : {row.CardID1, row.CardID2, row.CardID3}) {
      const Shared<CardBookData> entry = account().GetCardBookData(card);
      present += entry != nullptr;
      levelled += entry && entry->IsOnFlag(eBookStateFlag::MAX_WAKE_AND_LV);
      favoured += entry && entry->IsOnFlag(eBookStateFlag::MAX_FAVOR_LV);
    }
    if (present == 3) sum += row.GetHP;
    if (levelled == 3) sum += row.LevelHP;
    if (favoured == 3) sum += row.FavorHP;
  }
  return sum;
}

int32_t GetSelectCardFormationID() { return GetSelectCardFormationID(CardFormationType()); }
int32_t GetSelectCardFormationID(eCharSelectFlag content) {
  const UserData& user = *account().UserData;
  switch (content) {
    case eCharSelectFlag::ARENATOWER: return user.ArenaTowerCardFormationID;
    case eCharSelectFlag::ARENA: return user.ArenaCardFormationID;
    default: return user.CardFormationID;
  }
}

// --- The depot

float GetTotalWeaponDepotEffectValue() {
  const GameConfig& config = CurrentGameConfig();
  float sum = 0;
  for (const Shared<WeaponData>& weapon : depotWeapons()) {
    // A weapon adds its grade's base plus a share per level: base 0.5 and 0.01 per level give 0.9
    // at level 40.
    const int32_t grade = gradeOf(*weapon);
    const float byLevel =
        valueAt(config.WpnDepotLvRatio, grade, "WpnDepotLvRatio") * static_cast<float>(weapon->Level);
    sum += valueAt(config.WpnDepotBaseRatio, grade, "WpnDepotBaseRatio") + byLevel;
  }

  const auto& table = account().GameClientTable;
  // Without this table the groups add nothing, but the share of the single weapons still stands.
  if (!table) return sum;
  // A group can have several rows, one for each required count. Only the row that the lookup
  // returns stands for it, or a group of three rows would be added three times.
  for (const auto& row : table->WpnDepotSets)
    if (table->FindWpnDepotSet(row.GroupID) == &row) sum += GetWeaponDepotEffectValue(row.GroupID);
  return sum;
}

float GetWeaponDepotEffectValue(int32_t wpnDepotGroupID) {
  const auto& table = account().GameClientTable;
  if (!table) return 0;
  const int32_t count = GetEquipArmoryWeaponDepot(wpnDepotGroupID);
  float sum = 0;
  // The steps add up: with rows for 2 and 4 weapons, a count of 5 earns both bonuses.
  for (const auto& row : table->WpnDepotSets)
    if (row.GroupID == wpnDepotGroupID && row.ReqCnt <= count) sum += row.BonusATK;
  return sum;
}

int32_t GetEquipArmoryWeaponDepot(int32_t wpnDepotGroupID) {
  int32_t count = 0;
  // Copies of the same weapon count separately.
  for (const Shared<WeaponData>& weapon : depotWeapons())
    count += timesInGroup(weapon->TableData, wpnDepotGroupID);
  return count;
}

bool GetArmoryWeaponDepotFlagCheck(int32_t wpnDepotGroupID, int32_t weaponTableID) {
  return timesInGroup(Rows().FindWeapon(weaponTableID), wpnDepotGroupID) > 0;
}

bool GetEquipWeaponDepotTableID(int32_t weaponTableID) {
  return firstOf(depotWeapons(), &WeaponData::TableID, weaponTableID) != nullptr;
}

bool GetEquipWeaponDepotWeaponUID(int64_t weaponUID) {
  // The uid only serves to find the table id, so a weapon that isn't owned answers false.
  const Shared<WeaponData> weapon = account().GetWeaponData(weaponUID);
  return weapon && GetEquipWeaponDepotTableID(weapon->TableID);
}

// --- Enchanting and badges

bool IsMaxEnchantLevel(int32_t EnchantGroupID, int32_t CurLv) {
  // Level 0 is never the maximum, even for a group without any rows, so things that can't be
  // enchanted don't pass for finished.
  return CurLv >= 1 && !enchantAt(EnchantGroupID, CurLv + 1);
}

SharedList<BadgeData> GetEquipTowerBadgeList() {
  SharedList<BadgeData> badges(3);
  for (const Shared<BadgeData>& badge : account().BadgeList) {
    if (badge->PosKind != toNumber(eContentsPosKind::ARENA_TOWER)) continue;
    // A negative slot number becomes a huge unsigned one and fails the bounds check below. If two
    // badges claim one slot, the first in the list keeps it.
    const auto slot = static_cast<size_t>(badge->PosSlotNum);
    if (slot < badges.size() && !badges[slot]) badges[slot] = badge;
  }
  return badges;
}

}  // namespace GameSupport
