/*
 * Draws one large store cell for a hero or a costume and passes presses on to whoever hosts it.
 * UpdateSlot first resets the cell, then either fills in price and ownership from the store row
 * or, if the offer has no such row, shows it as an announcement with dates. The order matters,
 * because the later steps hide or recolour parts that earlier ones have set. Presses go to the
 * StoreCellHost behind ParentGO, or open the book at the hero.
 */
#include "lobby/store/UIStoreListSlot.h"

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/localize_texture.h"
#include "core/util/scene_objects.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/store/store_cells.h"
#include "lobby/store/store_tabs.h"
#include "rules/account_growth.h"
#include "rules/time_texts.h"
#include "screens/UIValue.h"
#include "state/GameInfo.h"
#include "state/times.h"

REGISTER_CLASS(UIStoreListSlot)

void UIStoreListSlot::UpdateSlot(const GameSupport::StoreDisplay& offer, bool isBuyPopup) {
  storedisplaytable_ = &offer;
  storetable_ = Rows().FindStore(offer.StoreID);
  // A cell can be filled again with another offer, so marks, dates and the owned look of the last
  // one must go first.
  Reset();
  FLocalizeString::SetLabel(kTitleLabel, offer.Name);
  GameSupport::LoadLocalizeTexture(kIconTex, "icon", "Icon/" + offer.Icon, offer.IconLocalize);
  if (!storetable_) return ShowAnnouncement();

  // Has to come before ShowOwned, which hides the old price again for something the player already
  // has.
  ShowPrice();
  const int32_t product = storetable_->ProductIndex;
  if (storetable_->ProductType == toNumber(eREWARDTYPE::CHAR)) {
    ShowOwned(account().GetCharDataByTableID(product) != nullptr);
    ShowHero(isBuyPopup);
  } else if (storetable_->ProductType == toNumber(eREWARDTYPE::COSTUME) &&
             offer.Category == toNumber(eStoreCategory::COSTUME_SUB)) {
    // Costumes of other categories skip this and keep the look that Reset gave them, without an
    // owned state or mark.
    ShowOwned(account().HasCostume(product));
    setActive(kMarkIconSpr, !offer.MarkIcon.empty());
    if (kMarkIconSpr) kMarkIconSpr->setSpriteName(offer.MarkIcon);
  }
}

void UIStoreListSlot::Reset() {
  ShowOwned(false);
  if (kSaleValueLabel) Utility::SetActive(kSaleValueLabel->object()->parent(), false);
  setActive(kSaleMark, false);
  setActive(kMarkIconSpr, false);
  setActive(kBookBtn, false);
  for (SceneObject* part : {kOpen.get(), kLimitedDate.get(), kMaxAP.get()}) Utility::SetActive(part, false);
}

void UIStoreListSlot::ShowPrice() {
  const int64_t full = storetable_->PurchaseValue, price = GameSupport::GetStorePrice(*storetable_, 1);
  if (kGoodsUnit)
    kGoodsUnit->InitGoodsUnit(static_cast<eGOODSTYPE>(storetable_->PurchaseIndex), price, false, false);
  if (!kSaleValueLabel) return;
  // The full price shows just when it differs: 500 reduced to 400 shows both, while 500 at 500
  // hides the parent that holds the label.
  Utility::SetActive(kSaleValueLabel->object()->parent(), price < full);
  FLocalizeString::SetLabel(kSaleValueLabel, eTEXTID::GOODSTEXT_W, full);
}

void UIStoreListSlot::ShowHero(bool isBuyPopup) {
  const bool isMet = account().GetCharDataByTableID(storetable_->ProductIndex) != nullptr;
  // The book is offered for a hero the player doesn't have yet, if the offer names a CharacterID
  // and the cell sits in a store host.
  setActive(kBookBtn, !isMet && storedisplaytable_->CharacterID > 0 && StoreCellHost::Of(ParentGO));
  Utility::SetActive(kMaxAP, isBuyPopup);
  // With a maximum of 100 now and 5 added, the text receives 105, 100 and 5.
  const int32_t now = GameSupport::GetMaxAP(true), added = CurrentGameConfig().CharOpenAddAP;
  FLocalizeString::SetLabel(kMaxLabel, eTEXTID::MOST_ENERGY, now + added, now, added);
}

void UIStoreListSlot::ShowOwned(bool isOwned) {
  constexpr Color kGrey{0.45f, 0.45f, 0.45f, 1};
  for (const Component* part :
       {static_cast<Component*>(kBGSpr.get()), static_cast<Component*>(kTitleLabel.get()),
        static_cast<Component*>(kGoodsUnit.get()), static_cast<Component*>(kGoodsUnitBGSpr.get())})
    setActive(part, !isOwned);
  setActive(kBGDisSpr, isOwned);
  Utility::SetActive(kGetGO, isOwned);
  if (kIconTex) kIconTex->setColor(isOwned ? kGrey : Color{1, 1, 1, 1});
  // Hides but never shows: whether there is a sale is for ShowPrice to decide.
  if (isOwned && kSaleValueLabel) Utility::SetActive(kSaleValueLabel->object()->parent(), false);
}

void UIStoreListSlot::ShowAnnouncement() {
  constexpr int32_t kComes = 305;
  const int32_t category = storedisplaytable_->Category;
  const bool isHero = category == toNumber(eStoreCategory::CHAR);
  setActive(kBookBtn, isHero && storedisplaytable_->CharacterID > 0);
  // Reset has just turned the price parts on through ShowOwned(false), but without a store row
  // there is no price to show.
  setActive(kGoodsUnit, false);
  const DateTime time = GameSupport::GetTimeWithString(storedisplaytable_->HideConType, true);
  setActive(kGoodsUnitBGSpr, isHero && !time.isNone());
  // Without a date kOpen and kLimitedDate stay hidden, as Reset left them.
  if (time.isNone()) return;
  // Heroes show when they arrive and costumes until when they are sold; both texts come from the
  // same time.
  Utility::SetActive(kOpen, isHero);
  FLocalizeString::SetLabel(kOpenDateLabel, kComes, GameSupport::GetStartTime(time));
  Utility::SetActive(kLimitedDate, category == toNumber(eStoreCategory::COSTUME));
  FLocalizeString::SetLabel(kDateLabel, GameSupport::GetEndTime(time, true));
}

void UIStoreListSlot::OnClick_Slot() {
  StoreCellHost* host = StoreCellHost::Of(ParentGO);
  if (host && storedisplaytable_) host->OnClickSlot(*storedisplaytable_);
}

void UIStoreListSlot::OnClick_BookBtn() {
  if (!storedisplaytable_ || storedisplaytable_->CharacterID < 1 || !LobbyUIManager::Instance()) return;
  // Stored before the pages open, so that the id is already there if they read it while being
  // shown.
  UIValue::Instance()->SetValue<EParamType::BookItemID>(storedisplaytable_->CharacterID);
  for (const char* page : {"BookMainPopup", "BookCharListPopup", "BookCharInfoPopup"})
    LobbyUIManager::Instance()->ShowUI(page);
}
