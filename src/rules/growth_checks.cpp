/*
 * Decides whether cards and weapons can be awakened, raised in skill or enchanted, and writes the
 * answers into their RedDot. The templates hold the rules for both kinds, and small overloads pick
 * the functions and lists of each. CopiesOf() gathers once where things are in use, HasSpareCopy()
 * counts the free ones on top of that, and the answers about materials are kept by group and
 * level. A GrowthChecks therefore goes stale when the account changes and is made anew for each
 * round of questions.
 */
#include "rules/growth_checks.h"

#include "economy/deals.h"
#include "rules/card_growth.h"
#include "rules/growth.h"
#include "rules/requirements.h"
#include "rules/weapon_growth.h"
#include "state/GameInfo.h"

namespace GameSupport {
namespace {

// What cards and weapons call differently.
bool isAtMaxLevel(const CardData& card) { return IsMaxLevelCard(card); }
bool isAtMaxLevel(const WeaponData& weapon) { return IsMaxLevelWeapon(weapon); }
bool isAtMaxWake(const CardData& card) { return IsMaxWakeCard(card); }
bool isAtMaxWake(const WeaponData& weapon) { return IsMaxWakeWeapon(weapon); }
bool isAtMaxSkill(const CardData& card) { return IsMaxSkillLevelCard(card); }
bool isAtMaxSkill(const WeaponData& weapon) { return IsMaxSkillLevelWeapon(weapon.SkillLv); }
int32_t skillPrice(const CardData& card) { return GetCardSkillLevelUpCost(card, 1); }
int32_t skillPrice(const WeaponData& weapon) { return GetWeaponSkillLevelUpCost(weapon, 1); }
eITEMSUBTYPE skillItem(const CardData&) { return eITEMSUBTYPE::MATERIAL_CARD_SLVUP; }
eITEMSUBTYPE skillItem(const WeaponData&) { return eITEMSUBTYPE::MATERIAL_WEAPON_SLVUP; }
const SharedList<CardData>& all(const CardData&) { return account().CardList; }
const SharedList<WeaponData>& all(const WeaponData&) { return account().WeaponList; }

// Free to be used up: neither locked nor in any of the three sets. The sets have to be filled
// before, which CopiesOf() does.
template <class Thing, class Copies>
bool isSpare(const Thing& thing, const Copies& copies) {
  const int64_t uid = UidOf(thing);
  return !thing.Lock && !copies.working.contains(uid) && !copies.displayed.contains(uid) &&
         !copies.equipped.contains(uid);
}

// The item must have the thing's own grade; a higher one doesn't replace it.
template <class Thing>
bool hasSkillItem(const Thing& thing) {
  const auto& items = account().ItemList;
  return std::any_of(items.begin(), items.end(), [&](const Shared<ItemData>& item) {
    const auto* row = item->TableData;
    return row && row->Type == toNumber(eITEMTYPE::MATERIAL) && row->SubType == toNumber(skillItem(thing)) &&
           row->Grade == gradeOf(thing);
  });
}

bool hasItems(const ::GameTable::ItemReqList::Param& needed) {
  return std::ranges::all_of(economy::MaterialsOf(needed), [](const economy::Material& material) {
    return account().GetItemIDCount(material.item) >= material.count;
  });
}

}  // namespace

GrowthChecks::Copies& GrowthChecks::CopiesOf(const CardData&) {
  // The flag is set by the same call that tests it, so the walks below run once for each
  // GrowthChecks.
  if (std::exchange(cards_.isKnown, true)) return cards_;
  const GameInfo& store = account();
  for (const auto& facility : store.FacilityList) cards_.working.insert(facility->EquipCardUID);
  for (const auto& dispatch : store.Dispatches)
    for (const auto& card : dispatch->UsingCardData) cards_.working.insert(card->CardUID);
  for (const auto& character : store.CharList)
    cards_.equipped.insert(character->EquipCard.begin(), character->EquipCard.end());
  return cards_;
}

GrowthChecks::Copies& GrowthChecks::CopiesOf(const WeaponData&) {
  if (std::exchange(weapons_.isKnown, true)) return weapons_;
  const GameInfo& store = account();
  // Selete is taken for a weapon's uid only in facilities with this effect; those with another
  // effect, or without a row, are passed over.
  for (const auto& facility : store.FacilityList)
    if (facility->TableData && facility->TableData->EffectType == "FAC_WEAPON_EXP")
      weapons_.working.insert(facility->Selete);
  const std::vector<int64_t>& depot = store.WeaponArmoryData->ArmoryWeaponUIDList;
  weapons_.displayed.insert(depot.begin(), depot.end());
  for (const auto& character : store.CharList)
    weapons_.equipped.insert({character->EquipWeaponUID, character->EquipWeapon2UID});
  return weapons_;
}

template <class Thing>
bool GrowthChecks::CanGrow(const Thing& thing) {
  // The false leaves skill items out: a thing that could be raised only by an item gets no red dot
  // from that.
  return CanWake(thing, true) || CanRaiseSkill(thing, false) ||
         (thing.TableData && CanEnchant(thing.TableData->EnchantGroup, thing.EnchantLv));
}

template <class Thing>
bool GrowthChecks::CanWake(const Thing& thing, bool withMaterials) {
  // Awakening asks for the highest level first, so a thing that still has levels to gain is
  // refused whatever materials are held.
  if (!thing.TableData || isAtMaxWake(thing) || !isAtMaxLevel(thing)) return false;
  if (CopiesOf(thing).working.contains(UidOf(thing))) return false;
  // Without withMaterials the answer is only that the thing itself is ready.
  return !withMaterials || HasMaterials(thing.TableData->WakeReqGroup, thing.Wake);
}

template <class Thing>
bool GrowthChecks::CanRaiseSkill(const Thing& thing, bool alsoWithItems) {
  // A price of 0 is read as a step that can't be bought.
  if (!thing.TableData || isAtMaxSkill(thing) || skillPrice(thing) == 0) return false;
  const Copies& copies = CopiesOf(thing);
  // Being equipped doesn't hinder the thing that grows. It only keeps a thing from being used up
  // for another, see isSpare().
  if (copies.working.contains(UidOf(thing)) || copies.displayed.contains(UidOf(thing))) return false;
  return HasSpareCopy(thing) || (alsoWithItems && hasSkillItem(thing));
}

template <class Thing>
bool GrowthChecks::HasSkillMaterials(const Thing& thing) {
  return HasSpareCopy(thing) || hasSkillItem(thing);
}

template <class Thing>
bool GrowthChecks::HasSpareCopy(const Thing& thing) {
  Copies& copies = CopiesOf(thing);
  // Counts the free things of the whole list by TableID, once, so that each later question is a
  // single lookup.
  if (!std::exchange(copies.isCounted, true))
    for (const Shared<Thing>& other : all(thing))
      if (isSpare(*other, copies)) ++copies.spare[other->TableID];
  const auto spare = copies.spare.find(thing.TableID);
  // A thing that is free itself is among those counted and can't be used up for itself. If it is
  // free, a count of 2 is enough and 1 isn't; if it is locked or in use, 1 is enough.
  return spare != copies.spare.end() && spare->second > (isSpare(thing, copies) ? 1 : 0);
}

// The templates are defined here and not in the header, so other files can link only to what is
// instantiated below. A new public template needs its two lines too.
template bool GrowthChecks::CanGrow(const CardData&);
template bool GrowthChecks::CanGrow(const WeaponData&);
template bool GrowthChecks::CanWake(const CardData&, bool);
template bool GrowthChecks::CanWake(const WeaponData&, bool);
template bool GrowthChecks::CanRaiseSkill(const CardData&, bool);
template bool GrowthChecks::CanRaiseSkill(const WeaponData&, bool);
template bool GrowthChecks::HasSkillMaterials(const CardData&);
template bool GrowthChecks::HasSkillMaterials(const WeaponData&);

bool GrowthChecks::HasMaterials(int32_t group, int32_t level) {
  // One lookup serves both cases: a new pair goes in as false and gets its real answer next, a
  // known one is returned as it is.
  const auto [known, isNew] = materials_.try_emplace({group, level}, false);
  if (isNew) known->second = IsItemReqList(requirementAt(group, level));
  return known->second;
}

bool GrowthChecks::CanEnchant(int32_t group, int32_t level) {
  const auto [known, isNew] = enchants_.try_emplace({group, level}, false);
  if (!isNew) return known->second;
  const auto* enchant = enchantAt(group, level);
  // The false stored above stays as the answer for this pair, so the row isn't searched for again.
  if (!enchant) return false;
  const auto needed = Rows().FindAllItemReqList(
      [&](const ::GameTable::ItemReqList::Param& row) { return row.Group == enchant->ItemReqListID; });
  const auto isHeld = [](const ::GameTable::ItemReqList::Param* row) { return hasItems(*row); };
  // Each row of the list has to be met. An empty list is refused explicitly, because all_of would
  // be true for it.
  return known->second = !needed.empty() && std::all_of(needed.begin(), needed.end(), isHeld);
}

void CheckAllRedDotCard() {
  // One object for the whole loop, so the walks through facilities, dispatches and characters
  // aren't repeated for each card.
  GrowthChecks checks;
  for (const Shared<CardData>& card : account().CardList) card->RedDot = checks.CanGrow(*card);
}

void CheckAllRedDotWeapon() {
  GrowthChecks checks;
  for (const Shared<WeaponData>& weapon : account().WeaponList) weapon->RedDot = checks.CanGrow(*weapon);
}

bool IsEquipAndUsingCardData(int64_t uid) {
  const GameInfo& store = account();
  if (store.GetEquiCardFacilityData(uid)) return true;
  return std::any_of(store.Dispatches.begin(), store.Dispatches.end(), [uid](const Shared<Dispatch>& place) {
    return firstOf(place->UsingCardData, &CardData::CardUID, uid) != nullptr;
  });
}

bool GetEquipWeaponDepot(int64_t weaponUID) {
  const GameInfo& store = account();
  const std::vector<int64_t>& depot = store.WeaponArmoryData->ArmoryWeaponUIDList;
  // A uid that is still in the depot's list while its weapon is no longer owned gives false.
  return store.GetWeaponData(weaponUID) && std::find(depot.begin(), depot.end(), weaponUID) != depot.end();
}

}  // namespace GameSupport
