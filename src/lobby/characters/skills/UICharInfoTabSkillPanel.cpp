/*
 * Fills the skill tab of the character panel: the equipped skills, the cells for training, and
 * marks where something can be learned. The character comes from the UICharInfoPanel above it and
 * is fetched anew at each Renewal; without one the cells are left alone.
 */
#include "lobby/characters/skills/UICharInfoTabSkillPanel.h"

#include "core/util/scene_objects.h"
#include "lobby/characters/info/UICharInfoPanel.h"
#include "lobby/characters/info/dressed_for_home.h"
#include "lobby/characters/training_yard.h"
#include "lobby/shell/LobbyUIManager.h"
#include "rules/character_growth.h"

REGISTER_CLASS(UICharInfoTabSkillPanel)
SCREEN_LAYOUT(UICharInfoTabSkillPanel, {.values = {{"Type", "Tab"}}})

void UICharInfoTabSkillPanel::onShown() {
  // The character is dressed and the black scene put away before the base class shows the tab.
  InitComponent();
  Super::onShown();
}

void UICharInfoTabSkillPanel::InitComponent() {
  DressForHome();
  if (const LobbyUIManager* lobby = LobbyUIManager::Instance()) Utility::SetActive(lobby->kBlackScene, false);
}

void UICharInfoTabSkillPanel::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  const auto* panel = object()->getInParents<UICharInfoPanel>();
  chardata_ = panel ? panel->CharData() : nullptr;
  if (!chardata_) return;
  ShowEquippedSkills(kSkillListSlotList, UISkillListSlot::ePOS::EQUIPED, chardata_, object());
  for (UISkillLevelUpListSlot* cell : kSkillLevelUpList) {
    if (!cell) continue;
    // Set before the cell is filled, so that it knows its owner.
    cell->ParentGO = object();
    cell->UpdateSlot(*chardata_);
  }
  // One answer for the whole character: each mark is lit by it unless its own slot is locked.
  const bool canLearn = GameSupport::IsCharSkillUp(*chardata_, true);
  // The two lists may differ in length; only pairs are handled, so 4 marks and 3 slots give 3
  // steps.
  for (size_t i = 0; i < std::min(kNoticeList.size(), kSkillListSlotList.size()); ++i)
    setActive(kNoticeList[i], canLearn && kSkillListSlotList[i] && !kSkillListSlotList[i]->IsLocked());
}

void UICharInfoTabSkillPanel::HideSkillLevelUpEffectWithSlot() {
  for (UISkillLevelUpListSlot* cell : kSkillLevelUpList)
    if (cell) cell->HideEffect();
}

void UICharInfoTabSkillPanel::OnClick_TrainingBtn() {
  if (chardata_) EnterTrainingYard(chardata_->TableID, "CharInfoTabSkillPanel");
}
