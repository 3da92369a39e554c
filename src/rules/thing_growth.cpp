/*
 * Binds the growth rules of weapons, cards and gems to one common table of function pointers, so
 * that code written for a Thing can work on each kind without branching. GrowthOf is only declared
 * as a template, and the three specializations here are its definitions; another type would
 * compile but fail to link. The tables are constants, built at compile time and returned by
 * reference, so callers may keep the reference for as long as the program runs.
 */
#include "rules/thing_growth.h"

#include "rules/card_growth.h"
#include "rules/gem_growth.h"
#include "rules/weapon_growth.h"

namespace GameSupport {

// The initializers have to follow the order of the fields in ThingGrowth, as C++ demands of
// designated ones. A field left out would silently become null, so a new rule needs an entry in
// all three tables. `find` points to a member and is called on a GameInfo; the others are plain
// functions.
template <>
const ThingGrowth<WeaponData>& GrowthOf<WeaponData>() {
  static constexpr ThingGrowth<WeaponData> kWeapons{.kind = eContentsPosKind::WEAPON,
                                                    .find = &GameInfo::GetWeaponData,
                                                    .maxLevel = &GetWeaponMaxLevel,
                                                    .levelAt = &GetWeaponExpLevel,
                                                    .gaugeAt = &GetWeaponLevelExpGauge,
                                                    .expLeft = &GetRemainWeaponExpToMaxLevel,
                                                    .expOf = &GetWeaponMatExp,
                                                    .costOf = &GetWeaponLevelUpCost,
                                                    .costOfItems = &GetWeaponLevelUpItemCost,
                                                    .skillCostOf = &GetWeaponSkillLevelUpCost,
                                                    .maxSkillLevel = &GetMaxSkillLevelWeapon};
  return kWeapons;
}

template <>
const ThingGrowth<CardData>& GrowthOf<CardData>() {
  static constexpr ThingGrowth<CardData> kCards{.kind = eContentsPosKind::CARD,
                                                .find = &GameInfo::GetCardData,
                                                .maxLevel = &GetMaxLevelCard,
                                                .levelAt = &GetCardExpLevel,
                                                .gaugeAt = &GetCardLevelExpGauge,
                                                .expLeft = &GetRemainCardExpToMaxLevel,
                                                .expOf = &GetCardMatExp,
                                                .costOf = &GetCardLevelUpCost,
                                                .costOfItems = &GetCardLevelUpItemCost,
                                                .skillCostOf = &GetCardSkillLevelUpCost,
                                                .maxSkillLevel = &GetMaxSkillLevelCard};
  return kCards;
}

// Gems fill only part of the table: they take no items and have no skill. Callers must test
// costOfItems, skillCostOf and maxSkillLevel for null before a call. The highest level is the same
// for all gems, so a lambda drops the argument that the field's signature requires; without
// captures it converts to a plain function pointer.
template <>
const ThingGrowth<GemData>& GrowthOf<GemData>() {
  static constexpr ThingGrowth<GemData> kGems{.kind = eContentsPosKind::GEM,
                                              .find = &GameInfo::GetGemData,
                                              .maxLevel = [](const GemData&) { return GetGemMaxLevel(); },
                                              .levelAt = &GetGemExpLevel,
                                              .gaugeAt = &GetGemLevelExpGauge,
                                              .expLeft = &GetRemainGemExpToMaxLevel,
                                              .expOf = &GetGemMatExp,
                                              .costOf = &GetGemLevelUpCost,
                                              .costOfItems = nullptr,
                                              .skillCostOf = nullptr,
                                              .maxSkillLevel = nullptr};
  return kGems;
}

}  // namespace GameSupport
