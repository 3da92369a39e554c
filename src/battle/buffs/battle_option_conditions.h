#pragma once
// The conditions of battle options: for a unit to take one, and for the option to act on it.

#include "core/enums/battle_options.h"

class ActionSelectSkillBase;
class Unit;

namespace GameSupport {

// Whether it is so for `owner`. Some conditions name a skill: the attacker must have it, and `actionTableId`
// must be its row. Conditions that others look after always hold.
bool IsBOConditionCheck(eBOConditionType conditionType, const Unit* owner, const Unit* attacker,
                        int32_t actionTableId, bool isProjectile);

// The skill of that unit which a condition names; null when it has none.
ActionSelectSkillBase* FindSkillOfCondition(const Unit* unit, eBOConditionType conditionType);

}  // namespace GameSupport
