#pragma once
// UISkillUnit: a small badge of a skill: its plate, and the input that starts it. In battles SkillCard tells
// more.

#include "assets/tables/game_table.h"
#include "core/widgets/FSlot.h"
#include "engine/ui/sprite.h"

class UISkillUnit : public FUnit {
  CLASS(UISkillUnit, FUnit)

  Ref<Sprite> kTitleSpr;
  std::vector<Ref<SceneObject>> kCommands;  // one hint for each command
  FIELDS(kTitleSpr, kCommands)

  virtual void UpdateSlot(const ::GameTable::CharacterSkillPassive::Param& skill);
};
