/*
 * Collects what may be used up to raise a skill, and reads from a material what it brings. Both
 * SkillMaterials overloads hand their own list and item subtype to one template, which wraps what
 * it finds as MatSkillData.
 */
#include "rules/skill_materials.h"

#include "rules/thing_uses.h"
#include "state/GameInfo.h"

template <class Thing>
static std::vector<MatSkillData> gather(const Thing& thing, int64_t Thing::*uid,
                                        const SharedList<Thing>& owned, eITEMSUBTYPE items) {
  std::vector<MatSkillData> all;
  // The thing itself is in the owned list too; comparing uids keeps it from being offered as its
  // own material. Copies that UseOf finds a use for are left out as well.
  for (const Shared<Thing>& copy : owned)
    if (copy->TableID == thing.TableID && (*copy).*uid != thing.*uid &&
        GameSupport::UseOf(*copy) == GameSupport::ThingUse::None)
      all.emplace_back(copy);
  for (const Shared<ItemData>& item : account().ItemList) {
    const auto* row = item->TableData;
    if (row && row->Type == toNumber(eITEMTYPE::MATERIAL) && row->SubType == toNumber(items) &&
        thing.TableData && row->Grade == thing.TableData->Grade)
      all.emplace_back(item);
  }
  return all;
}

namespace GameSupport {

std::vector<MatSkillData> SkillMaterials(const WeaponData& weapon) {
  return gather(weapon, &WeaponData::WeaponUID, account().WeaponList, eITEMSUBTYPE::MATERIAL_WEAPON_SLVUP);
}
std::vector<MatSkillData> SkillMaterials(const CardData& card) {
  return gather(card, &CardData::CardUID, account().CardList, eITEMSUBTYPE::MATERIAL_CARD_SLVUP);
}

// What is neither weapon nor card is read as an item, whose table row gather has checked. A copy
// at skill level 3 brings 3.
int32_t SkillLevelsOf(const MatSkillData& material) {
  if (material.WeaponData) return material.WeaponData->SkillLv;
  if (material.CardData) return material.CardData->SkillLv;
  return material.ItemData->TableData->Value;
}

int64_t UidOf(const MatSkillData& material) {
  if (material.WeaponData) return material.WeaponData->WeaponUID;
  if (material.CardData) return material.CardData->CardUID;
  return material.ItemData->ItemUID;
}

}  // namespace GameSupport
