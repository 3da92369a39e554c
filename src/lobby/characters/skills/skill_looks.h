#pragma once
// How skills look on screens: a sign, a name, the group that excludes others, and the cards that improve
// them. A screen may lack any of the widgets.

#include <span>

#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "rules/character_skills.h"

void ShowSkill(Sprite* sign, Label* name, const GameSupport::SkillRow& skill);
void ShowSkillGroup(Sprite* mark, const GameSupport::SkillRow& skill);

// A mark for each condition: in light while it is met. `cards` are those of a character of somebody else.
struct SkillMarks {
  std::span<const Ref<Sprite>> met, missed;

  static std::string Name(const GameSupport::SkillRow& condition, bool isMet);
  void Hide() const;
  void Show(const GameSupport::SkillRow& skill, const CharData& character,
            const SharedList<CardData>* cards = nullptr) const;
};

std::string SkillSlotNumber(int32_t slot);  // "01" for the first
