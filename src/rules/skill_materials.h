#pragma once
// What raises the skill of a weapon or a card: one more of its kind, which brings the skill levels it has, or
// an item for its grade. One is used up at a time.

#include <vector>

#include "state/records/equipment.h"

namespace GameSupport {

// First the free copies, then the items.
std::vector<MatSkillData> SkillMaterials(const WeaponData& weapon);
std::vector<MatSkillData> SkillMaterials(const CardData& card);

int32_t SkillLevelsOf(const MatSkillData& material);  // that it brings
int64_t UidOf(const MatSkillData& material);

}  // namespace GameSupport
