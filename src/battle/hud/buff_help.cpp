/*
 * Sorts the rows of the help table into two groups and shows each in its own list. onCreated
 * connects the lists to their callbacks once; each Renewal then rebuilds the groups and makes the
 * lists ask for counts and cells again.
 */
#include "battle/hud/buff_help.h"

#include "core/FLocalizeString.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIBuffDebuffSlotSlot)
REGISTER_CLASS(UIGameBuffDebuffinfoPopup)
SCREEN_LAYOUT(UIGameBuffDebuffinfoPopup, {.scenes = {"Stage"}, .values = {{"Type", "Popup"}}})

void UIBuffDebuffSlotSlot::UpdateSlot(const sheets::HelpBuffDebuff::Param& row) {
  if (kicoTex) kicoTex->setSpriteName(row.Icon);
  if (kDescLabel) FLocalizeString::SetLabel(kDescLabel, row.Desc);
}

void UIGameBuffDebuffinfoPopup::onCreated() {
  Super::onCreated();
  if (_BuffListInstance) {
    _BuffListInstance->EventUpdate = {this, &UIGameBuffDebuffinfoPopup::_UpdateBuffListSlot};
    _BuffListInstance->EventGetItemCount = {this, &UIGameBuffDebuffinfoPopup::_GetBuffElementCount};
  }
  if (_DebuffListListInstance) {
    _DebuffListListInstance->EventUpdate = {this, &UIGameBuffDebuffinfoPopup::_UpdateDebuffListListSlot};
    _DebuffListListInstance->EventGetItemCount = {this, &UIGameBuffDebuffinfoPopup::_GetDebuffElementCount};
  }
}

void UIGameBuffDebuffinfoPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  // Both groups are cleared right after the table is replaced, since their pointers lead into the
  // old one. Without a table both lists are empty.
  table_ = account().GameClientTable;
  buffs_.clear();
  debuffs_.clear();
  if (table_)
    for (const auto& row : table_->HelpBuffDebuffs) (row.BuffType == 1 ? buffs_ : debuffs_).push_back(&row);
  for (FList* list : {_BuffListInstance.get(), _DebuffListListInstance.get()})
    if (list) list->UpdateList();
}

void UIGameBuffDebuffinfoPopup::Fill(const Rows& rows, int32_t index, SceneObject* cell) {
  auto* slot = cell ? cell->get<UIBuffDebuffSlotSlot>() : nullptr;
  // An index outside the rows, or a cell without the right component, is skipped.
  if (slot && index >= 0 && index < std::ssize(rows)) slot->UpdateSlot(*rows[static_cast<size_t>(index)]);
}
