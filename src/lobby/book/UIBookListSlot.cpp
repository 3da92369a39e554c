/*
 * Draws one cell of the book's lists and opens the page of its entry. UpdateSlot clears the cell,
 * lets ShowThing find the weapon, card or monster in its table, and then adds the marks from the
 * player's book entry. A click opens the page, and its answer takes the new mark away if the cell
 * still holds the same row.
 */
#include "lobby/book/UIBookListSlot.h"

#include "core/FLocalizeString.h"
#include "engine/store/settings.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIBookListSlot)

static eBookGroup groupOf(const BookRow& row) { return static_cast<eBookGroup>(row.Group); }

void UIBookListSlot::UpdateSlot(int32_t index, const BookRow* tabledata) {
  index_ = index;
  tabledata_ = tabledata;
  // A cell may have shown another entry before, so it is cleared first; the early return below
  // then leaves an empty place.
  setActive(kItemListSlot, false);
  setActive(kBGSpr, !tabledata);
  if (kBGSpr) kBGSpr->setSpriteName(tabledata ? "itembgSlot_bookitem" : "itembgSlot_binitem");
  FLocalizeString::SetLabel(kCountLabel, "");
  if (!tabledata || !kItemListSlot || !ShowThing()) return;

  UIItemListSlot& cell = *kItemListSlot;
  cell.SetActive(true);
  cell.SetCountLabel(FLocalizeString::Instance()->GetText(eTEXTID::NUMBER_TXT_NOW_NUM, tabledata->Num));
  const auto entry = FindBookEntry(groupOf(*tabledata), tabledata->ItemID);
  // New means that the player has the entry but NEW_CHK isn't set on it yet. Without an entry the
  // cell is dark and never new.
  cell.SetActiveNew(entry && !entry->IsOnFlag(eBookStateFlag::NEW_CHK));
  setActive(cell.kInactiveSpr, !entry);
  // Read after ShowThing has drawn the card. The notice needs grade 3 or higher, an entry at full
  // favor and a story mark still in the settings.
  const auto* card = cell.Thing().cardRow;
  const bool hasStory = card && card->Grade >= 3 && entry && entry->IsOnFlag(eBookStateFlag::MAX_FAVOR_LV) &&
                        settings::has(fillIn("NCardBook_Favor_{0}", card->ID));
  if (hasStory) cell.SetActiveNotice(true);
}

bool UIBookListSlot::ShowThing() {
  const auto draw = [this](const auto* row, auto... more) {
    if (row) kItemListSlot->UpdateSlot(UIItemListSlot::ePosType::Book, index_, row, more...);
    return row != nullptr;
  };
  const int32_t id = tabledata_->ItemID;
  switch (groupOf(*tabledata_)) {
    case eBookGroup::Weapon: return draw(Rows().FindWeapon(id));
    case eBookGroup::Supporter: return draw(Rows().FindCard(id), false);
    case eBookGroup::Monster: return draw(account().GameClientTable->FindBookMonster(id));
    default: return false;
  }
}

void UIBookListSlot::OnClick_Slot() {
  if (!tabledata_) return;
  // Kept for the answer, because tabledata_ can change before it arrives.
  const BookRow* seen = tabledata_;
  ShowBookPage(
      groupOf(*seen), seen->ItemID,
      {this, [this, seen](int32_t result, std::shared_ptr<PktMsgType>) { OnNetSetBookState(seen, result); }});
}

// By then the cell may show something else.
void UIBookListSlot::OnNetSetBookState(const BookRow* seen, int32_t result) {
  if (result == 0 && seen == tabledata_ && kItemListSlot) kItemListSlot->SetActiveNew(false);
}
