#include "rules/growth_checks.h"

#include "core/CurrentGameConfig.h"
#include "state/GameInfo.h"

namespace GameSupport {

// Limits and prices of a kind of thing; the lists go by grade.
struct GrowthChecks::Rules {
  const std::vector<int32_t>& maxLevel;
  const std::vector<int32_t>& maxLevelPerWake;
  const std::vector<int32_t>& maxWake;
  const std::vector<int32_t>& skillPrice;
  int32_t maxSkill;
};

namespace {

int64_t uidOf(const CardData& card) { return card.CardUID; }
int64_t uidOf(const WeaponData& weapon) { return weapon.WeaponUID; }

int32_t byGrade(const std::vector<int32_t>& list, int32_t grade) {
  const auto index = static_cast<size_t>(grade);
  return index < list.size() ? list[index] : 0;
}

template <class Thing, class Copies>
bool isSpare(const Thing& thing, const Copies& copies) {
  const int64_t uid = uidOf(thing);
  return !thing.Lock && !copies.working.contains(uid) && !copies.displayed.contains(uid) &&
         !copies.equipped.contains(uid);
}

template <class Thing, class Copies>
void countSpares(const SharedList<Thing>& things, Copies& copies) {
  for (const Shared<Thing>& thing : things)
    if (isSpare(*thing, copies)) ++copies.spare[thing->TableID];
  copies.isCounted = true;
}

bool hasItems(const ::GameTable::ItemReqList::Param& needed) {
  const GameInfo& store = *GameInfo::Instance();
  const auto has = [&](int32_t item, int32_t count) {
    return item <= 0 || store.GetItemIDCount(item) >= count;
  };
  return has(needed.ItemID1, needed.Count1) && has(needed.ItemID2, needed.Count2) &&
         has(needed.ItemID3, needed.Count3) && has(needed.ItemID4, needed.Count4);
}

}  // namespace

const GrowthChecks::Copies& GrowthChecks::Cards() {
  if (cards_.isCounted) return cards_;
  const GameInfo& store = *GameInfo::Instance();
  for (const auto& facility : store.FacilityList) cards_.working.insert(facility->EquipCardUID);
  for (const auto& dispatch : store.Dispatches)
    for (const auto& card : dispatch->UsingCardData) cards_.working.insert(card->CardUID);
  for (const auto& character : store.CharList)
    cards_.equipped.insert(character->EquipCard.begin(), character->EquipCard.end());
  countSpares(store.CardList, cards_);
  return cards_;
}

const GrowthChecks::Copies& GrowthChecks::Weapons() {
  if (weapons_.isCounted) return weapons_;
  const GameInfo& store = *GameInfo::Instance();
  for (const auto& facility : store.FacilityList)
    if (facility->TableData && facility->TableData->EffectType == "FAC_WEAPON_EXP")
      weapons_.working.insert(facility->Selete);
  const std::vector<int64_t>& depot = store.WeaponArmoryData->ArmoryWeaponUIDList;
  weapons_.displayed.insert(depot.begin(), depot.end());
  for (const auto& character : store.CharList)
    weapons_.equipped.insert({character->EquipWeaponUID, character->EquipWeapon2UID});
  countSpares(store.WeaponList, weapons_);
  return weapons_;
}

bool GrowthChecks::CanGrow(const CardData& card) {
  const GameConfig& config = CurrentGameConfig();
  return CanGrow(card, Cards(),
                 Rules{config.CardMaxLevel, config.CardWakeIncLevel, config.CardWakeMax,
                       config.CardSkillLevelupCostByGrade, config.CardMaxSkillLevel});
}

bool GrowthChecks::CanGrow(const WeaponData& weapon) {
  const GameConfig& config = CurrentGameConfig();
  return CanGrow(weapon, Weapons(),
                 Rules{config.WeaponMaxLevel, config.WeaponWakeIncLevel, config.WeaponWakeMax,
                       config.WeaponSkillLevelupCostByGrade, config.WeaponMaxSkillLevel});
}

template <class Thing>
bool GrowthChecks::CanGrow(const Thing& thing, const Copies& copies, const Rules& rules) {
  if (!thing.TableData) return false;
  const auto& row = *thing.TableData;
  const auto limit = [&row](const std::vector<int32_t>& list) { return byGrade(list, row.Grade); };

  const bool canWake = thing.Wake < limit(rules.maxWake) &&
                       thing.Level >= limit(rules.maxLevel) + thing.Wake * limit(rules.maxLevelPerWake);
  const bool canRaiseSkill = thing.SkillLv < rules.maxSkill && limit(rules.skillPrice) != 0 &&
                             !copies.displayed.contains(uidOf(thing));
  if (!copies.working.contains(uidOf(thing))) {
    if (canWake && HasMaterials(row.WakeReqGroup, thing.Wake)) return true;
    const auto spare = copies.spare.find(thing.TableID);
    const int32_t others = spare == copies.spare.end() ? 0 : spare->second - isSpare(thing, copies);
    if (canRaiseSkill && others > 0) return true;
  }
  return CanEnchant(row.EnchantGroup, thing.EnchantLv);
}

bool GrowthChecks::HasMaterials(int32_t group, int32_t level) {
  const auto [known, isNew] = materials_.try_emplace({group, level}, false);
  if (!isNew) return known->second;
  const auto* needed = Rows().FindItemReqList(
      [&](const ::GameTable::ItemReqList::Param& row) { return row.Group == group && row.Level == level; });
  const UserData& user = *GameInfo::Instance()->UserData;
  return known->second = needed && hasItems(*needed) && user.IsGoods(eGOODSTYPE::GOLD, needed->Gold);
}

// The price in gold isn't asked for here.
bool GrowthChecks::CanEnchant(int32_t group, int32_t level) {
  const auto [known, isNew] = enchants_.try_emplace({group, level}, false);
  if (!isNew) return known->second;
  const auto* enchant = Rows().FindEnchant(
      [&](const ::GameTable::Enchant::Param& row) { return row.GroupID == group && row.Level == level; });
  if (!enchant) return false;
  const auto needed = Rows().FindAllItemReqList(
      [&](const ::GameTable::ItemReqList::Param& row) { return row.Group == enchant->ItemReqListID; });
  const auto isHeld = [](const ::GameTable::ItemReqList::Param* row) { return hasItems(*row); };
  return known->second = !needed.empty() && std::all_of(needed.begin(), needed.end(), isHeld);
}

}  // namespace GameSupport
