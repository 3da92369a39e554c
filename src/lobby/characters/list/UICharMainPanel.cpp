/*
 * Lists the characters that pass a filter and feeds them to two lists, one with large cells and
 * one with small. SetFilterChar builds rows_, Renewal moves the lobby's characters to the front
 * and refreshes the layouts, and the lists then call back for the count and for each cell. Both
 * callbacks read rows_, so it must be complete and in order before the layouts are refreshed.
 */
#include "lobby/characters/list/UICharMainPanel.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/characters/list/UICharListSlot.h"
#include "lobby/characters/list/character_order.h"
#include "lobby/inventory/teams/UICardFormationPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "rules/account_growth.h"
#include "rules/collection_bonuses.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UICharMainPanel)
SCREEN_LAYOUT(UICharMainPanel, {.scenes = {"Lobby"}})

// --- Who is listed

bool CharacterFilter::Passes(const GameTable::Character::Param& row) const {
  // Type n is bit n - 1: with bits 5 (binary 101), types 1 and 3 pass and type 2 doesn't. The mask
  // of 31 keeps the shift within 32 bits. kAll is tested first because its top bit is clear, so
  // type 0, which lands on bit 31, would fail otherwise.
  const auto has = [](int32_t bits, int32_t type) {
    return bits == kAll || static_cast<uint32_t>(bits) >> (static_cast<uint32_t>(type - 1) & 31) & 1;
  };
  return has(types, row.Type) && has(tribes, row.MonType);
}

void UICharMainPanel::SetFilterChar(const CharacterFilter& filter, bool fromStart) {
  // The comparison has to precede the assignment below; a filter equal to the current one causes
  // no rebuild.
  if (fromStart && filter != filter_) layouts_.Rebuild();
  filter_ = filter;
  rows_ = OwnedCharactersFirst([&](const Row& row) { return filter_.Passes(row); });
  Renewal(true);
}

GameSupport::BagFilter UICharMainPanel::Filter() const {
  return {.types = static_cast<uint32_t>(filter_.types), .tribes = static_cast<uint32_t>(filter_.tribes)};
}

void UICharMainPanel::SetFilter(const GameSupport::BagFilter& filter) {
  SetFilterChar({static_cast<int32_t>(filter.types), static_cast<int32_t>(filter.tribes)}, true);
}

void UICharMainPanel::SetCharDefaultFilter() {
  // Leaves rows_ as it is; the list follows at the next SetFilterChar, which onShown calls.
  filter_ = {};
  layouts_.Rebuild();
}

// --- The lists

void UICharMainPanel::onCreated() {
  Super::onCreated();
  layouts_ = {CharListInstance, SmallCharSlotList, "CharMainPanel_Alignment"};
  // Both lists share the same callbacks, so a change of cell size shows the same rows. The
  // template may lack either list.
  for (FList* list : {CharListInstance.get(), SmallCharSlotList.get()}) {
    if (!list) continue;
    list->EventUpdate = {this, &UICharMainPanel::UpdateCharListSlot};
    list->EventGetItemCount = {this, &UICharMainPanel::GetCharElementCount};
  }
  if (ToggleAlignment) ToggleAlignment->EventCallBack = {this, &UICharMainPanel::OnToggleAlignment};
}

void UICharMainPanel::UpdateCharListSlot(int32_t index, SceneObject* cell) {
  auto* character = cell->getInChildren<UICharListSlot>();  // small ones lie in a cell of their own
  if (!character) return;
  // UpdateSlot looks for its host through ParentGO, so this has to be set first.
  character->ParentGO = object();
  const bool isThere = index >= 0 && index < std::ssize(rows_);
  character->UpdateSlot(UICharListSlot::ePos::Main, index,
                        isThere ? rows_[static_cast<size_t>(index)] : nullptr);
}

bool UICharMainPanel::OnToggleAlignment(int32_t nSelect, SelectEvent type) {
  return layouts_.Choose(nSelect, type);
}

// --- The panel

void UICharMainPanel::onShown() {
  Utility::SetActive(kCharListNoneObj, false);
  // Passing the current filter again lists everybody anew, as ownership may have changed while the
  // panel was hidden; false keeps the layouts from being rebuilt.
  SetFilterChar(filter_, false);
  layouts_.Open(ToggleAlignment);
  Super::onShown();
}

void UICharMainPanel::Renewal(bool bChildren) {
  constexpr int32_t kOwned = 1578;
  Super::Renewal(bChildren);
  if (!bChildren) return;
  // Can run at every renewal, because moving the same rows to the front again gives the same
  // order.
  LobbyCharactersFirst(rows_);
  layouts_.Refresh();
  const auto owned = static_cast<int32_t>(account().CharList.size());
  // Counts the whole account against the whole table, whatever the filter leaves out.
  FLocalizeString::SetLabel(kCharLabel, kOwned, owned, static_cast<int32_t>(Rows().Characters.rows().size()));
  // The third number is the difference: 120 with the bonus and 100 without it give 20.
  const int32_t with = GameSupport::GetMaxAP(true), without = GameSupport::GetMaxAP(false);
  FLocalizeString::SetLabel(kAPLabel, eTEXTID::MOST_ENERGY, with, without, with - without);
  // Kept for OnClick_CardTeamInfoBtn, which shows no tooltip when it is 0.
  formation_ = GameSupport::GetSelectCardFormationID();
  const auto* formation = formation_ != 0 ? Rows().FindCardFormation(formation_) : nullptr;
  FLocalizeString::SetLabel(kCardTeamInfoNameLabel, formation ? formation->Name : toNumber(eTEXTID::NO_TEAM));
  Utility::SetActive(kCharListNoneObj, rows_.empty());
}

// --- Buttons

void UICharMainPanel::OnClick_FilterBtn() {
  UIValue::Instance()->SetValue<EParamType::FilterOpenUI>("CharMainPanel");
  LobbyUIManager::Instance()->ShowUI("ItemFilterPopup");
}

void UICharMainPanel::OnBtnChangeMainChar() { LobbyUIManager::Instance()->ShowUI("MainCharSetPopup"); }

void UICharMainPanel::OnClick_CardTeamChangeBtn() { UICardFormationPopup::Open(eCharSelectFlag::USER_INFO); }

void UICharMainPanel::OnClick_CardTeamInfoBtn() {
  if (formation_ != 0) CardTeamToolTipPopup::Show(formation_, kCardTeamInfoObj, kCardTeamInfoPopupDir);
}
