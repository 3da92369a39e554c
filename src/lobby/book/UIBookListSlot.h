#pragma once
// UIBookListSlot: an entry of the book in its lists of weapons, cards and monsters. What the player never had
// is dark, but can be read about.

#include "core/widgets/FSlot.h"
#include "lobby/book/book_entries.h"
#include "lobby/inventory/UIItemListSlot.h"

class UIBookListSlot : public FSlot {
  CLASS(UIBookListSlot, FSlot)

  Ref<Sprite> kBGSpr;  // of a place without an entry
  Ref<Label> kCountLabel;
  Ref<UIItemListSlot> kItemListSlot;
  FIELDS(kBGSpr, kCountLabel, kItemListSlot)

  void UpdateSlot(int32_t index, const BookRow* tabledata);  // null: an empty place
  void OnClick_Slot();
  OPERATIONS(OnClick_Slot)

 private:
  bool ShowThing();  // false: the tables don't know it
  void OnNetSetBookState(const BookRow* seen, int32_t result);

  int32_t index_ = -1;
  const BookRow* tabledata_ = nullptr;
};
