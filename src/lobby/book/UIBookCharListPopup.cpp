/*
 * Lists the heroes that pass a filter and shows them in one of two lists with different cells.
 * SetFilterChar rebuilds rows_, and both lists read their count and cells from it, so a change to
 * rows_ must be followed by a refresh, which Renewal(true) does. The filter outlives closing:
 * onShown applies it again unless SetCharDefaultFilter has cleared it.
 */
#include "lobby/book/UIBookCharListPopup.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/book/book_entries.h"
#include "lobby/characters/list/UICharListSlot.h"
#include "lobby/characters/list/character_order.h"
#include "lobby/shell/LobbyUIManager.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIBookCharListPopup)
SCREEN_LAYOUT(UIBookCharListPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

void UIBookCharListPopup::onCreated() {
  Super::onCreated();
  // Both lists get the same handlers, so index 5 means the same hero in either. A layout may lack
  // one of them.
  for (FList* list : {CharListInstance.get(), SmallCharSlotList.get()}) {
    if (!list) continue;
    list->EventUpdate = {this, &UIBookCharListPopup::UpdateCharListSlot};
    list->EventGetItemCount = {this, &UIBookCharListPopup::GetCharElementCount};
  }
  layouts_ = {CharListInstance, SmallCharSlotList, "BookCharList_Alignment"};
  if (ToggleAlignment) ToggleAlignment->EventCallBack = {this, &UIBookCharListPopup::OnToggleAlignment};
}

void UIBookCharListPopup::onShown() {
  Utility::SetActive(kCharListNoneObj, false);
  SetFilterChar(filter_, false);
  layouts_.Open(ToggleAlignment);
  Super::onShown();
}

void UIBookCharListPopup::SetFilterChar(const CharacterFilter& filter, bool fromStart) {
  // The comparison needs the old filter_, so it comes before the assignment below. Reopening with
  // the same filter leaves the layouts as they are.
  if (fromStart && filter != filter_) layouts_.Rebuild();
  filter_ = filter;
  rows_ = OwnedCharactersFirst([&](const Row& row) { return filter_.Passes(row); });
  Renewal(true);
}

GameSupport::BagFilter UIBookCharListPopup::Filter() const {
  return {.types = static_cast<uint32_t>(filter_.types), .tribes = static_cast<uint32_t>(filter_.tribes)};
}

void UIBookCharListPopup::SetFilter(const GameSupport::BagFilter& filter) {
  SetFilterChar({static_cast<int32_t>(filter.types), static_cast<int32_t>(filter.tribes)}, true);
}

void UIBookCharListPopup::SetCharDefaultFilter() {
  // rows_ still holds the old choice after this; the next SetFilterChar, at the latest in onShown,
  // fills it anew.
  filter_ = {};
  layouts_.Rebuild();
}

void UIBookCharListPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  if (!bChildren) return;
  LobbyCharactersFirst(rows_);
  layouts_.Refresh();
  const auto count = [](size_t number) { return static_cast<int64_t>(number); };
  // Both numbers ignore the filter: heroes owned, and heroes in the whole table. Only the object
  // for an empty list follows rows_.
  FLocalizeString::SetLabel(kHaveLabel, "{0:#,##0}", count(account().CharList.size()));
  FLocalizeString::SetLabel(kHaveLimitedLabel, "/{0:#,##0}", count(Rows().Characters.rows().size()));
  Utility::SetActive(kCharListNoneObj, rows_.empty());
}

void UIBookCharListPopup::UpdateCharListSlot(int32_t index, SceneObject* cell) {
  auto* character = cell->getInChildren<UICharListSlot>();  // small ones lie in a cell of their own
  if (!character) return;
  character->ParentGO = object();
  const auto place = static_cast<size_t>(index);
  character->UpdateSlot(UICharListSlot::ePos::BookCharList, index,
                        place < rows_.size() ? rows_[place] : nullptr);
}

void UIBookCharListPopup::OnClick_FilterBtn() {
  UIValue::Instance()->SetValue<EParamType::FilterOpenUI>("BookCharListPopup");
  LobbyUIManager::Instance()->ShowUI("ItemFilterPopup");
}

void UIBookCharListPopup::OnClickClose() {
  RenewBookCover();
  Super::OnClickClose();
}
