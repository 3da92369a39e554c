/*
 * Decides whether an entry of the guide shows a mark, by asking the growth rules about what the
 * character has on. The entry's Group chooses the thing, the character itself, its cards, its
 * weapon or that weapon's gems, and its Index chooses the overload's question. The indexes mean
 * something else on each page, and one that isn't handled shows no mark.
 */
#include "rules/growth_guide.h"

#include "core/CurrentGameConfig.h"
#include "rules/card_growth.h"
#include "rules/character_growth.h"
#include "rules/gem_growth.h"
#include "rules/growth_checks.h"
#include "rules/weapon_growth.h"
#include "state/GameInfo.h"

namespace GameSupport {
namespace {

// One item of the kind is enough, whatever its grade or count.
bool hasMaterial(eITEMSUBTYPE kind) {
  const auto& items = account().ItemList;
  return std::any_of(items.begin(), items.end(), [kind](const auto& item) {
    const auto* row = item->TableData;
    return row && row->Type == toNumber(eITEMTYPE::MATERIAL) && row->SubType == toNumber(kind);
  });
}

// --- By the entry's index on the page of each

bool canGrow(const CharData& character, int32_t index) {
  switch (index) {
    case 1:
      // Raising the grade is marked only below CharStartAwakenGrade: if that is 5, a character of
      // grade 4 can get the mark here and one of grade 5 can't. Case 3 asks about awakening
      // separately.
      return IsCharGradeUp(character, true) && character.Grade < CurrentGameConfig().CharStartAwakenGrade;
    case 2: return IsCharSkillUp(character, true) || IsCharPassiveSkillUp(character, true);
    case 3: return IsCharAwakenUp(character, true);
    default: return false;
  }
}

bool canGrow(const CardData& card, int32_t index) {
  switch (index) {
    case 0:
      // Cards have one entry for level and awakening, where weapons have two. The halves never
      // hold together, as IsCardWakeUp() requires the highest level and the first half excludes
      // it.
      return (hasMaterial(eITEMSUBTYPE::MATERIAL_CARD_LEVELUP) && !IsMaxLevelCard(card)) ||
             IsCardWakeUp(card, true);
    // False, so only a free copy brings the mark, not a skill item.
    case 1: return IsCardSkillUp(card, false);
    case 4: return card.TableData && IsPossibleEnchant(card.TableData->EnchantGroup, card.EnchantLv);
    default: return false;
  }
}

bool canGrow(const WeaponData& weapon, int32_t index) {
  switch (index) {
    case 0: return hasMaterial(eITEMSUBTYPE::MATERIAL_WEAPON_LEVELUP) && !IsMaxLevelWeapon(weapon);
    case 1: return IsWeaponWakeUp(weapon, true);
    case 2: return IsWeaponSkillUp(weapon, false);
    case 4: return weapon.TableData && IsPossibleEnchant(weapon.TableData->EnchantGroup, weapon.EnchantLv);
    default: return false;
  }
}

bool canGrow(const GemData& gem, int32_t index) {
  switch (index) {
    case 0: return IsGemLevelUp() && !IsMaxLevelGem(gem);
    case 1: return IsGemWakeUp(gem, true);
    case 2: return IsGemOptChange(gem);
    default: return false;
  }
}

}  // namespace

bool IsHowToBeStrongNotice(const Shared<CharData>& CharacterData,
                           const GameClientTable::HowToBeStrong::Param& Param) {
  if (!CharacterData) return false;
  // Only the weapon in EquipWeaponUID is looked at, and the gems below are those in its slots.
  const Shared<WeaponData> weapon = account().GetWeaponData(CharacterData->EquipWeaponUID);
  // An empty place finds nothing.
  const auto somethingGrows = [&Param](const auto& places, auto&& find) {
    // One card or gem that can grow is enough for the mark.
    return std::any_of(places.begin(), places.end(), [&](int64_t uid) {
      const auto thing = find(uid);
      return thing && canGrow(*thing, Param.Index);
    });
  };
  switch (static_cast<GuideGroup>(Param.Group)) {
    case GuideGroup::Character: return canGrow(*CharacterData, Param.Index);
    case GuideGroup::Cards:
      return somethingGrows(CharacterData->EquipCard,
                            [&](int64_t uid) { return account().GetCardData(uid); });
    case GuideGroup::Weapon: return weapon && canGrow(*weapon, Param.Index);
    case GuideGroup::Gems:
      return weapon &&
             somethingGrows(weapon->SlotGemUID, [&](int64_t uid) { return account().GetGemData(uid); });
    default: return false;
  }
}

}  // namespace GameSupport
