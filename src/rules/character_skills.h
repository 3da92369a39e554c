#pragma once
// The skills of a character as its screens list them: which there are to choose from, what cards improve
// them, what learning them costs, and which can't go together.

#include <cstdint>
#include <vector>

#include "core/enums/battle.h"
#include "state/records/characters.h"

namespace GameSupport {

using SkillRow = GameTable::CharacterSkillPassive::Param;

std::vector<const SkillRow*> SkillsToChoose(int32_t charTableId);
const SkillRow* SkillToChooseAt(int32_t charTableId, int32_t place);  // places count from 1
const SkillRow* SkillToRaiseAt(int32_t charTableId, int32_t place);   // weapon training and the like

Shared<PassiveData> LearnedSkill(const CharData& character, int32_t skillId);  // null: not yet
// What the next level costs; learning counts as the step from level 0. Null when there is none.
const GameTable::ItemReqList::Param* SkillCost(const CharData& character, const SkillRow& skill);
bool CanPaySkill(const CharData& character, const GameTable::ItemReqList::Param& cost);

// The better forms that a skill takes with the right cards, and the card type that one asks for (0: any).
std::vector<const SkillRow*> SkillConditions(const SkillRow& skill);
int32_t CardTypeOfCondition(const SkillRow& condition);

// The skill in another slot that excludes this one, as both answer the same command; null for none.
const SkillRow* ExcludingSkill(const CharData& character, int32_t slot, const SkillRow& skill);

// --- Skill slots. The last one has no level: it opens with a buff of the account.
inline constexpr int32_t kLastSkillSlot = 3;
int32_t SkillSlotLevel(int32_t slot);
bool IsSkillSlotOpen(const CharData& character, int32_t slot);

// --- Skills that all characters share
float AwakenSkillValue(const GameTable::AwakeSkill::Param& skill, int32_t level);
int64_t SpentAwakenPoints();  // those that a reset gives back

}  // namespace GameSupport
