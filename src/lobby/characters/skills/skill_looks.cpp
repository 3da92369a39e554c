/*
 * Gives skills the same signs, names and marks wherever they are shown. SkillMarks pairs two rows
 * of sprites, and Show lights one sprite of each pair according to whether the condition is met.
 */
#include "lobby/characters/skills/skill_looks.h"

#include "core/FLocalizeString.h"
#include "rules/character_growth.h"

// What all heroes train has one sign for each effect; skills of their own have their own.
void ShowSkill(Sprite* sign, Label* name, const GameSupport::SkillRow& skill) {
  if (sign) sign->setSpriteName(skill.Icon.empty() ? skill.Effect : skill.Icon);
  FLocalizeString::SetLabel(name, skill.Name);
}

void ShowSkillGroup(Sprite* mark, const GameSupport::SkillRow& skill) {
  setActive(mark, skill.GroupID >= 1);
  if (mark) mark->setSpriteName(fillIn("SkillType_0{0}", skill.GroupID));
}

// A met condition of card type 2 gives "SkillSlot_2_1", an unmet one "SkillSlot_2_0".
std::string SkillMarks::Name(const GameSupport::SkillRow& condition, bool isMet) {
  return fillIn("SkillSlot_{0}_{1}", GameSupport::CardTypeOfCondition(condition), isMet ? 1 : 0);
}

void SkillMarks::Hide() const {
  for (const auto& marks : {met, missed})
    for (Sprite* mark : marks) setActive(mark, false);
}

void SkillMarks::Show(const GameSupport::SkillRow& skill, const CharData& character,
                      const SharedList<CardData>* cards) const {
  // Without this, a condition that has changed since the last call would leave both marks of its
  // pair on.
  Hide();
  const auto conditions = GameSupport::SkillConditions(skill);
  // Conditions beyond the shorter row of marks are left out.
  for (size_t i = 0; i < std::min({conditions.size(), met.size(), missed.size()}); ++i) {
    const auto& condition = *conditions[i];
    const bool isMet = cards ? GameSupport::IsCharSkillCondWithTableData(character, *cards, condition)
                             : GameSupport::IsCharSkillCond(character, condition);
    Sprite* mark = isMet ? met[i] : missed[i];
    if (!mark) continue;
    mark->setSpriteName(Name(condition, isMet));
    setActive(mark, true);
  }
}

std::string SkillSlotNumber(int32_t slot) { return fillIn("{0:0#}", slot + 1); }
