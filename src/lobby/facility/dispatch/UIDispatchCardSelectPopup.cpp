/*
 * Offers cards for one position of a dispatch and puts the picked one there. Show calls SetUnit
 * before the popup becomes active, because Offer and Placed read the dispatch and position that it
 * stores. Both buttons end in Place, which changes the shared dispatch, redraws the panel and
 * closes the popup.
 */
#include "lobby/facility/dispatch/UIDispatchCardSelectPopup.h"

#include "lobby/facility/dispatch/UICardDispatchUnit.h"
#include "lobby/shell/LobbyUIManager.h"
#include "rules/dispatches.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIDispatchCardSelectPopup)
SCREEN_LAYOUT(UIDispatchCardSelectPopup, {.scenes = {"Lobby"},
                                          .values = {{"Type", "Popup"}},
                                          .rows = {{"_ItemListInstance", "UIItemListSlot"}}})

void DispatchCardSelectPopup::Show(const UICardDispatchUnit& unit) {
  LobbyUIManager* lobby = LobbyUIManager::Instance();
  auto* popup = lobby ? lobby->GetUI<UIDispatchCardSelectPopup>("DispatchCardSelectPopup") : nullptr;
  if (!popup) return;
  popup->SetUnit(unit);
  popup->SetUIActive(true, true);
}

void UIDispatchCardSelectPopup::SetUnit(const UICardDispatchUnit& unit) {
  dispatch_ = unit.DispatchData();
  position_ = unit.Index;
}

// --- Who could go

int64_t UIDispatchCardSelectPopup::Placed() const {
  const auto card = dispatch_ ? GameSupport::GetDispatchCard(*dispatch_, position_) : nullptr;
  return card ? card->CardUID : kNothing;
}

std::vector<int64_t> UIDispatchCardSelectPopup::Offer() {
  std::vector<int64_t> cards;
  if (!dispatch_) return cards;
  for (const auto& card : GameSupport::GetDispatchCandidates(*dispatch_, position_))
    cards.push_back(card->CardUID);
  // The card already there goes first: candidates 7 and 9 with 4 placed give 4, 7, 9. Without
  // candidates the offer stays empty, even if a card is placed.
  if (const int64_t placed = Placed(); !cards.empty() && placed != kNothing)
    cards.insert(cards.begin(), placed);
  return cards;
}

bool UIDispatchCardSelectPopup::IsOwned(int64_t uid) const { return account().GetCardData(uid) != nullptr; }

void UIDispatchCardSelectPopup::Fill(UIItemListSlot& cell, int32_t index, int64_t uid) {
  cell.UpdateSlot(UIItemListSlot::ePosType::DispatchCard_SelectList, index, account().GetCardData(uid));
}

void UIDispatchCardSelectPopup::ShowPick() {
  // Picking the card that is already placed offers to remove it; another pick offers the change,
  // so the two buttons don't show together.
  const bool isPicked = Pick() != kNothing, isHere = isPicked && Pick() == Placed();
  setActive(kChangeBtn, isPicked && !isHere);
  setActive(kRemoveBtn, isHere);
}

// --- Who goes

void UIDispatchCardSelectPopup::OnClick_ChangeBtn() { Place(Pick()); }
void UIDispatchCardSelectPopup::OnClick_RemoveBtn() { Place(kNothing); }

void UIDispatchCardSelectPopup::Place(int64_t uid) {
  // The test is on Pick() and not on uid, because OnClick_RemoveBtn passes kNothing on purpose: no
  // card is then found, and the position is emptied.
  if (!dispatch_ || Pick() == kNothing) return;
  GameSupport::SetDispatchCard(*dispatch_, position_, account().GetCardData(uid));
  LobbyUIManager::Instance()->Renewal("CardDispatchPanel");
  OnClickClose();
}
