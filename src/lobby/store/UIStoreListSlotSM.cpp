/*
 * Fills one small cell of the store from a display row and the store row it may point to.
 * UpdateSlot sets both row pointers first, since the helpers read them. It then lets ShowLimit and
 * ShowOwned take back the price it has just switched on, and calls SetTitleDesc last, so that a
 * name in the display row wins over the product's. MaxItemCount and OnClick_Slot work later from
 * the same two pointers.
 */
#include "lobby/store/UIStoreListSlotSM.h"

#include "core/FLocalizeString.h"
#include "core/localize_texture.h"
#include "core/util/scene_objects.h"
#include "lobby/store/store_cells.h"
#include "rules/rewards.h"
#include "rules/store_sales.h"
#include "rules/time_texts.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIStoreListSlotSM)

void UIStoreListSlotSM::UpdateSlot(const GameSupport::StoreDisplay& offer, UIItemListSlot::ePosType place,
                                   int32_t itemCount) {
  storedisplaytable_ = &offer;
  storetable_ = Rows().FindStore(offer.StoreID);
  Utility::SetActive(kLimitedObj, false);
  if (!offer.Icon.empty())
    GameSupport::LoadLocalizeTexture(kIconTex, "icon", "Icon/" + offer.Icon, offer.IconLocalize);
  // ShowThing reads storetable_ unchecked, so the test for a row has to stand before the call.
  // False brings back the picture.
  const bool isThing = storetable_ && ShowThing(place, itemCount);
  setActive(kItemListSlot, isThing);
  setActive(kIconTex, !isThing);
  setActive(kGoodsUnit, storetable_ != nullptr);
  FLocalizeString::SetLabel(kTitleLabel, "");
  if (storetable_) {
    FLocalizeString::SetLabel(kTitleLabel, NameOf(itemCount));
    if (kGoodsUnit) kGoodsUnit->InitGoodsUnit(*storetable_, nullptr, itemCount);
    ShowLimit();
  }
  ShowOwned();
  SetTitleDesc();
}

// The cell says how many there are, so a single thing needs no number.
std::string UIStoreListSlotSM::NameOf(int32_t itemCount) const {
  // Counts the whole purchase: 5 in a pack and 3 packs make 15. Only a total of exactly 1 of an
  // item takes the bare item name; larger totals get their name from GetProductName.
  const RewardData product{storetable_->ProductType, storetable_->ProductIndex,
                           storetable_->ProductValue * itemCount};
  const auto* item = product.Type == toNumber(eREWARDTYPE::ITEM) && product.Value == 1
                         ? Rows().FindItem(product.Index)
                         : nullptr;
  return item ? FLocalizeString::Instance()->GetText(item->Name) : GameSupport::GetProductName(product);
}

// True when the item cell was filled. A product type without a case, or an index without a row,
// gives false, and UpdateSlot shows the picture instead.
bool UIStoreListSlotSM::ShowThing(UIItemListSlot::ePosType place, int32_t itemCount) {
  if (!kItemListSlot) return false;
  kItemListSlot->ParentGO = object();
  const int32_t id = storetable_->ProductIndex;
  const auto show = [&](const auto* row, auto... more) {
    if (row) kItemListSlot->UpdateSlot(place, -1, row, more...);
    return row != nullptr;
  };
  // The argument, a call of show, runs before this body, so the count is written after the cell
  // was filled.
  const auto showMany = [&](bool isShown) {
    kItemListSlot->SetCountLabel(toText(storetable_->ProductValue * itemCount));
    return isShown;
  };
  switch (static_cast<eREWARDTYPE>(storetable_->ProductType)) {
    case eREWARDTYPE::WEAPON: return show(Rows().FindWeapon(id));
    case eREWARDTYPE::GEM: return show(Rows().FindGem(id));
    case eREWARDTYPE::CARD: return show(Rows().FindCard(id), false);
    case eREWARDTYPE::ITEM: return showMany(show(Rows().FindItem(id)));
    case eREWARDTYPE::USERMARK: return showMany(show(Rows().FindUserMark(id)));
    case eREWARDTYPE::BADGE: {
      const auto* option = Rows().FindBadgeOpt(id);
      // Index 0 is accepted without an option row, and UpdateSlot then gets a null option. Another
      // index without a row falls back to the picture.
      if (!option && id != 0) return false;
      kItemListSlot->UpdateSlot(place, -1, id, option);
      return showMany(true);
    }
    default: return false;
  }
}

static int64_t ownedOfPrice(const GameSupport::StoreOffer& offer) {
  switch (static_cast<eREWARDTYPE>(offer.PurchaseType)) {
    case eREWARDTYPE::GOODS:
      return account().UserData->GetGoods(static_cast<eGOODSTYPE>(offer.PurchaseIndex));
    case eREWARDTYPE::ITEM: return account().GetItemIDCount(offer.PurchaseIndex);
    default: return 0;
  }
}

static bool isLimited(const GameSupport::StoreOffer& offer) {
  const auto sale = GameSupport::SaleOf(offer.ID);
  return sale && sale->LimitType == toNumber(eStoreSaleKind::LimitCnt);
}

int32_t UIStoreListSlotSM::MaxItemCount() const {
  // A missing row or a price of zero or less ends in 0, which also keeps the division below from
  // dividing by zero.
  const int64_t price = storetable_ ? GameSupport::GetStorePrice(*storetable_, 1) : 0;
  if (price <= 0) return 0;
  // With 1050 owned and a price of 100 this gives 10; a limited offer with 3 left lowers it to 3.
  // The cap comes before the cast, so a huge balance cannot overflow int32_t.
  const int64_t affordable = std::min<int64_t>(ownedOfPrice(*storetable_) / price, INT32_MAX);
  const auto count = static_cast<int32_t>(affordable);
  return isLimited(*storetable_) ? std::min(count, GameSupport::GetLimitedCnt(storetable_->ID)) : count;
}

void UIStoreListSlotSM::ShowLimit() {
  if (!isLimited(*storetable_)) return;
  const int32_t left = GameSupport::GetLimitedCnt(storetable_->ID);
  // Hides the price that UpdateSlot has just shown when nothing is left; the label then says sold
  // out.
  setActive(kGoodsUnit, left > 0);
  Utility::SetActive(kLimitedObj, true);
  FLocalizeString::SetLabel(kLimitedLabel, left > 0 ? eTEXTID::STOCK_LEFT : eTEXTID::SOLD_OUT, left);
}

// A mark is bought once, a membership again when it ends soon.
std::string UIStoreListSlotSM::OwnedText() const {
  constexpr int32_t kYours = 1071043;
  if (!storetable_) return "";
  if (storetable_->ProductType == toNumber(eREWARDTYPE::USERMARK))
    return account().IsUserMark(storetable_->ProductIndex) ? FLocalizeString::Instance()->GetText(kYours)
                                                           : "";
  // Other products count as owned while they run; no end time means that the offer can be bought.
  const DateTime end = GameSupport::GetRunningUntil(*storetable_);
  return end.isNone() ? "" : GameSupport::GetEndTime(end);
}

void UIStoreListSlotSM::ShowOwned() {
  const std::string text = OwnedText();
  setActive(kOwnedLabel, !text.empty());
  if (text.empty()) return;
  // Has to run after UpdateSlot has switched the price on, or price and owned text would show
  // together.
  setActive(kGoodsUnit, false);
  FLocalizeString::SetLabel(kOwnedLabel, text);
}

void UIStoreListSlotSM::SetTitleDesc() {
  const GameSupport::StoreDisplay& offer = *storedisplaytable_;
  // A name of 0 keeps the title made from the store row, or the blank one when there is no row.
  if (offer.Name != 0) FLocalizeString::SetLabel(kTitleLabel, offer.Name);
  FLocalizeString::SetLabel(
      kDescLabel, offer.Description != 0 ? FLocalizeString::Instance()->GetText(offer.Description) : "");
  setActive(kCountLabel, offer.Count != 0);
  FLocalizeString::SetLabel(kCountLabel, eTEXTID::STACK_COUNT_TXT, offer.Count);
}

void UIStoreListSlotSM::OnClick_Slot() {
  StoreCellHost* host = StoreCellHost::Of(ParentGO);
  // Uses the same text as ShowOwned, so a cell that shows itself as owned does not answer a touch.
  if (host && storedisplaytable_ && OwnedText().empty()) host->OnClickSlot(*storedisplaytable_);
}
