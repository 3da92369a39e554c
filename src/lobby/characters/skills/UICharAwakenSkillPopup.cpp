/*
 * Lists the shared awaken skills with their levels, and opens the popups that raise or reset them.
 * The level is read from the account at each fill, so a refresh is enough to show a change. A cell
 * saves the place of the list before it opens the level popup; that popup leaves the index of the
 * raised cell here, and the next Renewal uses both.
 */
#include "lobby/characters/skills/UICharAwakenSkillPopup.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/characters/skills/UIAwakenSkillLevelUpPopup.h"
#include "lobby/icons.h"
#include "lobby/shell/LobbyUIManager.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UICharAwakenSkillListSlot)
REGISTER_CLASS(UICharAwakenSkillPopup)
SCREEN_LAYOUT(UICharAwakenSkillPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

// --- What all its screens tell

int32_t awaken_skills::LevelOf(const AwakenSkillRow& skill) {
  // Skills that were not learned have no entry, which counts as level 0.
  const auto& learned = account().UserData->ListAwakenSkillData;
  const auto entry = firstOf(learned, &AwakenSkillInfo::TableId, skill.ID);
  return entry ? entry->Level : 0;
}

std::string awaken_skills::Effect(const AwakenSkillRow& skill, int32_t level) {
  return FLocalizeString::Instance()->GetText(skill.Desc, GameSupport::AwakenSkillValue(skill, level));
}

std::string awaken_skills::LevelText(const AwakenSkillRow& skill, int32_t level) {
  constexpr int32_t kNotLearned = 1634;
  // With MaxLevel 5, level 0 gives the text for not learned, 4 gives "Lv.4", and 5 or more gives
  // "MAX".
  if (level < 1) return FLocalizeString::Instance()->GetText(kNotLearned);
  return level < skill.MaxLevel ? fillIn("Lv.{0}", level) : "MAX";
}

void awaken_skills::ShowIcon(Picture* picture, const AwakenSkillRow& skill) {
  if (picture) picture->setTexture(GameSupport::LoadIcon(fillIn("Icon/CharAwakenSkill/{0}.png", skill.Icon)));
}

// --- A skill

void UICharAwakenSkillListSlot::UpdateSlot(int32_t index, const AwakenSkillRow& skill, bool isUpgrade) {
  // An upgrade turns the effect on. It is turned off only when the cell passes to another skill,
  // so that a second refresh with the same skill doesn't cut it short.
  if (isUpgrade || skill_ != &skill) setActive(PsUpgrade, isUpgrade);
  index_ = index;
  skill_ = &skill;
  const int32_t level = awaken_skills::LevelOf(skill);
  awaken_skills::ShowIcon(TexIcon, skill);
  FLocalizeString::SetLabel(LbName, skill.Name);
  // A skill that was not learned is described by the effect of its first level.
  FLocalizeString::SetLabel(LbDesc, awaken_skills::Effect(skill, std::max(level, 1)));
  FLocalizeString::SetLabel(LbLevel, awaken_skills::LevelText(skill, level));
}

void UICharAwakenSkillListSlot::OnBtnClick() {
  if (!skill_) return;
  if (awaken_skills::LevelOf(*skill_) >= skill_->MaxLevel)
    return MessageToastPopup::Show(eTEXTID::IS_AT_BEST);
  auto* popup = LobbyUIManager::Instance()->GetUI<UIAwakenSkillLevelUpPopup>("AwakenSkillLevelUpPopup");
  if (!popup) return;
  // Saved before the level popup opens, as its success renews the list. Without a ParentGO the
  // popup still opens, but the place is not kept.
  if (auto* list = ParentGO ? ParentGO->get<UICharAwakenSkillPopup>() : nullptr) list->SaveListFocus();
  // Comes before the popup is shown, because its Renewal shows no skill until one is set.
  popup->Set(index_, *skill_);
  popup->SetUIActive(true, true);
}

// --- All of them

void UICharAwakenSkillPopup::onCreated() {
  Super::onCreated();
  if (!SkillSlotList) return;
  // The list gets both callbacks before it is set up, as it asks through them for the count and
  // the cells.
  SkillSlotList->EventUpdate = {this, &UICharAwakenSkillPopup::UpdateAwakenSkillListSlot};
  SkillSlotList->EventGetItemCount = {this, &UICharAwakenSkillPopup::GetAwakenSkillElementCount};
  SkillSlotList->InitBottomFixing();
}

void UICharAwakenSkillPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (SkillSlotList) SkillSlotList->UpdateList();
  // Comes after UpdateList, so that the place is restored in the refreshed list. The flag is
  // cleared at once and serves a single refresh; it is set only where a list exists, which makes
  // the call valid.
  if (std::exchange(isFocusSaved_, false)) SkillSlotList->LoadSavedFocus();
  Utility::SetActive(DisableResetObj, !account().UserData->HasAwakenSkill());
}

void UICharAwakenSkillPopup::SaveListFocus() {
  if (!SkillSlotList) return;
  isFocusSaved_ = true;
  SkillSlotList->SaveCurrentFocus();
}

void UICharAwakenSkillPopup::UpdateAwakenSkillListSlot(int32_t index, SceneObject* cell) {
  auto* slot = cell->get<UICharAwakenSkillListSlot>();
  // Guards the row access below against an index outside the table.
  if (!slot || index < 0 || index >= GetAwakenSkillElementCount()) return;
  slot->ParentGO = object();
  const bool isUpgrade = index == UpgradeSlotIndex;
  slot->UpdateSlot(index, Rows().AwakeSkills[static_cast<size_t>(index)], isUpgrade);
  // Used up by the first fill, so scrolling back to the cell doesn't celebrate again.
  if (isUpgrade) UpgradeSlotIndex = -1;
}

void UICharAwakenSkillPopup::OnBtnReset() { LobbyUIManager::Instance()->ShowUI("CharAwakenSkillResetPopup"); }

void UICharAwakenSkillPopup::OnClickClose() {
  Super::OnClickClose();
  auto* top = LobbyUIManager::Instance()->GetUI<UITopPanel>("TopPanel");
  // Undoes the AWAKEN_SKILL state that the level popup gives the top panel.
  if (top) top->SetTopStatePlay(UITopPanel::eTOPSTATE::CHAR);
}
