#pragma once
// UIBookItemListPopup: all weapons, cards or monsters of the book; BookItemListType on the board says which.

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "lobby/book/book_entries.h"

class UIBookItemListPopup : public FComponent {
  CLASS(UIBookItemListPopup, FComponent)

  Ref<Label> kTitleLabel;
  Ref<FList> ItemListInstance;
  Ref<Label> kHaveLabel, kHaveLimitedLabel;  // so many of all
  FIELDS(kTitleLabel, (ItemListInstance, "_ItemListInstance"), kHaveLabel, kHaveLimitedLabel)

  void OnClick_BackBtn() { OnClickClose(); }
  OPERATIONS(OnClick_BackBtn)

  static size_t PlacesFor(size_t entries);  // empty ones make the last line whole

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void OnClickClose() override;
  void onCreated() override;
  void onShown() override;

 private:
  int32_t GetItemElementCount() { return static_cast<int32_t>(rows_.size()); }
  void UpdateItemListSlot(int32_t index, SceneObject* cell);

  eBookGroup group_ = eBookGroup::None;
  std::vector<const BookRow*> rows_;  // null for empty places
};
