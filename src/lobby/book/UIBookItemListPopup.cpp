/*
 * Shows one group of the book as a grid, padded with empty places. InitComponent reads the group
 * from UIValue on each showing, so the caller has to set BookItemListType before it opens the
 * popup. rows_ then holds the entries followed by nulls, which the cells draw as empty places;
 * Renewal only counts what is owned and refreshes the cells.
 */
#include "lobby/book/UIBookItemListPopup.h"

#include "core/FLocalizeString.h"
#include "lobby/book/UIBookListSlot.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIBookItemListPopup)
SCREEN_LAYOUT(UIBookItemListPopup, {.scenes = {"Lobby"},
                                    .values = {{"Type", "Popup"}},
                                    .rows = {{"_ItemListInstance", "UIBookListSlot"}}})

void UIBookItemListPopup::onCreated() {
  Super::onCreated();
  if (!ItemListInstance) return;
  ItemListInstance->EventUpdate = {this, &UIBookItemListPopup::UpdateItemListSlot};
  ItemListInstance->EventGetItemCount = {this, &UIBookItemListPopup::GetItemElementCount};
}

void UIBookItemListPopup::onShown() {
  InitComponent();
  Super::onShown();
}

size_t UIBookItemListPopup::PlacesFor(size_t entries) {
  constexpr size_t kLine = 8, kWindow = 32;
  // Fewer than 32 entries aim for 32 places, more for the next multiple of 8: 33 becomes 40.
  const size_t whole = entries < kWindow ? kWindow : (entries + kLine - 1) / kLine * kLine;
  // Only a gap of less than one line is filled: 30 entries get 32 places, but 24 stay 24, as 8
  // would be missing.
  return whole - entries < kLine ? whole : entries;
}

void UIBookItemListPopup::InitComponent() {
  group_ = static_cast<eBookGroup>(UIValue::Instance()->GetValue<EParamType::BookItemListType>().value_or(0));
  rows_ = BookRowsOf(group_);
  FLocalizeString::SetLabel(kTitleLabel, kBookTitle + toNumber(group_));
  // Has to come before the resize, or the empty places would count as entries.
  FLocalizeString::SetLabel(kHaveLimitedLabel, "/{0:#,##0}", static_cast<int32_t>(rows_.size()));
  rows_.resize(PlacesFor(rows_.size()));
  if (!ItemListInstance) return;
  ItemListInstance->UpdateList();
  ItemListInstance->ScrollPositionSet();
}

void UIBookItemListPopup::Renewal(bool bChildren) {
  Super::Renewal(bChildren);
  // Only these three groups have a book list in the account that is counted here; another group
  // shows 0.
  const size_t owned = group_ == eBookGroup::Weapon      ? account().WeaponBookList.size()
                       : group_ == eBookGroup::Supporter ? account().CardBookList.size()
                       : group_ == eBookGroup::Monster   ? account().MonsterBookList.size()
                                                         : 0;
  FLocalizeString::SetLabel(kHaveLabel, "{0:#,##0}", static_cast<int32_t>(owned));
  if (ItemListInstance) ItemListInstance->RefreshNotMove();
}

void UIBookItemListPopup::UpdateItemListSlot(int32_t index, SceneObject* cell) {
  auto* slot = cell->get<UIBookListSlot>();
  if (!slot) return;
  slot->ParentGO = object();
  const auto place = static_cast<size_t>(index);
  slot->UpdateSlot(index, place < rows_.size() ? rows_[place] : nullptr);
}

void UIBookItemListPopup::OnClickClose() {
  RenewBookCover();
  Super::OnClickClose();
}
