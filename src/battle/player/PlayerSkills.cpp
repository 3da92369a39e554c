/*
 * Answers the calls for skills and battle options without changing any state. AddSelectSkillAction
 * returns false for every row, and ExecuteBattleOption does not call the base class, so nothing
 * runs there for a character that doesn't override it.
 */
#include "battle/player/Player.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"  // skeleton

REGISTER_CLASS(PlayerSkills)

void PlayerSkills::SetAction(bool usePassiveSkillList) {}
void PlayerSkills::SetAction(bool usePassiveSkillList, const SharedList<CardData>& listEquipCardData) {}
bool PlayerSkills::AddSelectSkillAction(const SkillRow& param, const SkillRows& listAddParam) {
  return false;
}
void PlayerSkills::AddBOCharBattleOptionSet(int32_t boSetId, int32_t level) {}
void PlayerSkills::DeleteUsedBattleOptionSet(int32_t boSetId) {}
void PlayerSkills::ExecuteBattleOption(eBOTimingType timingType, int32_t actionTableId, bool isProjectile,
                                       bool skipWeaponBO, Projectile* projectile) {}
