/*
 * Fills one cell of the list of skills to choose from and passes a tap on to the popup that owns
 * the list. UpdateSlot takes the look from the character and asks the popup which skill is chosen,
 * so the cell has to be updated when either changes.
 */
#include "lobby/characters/skills/UISkillSeleteListSlot.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/characters/skills/UICharSkillSeletePopup.h"

REGISTER_CLASS(UISkillSeleteListSlot)

void UISkillSeleteListSlot::UpdateSlot(const CharData& character) {
  row_ = GameSupport::SkillToChooseAt(character.TableID, kSkillSlot);
  SetActive(row_ != nullptr);
  if (!row_) return;
  ShowSkill(kNameSpr, kNameLabel, *row_);
  ShowSkillGroup(kTypeSpr, *row_);
  SkillMarks{kOpenOnList, kOpenOffList}.Show(*row_, character);

  // The position in EquipSkill is the place itself: found at index 2, the skill is labelled "03".
  const auto place = std::ranges::find(character.EquipSkill, row_->ID);
  Utility::SetActive(kSlot, place != character.EquipSkill.end());
  FLocalizeString::SetLabel(kNumberLabel,
                            SkillSlotNumber(static_cast<int32_t>(place - character.EquipSkill.begin())));

  // A learned skill gets no cost, and so shows neither the lock nor the sign that it can be
  // learned.
  const auto* cost =
      GameSupport::LearnedSkill(character, row_->ID) ? nullptr : GameSupport::SkillCost(character, *row_);
  const bool isTooEarly = cost && character.Level < cost->LimitLevel;
  Utility::SetActive(kLock, isTooEarly);
  if (isTooEarly) FLocalizeString::SetLabel(kLockLevelLabel, eTEXTID::LEVEL_TEXT, cost->LimitLevel);
  Utility::SetActive(kGet, cost && !isTooEarly);

  const auto* popup = ParentGO ? ParentGO->get<UICharSkillSeletePopup>() : nullptr;
  setActive(kSelSpr, popup && popup->SeleteSkillID() == row_->ID);
}

void UISkillSeleteListSlot::OnClick_Slot() {
  auto* popup = ParentGO ? ParentGO->get<UICharSkillSeletePopup>() : nullptr;
  if (popup && row_) popup->SetSeleteSkill(row_->ID, this);
}

void UISkillSeleteListSlot::ShowEffect() {
  restart("effect", Celebrate({"prf_fx_ui_skillslot_name_activate", 11, {}}, object()));
}
