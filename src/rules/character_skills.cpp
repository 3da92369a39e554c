/*
 * Reads the skill tables for one character: which skills its slots offer, what the next level
 * costs, and which equipped skills shut each other out. The cost path runs from LearnedSkill,
 * which gives the present level, through SkillCost, which picks the row of that level, to
 * CanPaySkill, which holds the row against character and account. Nothing here changes any state.
 */
#include "rules/character_skills.h"

#include "core/CurrentGameConfig.h"
#include "rules/growth.h"
#include "rules/requirements.h"
#include "rules/user_buffs.h"
#include "state/GameInfo.h"

namespace GameSupport {
namespace {

using enum eCHARSKILLPASSIVETYPE;

bool isToChoose(const SkillRow& skill, int32_t charTableId) {
  return skill.CharacterID == charTableId && skill.ParentsID == -1 && skill.Type == toNumber(SELECT_NORMAL);
}

}  // namespace

// --- Which there are

std::vector<const SkillRow*> SkillsToChoose(int32_t charTableId) {
  return Rows().FindAllCharacterSkillPassive(
      [&](const SkillRow& row) { return isToChoose(row, charTableId); });
}

const SkillRow* SkillToChooseAt(int32_t charTableId, int32_t place) {
  return Rows().FindCharacterSkillPassive(
      [&](const SkillRow& row) { return row.Slot == place && isToChoose(row, charTableId); });
}

// Relies on the numeric order of the types: whatever lies below SELECT_NORMAL counts as a skill to
// raise, so a type added there would turn up here.
const SkillRow* SkillToRaiseAt(int32_t charTableId, int32_t place) {
  return Rows().FindCharacterSkillPassive([&](const SkillRow& row) {
    return row.CharacterID == charTableId && row.Slot == place && row.Type < toNumber(SELECT_NORMAL);
  });
}

// --- What they cost

Shared<PassiveData> LearnedSkill(const CharData& character, int32_t skillId) {
  return firstOf(character.PassvieList, &PassiveData::SkillID, skillId);
}

const GameTable::ItemReqList::Param* SkillCost(const CharData& character, const SkillRow& skill) {
  // A skill at level 2 asks for row 2, which pays the step to level 3.
  const auto learned = LearnedSkill(character, skill.ID);
  return requirementAt(skill.ItemReqListID, learned ? learned->SkillLevel : 0);
}

bool CanPaySkill(const CharData& character, const GameTable::ItemReqList::Param& cost) {
  return character.Level >= cost.LimitLevel && character.PassviePoint >= cost.GoodsValue &&
         account().UserData->IsGoods(eGOODSTYPE::GOLD, cost.Gold);
}

// --- What goes together

std::vector<const SkillRow*> SkillConditions(const SkillRow& skill) {
  return Rows().FindAllCharacterSkillPassive([&](const SkillRow& row) {
    return row.ParentsID == skill.ID && row.Type == toNumber(CONDITION_SKILL);
  });
}

int32_t CardTypeOfCondition(const SkillRow& condition) {
  constexpr int32_t kTypes = 3;
  // Must come before the modulo, which would turn this value into a card type too. The other
  // values repeat the types in threes: 4 gives 1, 5 gives 2, and 6 leaves 0 and so gives 3.
  if (condition.CondType == toNumber(eCHARSKILLCONDITION::ANY_CARD_CNT)) return 0;
  const int32_t type = condition.CondType % kTypes;
  return type == 0 ? kTypes : type;
}

const SkillRow* ExcludingSkill(const CharData& character, int32_t slot, const SkillRow& skill) {
  if (skill.GroupID < 1) return nullptr;
  for (int32_t i = 0; i < std::ssize(character.EquipSkill); ++i) {
    const SkillRow* other =
        i == slot ? nullptr : Rows().FindCharacterSkillPassive(character.EquipSkill[static_cast<size_t>(i)]);
    // The same skill in another slot is not its own rival, and an id without a row is passed over.
    if (other && other->ID != skill.ID && other->GroupID == skill.GroupID) return other;
  }
  return nullptr;
}

// --- Slots

int32_t SkillSlotLevel(int32_t slot) {
  return valueAt(CurrentGameConfig().CharSkillSlotLimitLevel, slot, "CharSkillSlotLimitLevel");
}

bool IsSkillSlotOpen(const CharData& character, int32_t slot) {
  if (slot == kLastSkillSlot) return IsActiveUserBuff(eBuffEffectType::Buff_SkillSlot);
  return character.Level >= SkillSlotLevel(slot);
}

// --- Awakening

float AwakenSkillValue(const GameTable::AwakeSkill::Param& skill, int32_t level) {
  const auto& table = account().GameClientTable;
  const auto* options = table ? table->FindBattleOptionSet(skill.SptAddBOSetID1) : nullptr;
  const auto steps = static_cast<float>(level - 1);
  // The option set, if found, replaces the skill's own values instead of adding to them. A base of
  // 10 with 2 per level gives 10 + 2 * 2 = 14 at level 3.
  return options ? static_cast<float>(options->BOFuncValue) + options->BOFuncIncValue * steps
                 : static_cast<float>(skill.SptSvrOptValue) + skill.SptSvrOptIncValue * steps;
}

int64_t SpentAwakenPoints() {
  int64_t sum = 0;
  for (const auto& skill : account().UserData->ListAwakenSkillData) {
    const auto* row = Rows().FindAwakeSkill(skill->TableId);
    if (!row) continue;
    // Costs are filed under the level they start from, so a skill at level 3 has paid rows 0, 1
    // and 2.
    for (const auto& step : Rows().ItemReqLists)
      if (step.Group == row->ItemReqListID && step.Level < skill->Level) sum += step.GoodsValue;
  }
  return sum;
}

}  // namespace GameSupport
