/*
 * Fills one cell of a character's training list from the skill table and hands a tap on it to the
 * popup that raises the skill. UpdateSlot picks the row that OnClick_Slot relies on, and the popup
 * calls ShowEffect when its request has succeeded.
 */
#include "lobby/characters/skills/UISkillLevelUpListSlot.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/characters/skills/UICharInfoTabSkillPanel.h"
#include "lobby/characters/skills/UISkillPassvieLeveUpPopup.h"

REGISTER_CLASS(UISkillLevelUpListSlot)

void UISkillLevelUpListSlot::UpdateSlot(const CharData& character) {
  row_ = GameSupport::SkillToRaiseAt(character.TableID, kSkillSlot);
  // A place without a skill hides the whole cell, and the null row_ also stops OnClick_Slot.
  SetActive(row_ != nullptr);
  if (!row_) return;
  HideEffect();
  if (kSkillPolishBtn) kSkillPolishBtn->setNormalSprite(row_->Icon.empty() ? row_->Effect : row_->Icon);
  const auto learned = GameSupport::LearnedSkill(character, row_->ID);
  FLocalizeString::SetLabel(kNameLabel, row_->Name);
  FLocalizeString::SetLabel(kLevelLabel, eTEXTID::LEVEL_TEXT, learned ? learned->SkillLevel : 0);
  const auto* cost = GameSupport::SkillCost(character, *row_);
  // Without a cost row the hint stays off, whatever the character owns.
  Utility::SetActive(kGet, cost && GameSupport::CanPaySkill(character, *cost));
}

void UISkillLevelUpListSlot::OnClick_Slot() {
  if (!row_) return;
  auto* page = ParentGO ? ParentGO->get<UICharInfoTabSkillPanel>() : nullptr;
  if (page) page->HideSkillLevelUpEffectWithSlot();
  UISkillPassvieLeveUpPopup::Open(*this);
}

void UISkillLevelUpListSlot::ShowEffect() {
  if (kLevelLabel)
    restart("effect",
            Celebrate({"prf_fx_ui_character_skill_levelup", 10, {0, 30, 0}}, kLevelLabel->object()));
}
