#pragma once
// UISkillLevelUpListSlot: something that the character trains, and how far it has come.

#include "engine/ui/button.h"
#include "lobby/characters/skills/SkillCell.h"

class UISkillLevelUpListSlot : public SkillCell {
  CLASS(UISkillLevelUpListSlot, SkillCell)

  Ref<Button> kSkillPolishBtn;  // its target shows the sign
  Ref<Label> kNameLabel, kLevelLabel;
  Ref<SceneObject> kGet;   // the next level can be had now
  int32_t kSkillSlot = 0;  // the place of its skill, from 1
  FIELDS(kSkillPolishBtn, kNameLabel, kLevelLabel, kGet, kSkillSlot)

  void UpdateSlot(const CharData& character);
  void ShowEffect() override;

  void OnClick_Slot();
  OPERATIONS(OnClick_Slot)
};
