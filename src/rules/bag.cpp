/*
 * Turns the account's weapons, gems, cards, badges or items into a sorted list of unique ids.
 * ListBag lets thingsOf pick the account's list for the kind, drop what the filter refuses, and
 * reduce each remaining thing to a Ranked: its id, whether it is in use, and up to four numbers to
 * sort by. The sort then sees only those numbers, so every sort key is just another way to fill
 * them. Used things are moved to the front after sorting. NextSort stands apart and only steps
 * through the keys a kind offers.
 */
#include "rules/bag.h"

#include <algorithm>
#include <array>

#include "core/CurrentGameConfig.h"
#include "rules/card_growth.h"
#include "rules/combat_stats.h"
#include "rules/gem_growth.h"
#include "state/GameInfo.h"

namespace GameSupport {
namespace {

// The larger ones come first. Worked out once for each thing, not in every comparison.
struct Ranked {
  int64_t uid = 0;
  bool isUsed = false;
  // Compared from left to right, the greater first; slots that a key leaves out stay 0 and decide
  // nothing.
  std::array<int64_t, 4> values{};
};

// Number 1 is bit 0: for number 3 the bits are shifted by 2. The mask keeps the shift below 32, as
// a wider one would be undefined. kAll passes whatever the number is, even 0.
bool has(uint32_t bits, int32_t number) {
  return bits == BagFilter::kAll || (bits >> ((number - 1) & 31) & 1) != 0;
}

// --- Weapons, gems and cards

bool hasType(const WeaponData& weapon, const BagFilter& filter) {
  // Without this a weapon whose character is not in the table would be dropped even when no
  // character was chosen.
  if (filter.characters == BagFilter::kAll) return true;
  const auto& heroes = Rows().Characters.rows();
  const auto hero =
      std::ranges::find(heroes, weapon.TableData->CharacterID, &GameTable::Character::Param::ID);
  // The position in the table, counted from 1, is the number here, not the character's ID, so the
  // bits follow the order of the rows.
  return hero != heroes.end() && has(filter.characters, static_cast<int32_t>(hero - heroes.begin()) + 1);
}
bool hasType(const GemData& gem, const BagFilter& filter) {
  return has(filter.types, gem.TableData->MainType);
}
// Asks GetCardType rather than the row, so a card whose type was changed is found under its new
// one.
bool hasType(const CardData& card, const BagFilter& filter) { return has(filter.types, GetCardType(card)); }

template <class Thing>
bool passes(const Thing& thing, const BagFilter& filter) {
  // The row is tested first because the grade, the type checks and later valuesOf all read through
  // it.
  if (!thing.TableData || !has(filter.grades, thing.TableData->Grade) || !hasType(thing, filter))
    return false;
  if ((filter.isNew && thing.Level != 1) || (filter.isAsleep && thing.Wake != 0)) return false;
  // Kinds without SkillLv skip this test, so isSkillNew and isPlain drop none of them. EnchantLv
  // is read under the same condition.
  if constexpr (requires { thing.SkillLv; })
    if ((filter.isSkillNew && thing.SkillLv != 1) || (filter.isPlain && thing.EnchantLv != 0)) return false;
  return true;
}

int32_t mainStat(const WeaponData& weapon) { return weapon.GetWeaponATK(); }
int32_t mainStat(const CardData& card) { return card.GetCardHP(); }
// Gems have no such stat, but valuesOf is compiled for them too; with 0 for each, the grade
// decides.
int32_t mainStat(const GemData&) { return 0; }
int32_t subStat(const WeaponData& weapon) { return weapon.GetWeaponCRI(); }
int32_t subStat(const CardData& card) { return card.GetCardDEF(); }
int32_t subStat(const GemData&) { return 0; }

// After the key itself come tie-breakers, the uid last, so equal things keep a fixed order. By
// Level, a thing of level 40, row 1203 and uid 77 gives {40, 1203, 77, 0}. Needs a row, which
// passes has checked before.
template <class Thing>
std::array<int64_t, 4> valuesOf(const Thing& thing, int64_t uid, eItemSort key) {
  const int64_t grade = thing.TableData->Grade, row = thing.TableID;
  const auto [skill, enchant] = [&thing]() -> std::pair<int32_t, int32_t> {
    if constexpr (requires { thing.SkillLv; }) return {thing.SkillLv, thing.EnchantLv};
    return {0, 0};
  }();
  switch (key) {
    case eItemSort::Level: return {thing.Level, row, uid};
    case eItemSort::Wake: return {thing.Wake, row, uid};
    case eItemSort::SkillLevel: return {skill, row, uid};
    // The uid alone decides, the highest first.
    case eItemSort::Get: return {uid};
    case eItemSort::Enchant: return {enchant, grade, row, uid};
    case eItemSort::MainStat: return {mainStat(thing), grade, row, uid};
    case eItemSort::SubStat: return {subStat(thing), grade, row, uid};
    default: return {grade, row, uid};
  }
}

template <class Thing, class IsUsed>
void list(std::vector<Ranked>& all, const SharedList<Thing>& things, int64_t Thing::*uid,
          const BagFilter& filter, eItemSort key, const IsUsed& isUsed) {
  for (const Shared<Thing>& thing : things)
    if (passes(*thing, filter))
      all.push_back({(*thing).*uid, isUsed((*thing).*uid), valuesOf(*thing, (*thing).*uid, key)});
}

// --- Badges and items

bool passes(const BadgeData& badge, const BagFilter& filter) {
  const bool isFresh = badge.RemainLvCnt >= CurrentGameConfig().BadgeLvCnt;
  // 0 asks nothing. With badgeLevel 1 the left side is true, so the level must be 0; with 2 it is
  // false, so it must not be. badgeTries works the same way with isFresh. The sub option may stand
  // in either of the two later places.
  return (filter.badgeLevel == 0 || (filter.badgeLevel == 1) == (badge.Level == 0)) &&
         (filter.badgeTries == 0 || (filter.badgeTries == 1) == isFresh) &&
         (filter.mainOption == -1 || badge.OptID[0] == filter.mainOption) &&
         (filter.subOption == -1 || badge.OptID[1] == filter.subOption || badge.OptID[2] == filter.subOption);
}

// What can be used stands before what things are made of.
std::vector<Ranked> items() {
  // Sorted downwards like the rest, so the negated SubType and ID run upwards while Type and Grade
  // run downwards. The uid is no part of it: entries of the same row keep the order of the
  // account's list.
  std::vector<Ranked> all;
  for (const Shared<ItemData>& item : account().ItemList) {
    const auto* row = item->TableData;
    if (row && row->Type != toNumber(eITEMTYPE::EVENT))
      all.push_back({item->ItemUID, false, {row->Type, -row->SubType, row->Grade, -row->ID}});
  }
  return all;
}

std::vector<Ranked> thingsOf(eContentsPosKind kind, const BagFilter& filter, eItemSort key) {
  std::vector<Ranked> all;
  switch (kind) {
    case eContentsPosKind::WEAPON:
      list(all, account().WeaponList, &WeaponData::WeaponUID, filter, key,
           [](int64_t uid) { return account().GetEquipWeaponCharData(uid) != nullptr; });
      return all;
    case eContentsPosKind::GEM:
      // The set of gems in weapons is built once, when the lambda is made, and not again for each
      // gem.
      list(all, account().GemList, &GemData::GemUID, filter, key,
           [weapons = WeaponsOfGems()](int64_t uid) { return weapons.contains(uid); });
      return all;
    case eContentsPosKind::CARD:
      list(all, account().CardList, &CardData::CardUID, filter, key,
           [](int64_t uid) { return account().GetEquiCardCharData(uid) != nullptr; });
      return all;
    // Badges know two orders: by uid for Get, and by level, first option and uid for any other
    // key.
    case eContentsPosKind::BADGE:
      for (const Shared<BadgeData>& badge : account().BadgeList)
        if (passes(*badge, filter))
          all.push_back({badge->BadgeUID, badge->PosKind != 0,
                         key == eItemSort::Get
                             ? std::array<int64_t, 4>{badge->BadgeUID}
                             : std::array<int64_t, 4>{badge->Level, badge->OptID[0], badge->BadgeUID}});
      return all;
    default: return items();
  }
}

}  // namespace

std::vector<int64_t> ListBag(eContentsPosKind kind, const BagFilter& filter, const BagOrder& order) {
  std::vector<Ranked> all = thingsOf(kind, filter, order.key);
  const bool isItem = kind == eContentsPosKind::ITEM;
  if (order.isUp && !isItem)
    for (Ranked& thing : all) {
      // Turns the order around for the key alone: 20 and 5 become -20 and -5, and the downward
      // sort puts -5 first. The tie-breakers behind it still run downwards.
      thing.values[0] = -thing.values[0];
      if (order.key == eItemSort::Grade) thing.values[1] = -thing.values[1];  // the row belongs to it
    }
  std::ranges::stable_sort(all, std::greater<>(), &Ranked::values);
  // Has to follow the sort. Being stable, it keeps the sorted order within the used ones and
  // within the rest.
  if (order.usedFirst && !isItem) std::ranges::stable_partition(all, &Ranked::isUsed);
  std::vector<int64_t> uids;
  for (const Ranked& thing : all) uids.push_back(thing.uid);
  return uids;
}

// Badges go from Level to Get and back to Level. A key that the kind doesn't offer, such as
// Enchant for gems, leads to its first one.
eItemSort NextSort(eContentsPosKind kind, eItemSort key) {
  using enum eItemSort;
  static constexpr std::array kAll{Grade, Level, Wake, SkillLevel, Get, Enchant, MainStat, SubStat};
  static constexpr std::array kGem{Grade, Level, Wake, Get};
  static constexpr std::array kBadge{Level, Get};
  const auto after = [key](const auto& keys) {
    const auto found = std::ranges::find(keys, key);
    // The end is tested before found + 1 is formed, and the last key wraps around to the front.
    return found == keys.end() || found + 1 == keys.end() ? keys.front() : *(found + 1);
  };
  return kind == eContentsPosKind::GEM     ? after(kGem)
         : kind == eContentsPosKind::BADGE ? after(kBadge)
                                           : after(kAll);
}

}  // namespace GameSupport
