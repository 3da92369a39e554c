/*
 * Fills the slot of one kind of ticket with its two offers and hands presses on to the gacha
 * panel. UpdateSlot has to come first: it keeps the pair in datalist_, which the handlers read,
 * and while that is empty a press does nothing. Whether the wish can be paid is decided later, in
 * the panel's SendStoreDisplayID, which gets no more than the id of the display row.
 */
#include "lobby/store/gacha/UIGachaTicketListSlot.h"

#include "core/FLocalizeString.h"
#include "lobby/icons.h"
#include "lobby/store/gacha/UIGachaDetailPopup.h"
#include "lobby/store/gacha/UIGachaPanel.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIGachaTicketListSlot)

void UIGachaTicketListSlot::UpdateSlot(const GachaOffer& one, const GachaOffer& many) {
  datalist_ = {one, many};
  if (kBasicSpr && one.display) kBasicSpr->setSpriteName(one.display->Icon);
  FLocalizeString::SetLabel(kGachaTicketDescLabel, one.display ? one.display->Description : 0);
  const auto* item = one ? Rows().FindItem(one.store->PurchaseIndex) : nullptr;
  FLocalizeString::SetLabel(kGoodsTextLabel, eTEXTID::OWNED_TEXT,
                            item ? account().GetItemIDCount(item->ID) : 0);
  if (kTicketTex) kTicketTex->setTexture(item ? GameSupport::LoadIcon("Icon/Item/" + item->Icon) : nullptr);
  for (size_t i = 0; i < kGachaTicketBtnList.size(); ++i) InitBtn(i);
}

void UIGachaTicketListSlot::InitBtn(size_t index) {
  // GetTicketOffers makes sure of the first offer of a pair alone, so the second may be empty
  // here.
  if (index >= datalist_.size() || !datalist_[index]) return;
  const GachaOffer::Store& store = *datalist_[index].store;
  const GachaTicketButton& button = kGachaTicketBtnList[index];
  FLocalizeString::SetLabel(button.kNoLabel, toText(store.ProductValue));
  FLocalizeString::SetLabel(button.kTextLabel, eTEXTID::WISHES_TEXT);
  // At a price of 10, nine tickets show the sprite and ten hide it. An offer that isn't paid in
  // items shows it whatever the player owns.
  setActive(button.kDisabledSpr, store.PurchaseType != toNumber(eREWARDTYPE::ITEM) ||
                                     account().GetItemIDCount(store.PurchaseIndex) < store.PurchaseValue);
}

void UIGachaTicketListSlot::OnClick_GachaBtnUnit(int32_t index) {
  auto* panel = ParentGO ? ParentGO->get<UIGachaPanel>() : nullptr;
  if (!panel || index < 0 || index >= std::ssize(kGachaTicketBtnList) || index >= std::ssize(datalist_))
    return;
  if (const auto* display = datalist_[static_cast<size_t>(index)].display)
    panel->SendStoreDisplayID(display->ID);
}

void UIGachaTicketListSlot::OnClick_PercentageBtn() {
  if (datalist_[0].display) UIGachaDetailPopup::Open(datalist_[0].display->StoreID);
}
