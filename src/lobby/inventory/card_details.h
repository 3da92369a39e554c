#pragma once
// What several screens tell about a card: the skill that works in the first place, and the one for all
// places.

#include "core/prelude.h"
#include "engine/ui/label.h"
#include "state/records/equipment.h"

// The widgets of a screen for it. It may lack any of them.
struct CardSkillWidgets {
  SceneObject* group = nullptr;  // hidden for a card without such a skill
  Label* name = nullptr;
  Label* level = nullptr;    // stands behind the name
  Label* seconds = nullptr;  // until it can be used again
  Label* description = nullptr;
};
void ShowMainSkill(const CardData* card, const CardSkillWidgets& widgets);
void ShowSubSkill(const CardData& card, const CardSkillWidgets& widgets);
