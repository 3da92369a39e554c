/*
 * Fills a wish button from the store row of its offer. InitGachaBtnUnit clears the button and then
 * goes one of two ways. With enough tickets it shows their cost and keeps the ticket offer, which
 * Bought() then gives out in place of the usual one. Otherwise ShowPrice chooses between a sale
 * price, the wait for the next sale and the plain price. The two ways don't clear each other's
 * parts, so the clearing has to come first.
 */
#include "lobby/store/gacha/UIGachaBtnUnit.h"

#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/icons.h"
#include "rules/store_prices.h"
#include "rules/store_sales.h"
#include "rules/time_texts.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIGachaBtnUnit)

void UIGachaBtnUnit::Reset() {
  isFree100Gacha_ = false;
  offer_ = ticket_ = {};
  Utility::SetActive(Root, true);
  Utility::SetActive(DisablePurchase, false);
  setActive(kDisabledSpr, false);
  setActive(kBasicGoodsUnit, false);
  for (SceneObject* part : {kFree.get(), kSale.get(), kFreeRemain.get(), kMileageObj.get(), kSRObj.get(),
                            kTicketObj.get(), kTicketInfoObj.get()})
    Utility::SetActive(part, false);
}

void UIGachaBtnUnit::InitGachaBtnUnit(int32_t displayid, int32_t ticketid) {
  Reset();
  offer_ = GachaOffer::Of(displayid);
  // An id without an offer leaves the button cleared, and Shown() is then empty, which a caller
  // can test.
  if (!offer_) return;
  FLocalizeString::SetLabel(kNoLabel, toText(offer_.store->ProductValue));
  FLocalizeString::SetLabel(kTextLabel, eTEXTID::WISHES_TEXT);
  Utility::SetActive(kBasic, true);

  const GachaOffer ticket = ticketid >= 1 ? GachaOffer::Of(ticketid) : GachaOffer();
  const int32_t owned = ticket ? account().GetItemIDCount(ticket.store->PurchaseIndex) : 0;
  // ticket_ is only kept when the player can pay with it, as Bought() goes by it. If the ticket
  // offer costs 10, owning 9 leads to the usual price and owning 10 to the tickets.
  if (!ticket || owned < ticket.store->PurchaseValue) return ShowPrice();
  ticket_ = ticket;
  ShowTicket(owned);
}

void UIGachaBtnUnit::ShowTicket(int32_t owned) {
  Utility::SetActive(kTicketObj, true);
  Utility::SetActive(kTicketInfoObj, true);
  Utility::SetActive(kSRObj, ticket_.store->Value1 > 0);
  const auto* item = Rows().FindItem(ticket_.store->PurchaseIndex);
  for (Picture* icon : {kTicketIconTex.get(), kTicketNeedIconTex.get()})
    if (icon) icon->setTexture(item ? GameSupport::LoadIcon("Icon/Item/" + item->Icon) : nullptr);
  FLocalizeString::SetLabel(kTicketCntLabel, eTEXTID::OWNED_TEXT, owned);
  FLocalizeString::SetLabel(kTicketNeedCntLabel, toText(ticket_.store->PurchaseValue));
}

// --- Prices

void UIGachaBtnUnit::ShowPrice() {
  const GachaOffer::Store& store = *offer_.store;
  if (store.BonusGoodsType == toNumber(eGOODSTYPE::SUPPORTERPOINT)) {
    Utility::SetActive(kMileageObj, true);
    Utility::SetActive(kSRObj, true);
    if (kMileageSpr) kMileageSpr->setSpriteName(fillIn("ico_Gacha_MileageGet_{0}", store.BonusGoodsValue));
  }
  const auto sale = GameSupport::SaleOf(store.ID);
  // A rate of 0 counts as no sale. A sale that applies replaces the plain price; one that doesn't
  // apply now adds its wait, and the plain price still follows.
  if (sale && sale->DiscountRate != 0) {
    if (GameSupport::IsStoreSaleApply(store.ID)) return ShowSale(*sale);
    ShowWait(*sale);
  }
  setActive(kBasicGoodsUnit, true);
  if (kBasicGoodsUnit)
    kBasicGoodsUnit->InitGoodsUnit(eGOODSTYPE(store.PurchaseIndex), store.PurchaseValue, false, false);
}

void UIGachaBtnUnit::ShowSale(const StoreSaleData& sale) {
  const int32_t price = offer_.store->PurchaseValue;
  // The rate is a percentage, so 100 means free and no price is filled in.
  const bool isFree = sale.DiscountRate == 100;
  Utility::SetActive(kFree, isFree);
  Utility::SetActive(kSale, !isFree);
  if (isFree) return;
  if (kSaleGoodsUnit)
    kSaleGoodsUnit->InitGoodsUnit(eGOODSTYPE(offer_.store->PurchaseIndex),
                                  GameSupport::GetSalePrice(price, sale.DiscountRate), false, false);
  // Only a sale limited by count names a badge, and a LimitValue above 1 has its own.
  const bool isCounted = sale.LimitType == toNumber(eStoreSaleKind::LimitCnt);
  const char* badge = sale.LimitValue > 1 ? "ico_EventShopBonus" : "ico_GachaBonus";
  if (kSaleSpr) kSaleSpr->setSpriteName(isCounted ? badge : "");
  FLocalizeString::SetLabel(kSaleValueLabel, eTEXTID::GOODSTEXT_W, price);
  FLocalizeString::SetLabel(kSaleRateLabel, eTEXTID::PERCENT_TEXT, -sale.DiscountRate);
}

// The sale was used. A button with a cover is closed until the next free one of the day.
void UIGachaBtnUnit::ShowWait(const StoreSaleData& sale) {
  const auto purchase = account().GetStoreData(offer_.store->ID);
  constexpr int32_t kFreeAgainIn = 1011131, kFreeAgain = 1011122;
  const auto showTime = [](Label* label, int32_t text, DateTime end) {
    FLocalizeString::SetLabel(label, text, GameSupport::GetRemainTimeString(end, account().GetNetworkTime()));
  };
  FLocalizeString::SetLabel(kFreeRemainTextLabel, kFreeAgain);
  if (sale.LimitType == toNumber(eStoreSaleKind::CycleMinute)) {
    Utility::SetActive(kFreeRemain, true);
    return showTime(kFreeRemainTextLabel, kFreeAgainIn, purchase->GetTime());
  }
  // A used sale that wasn't free, say 50 percent, shows no wait, just the plain price.
  if (sale.DiscountRate != 100) return;
  // The cover needs both its object and a daily limit; otherwise the remaining text is shown. Root
  // and the cover swap, so the plain price that ShowPrice still fills in stays out of sight.
  isFree100Gacha_ = DisablePurchase && sale.LimitType == toNumber(eStoreSaleKind::LimitDate_Day);
  Utility::SetActive(kFreeRemain, !isFree100Gacha_);
  Utility::SetActive(Root, !isFree100Gacha_);
  Utility::SetActive(DisablePurchase, isFree100Gacha_);
  if (isFree100Gacha_)
    showTime(LbResetRemainTime, toNumber(eTEXTID::TIME_TO_GO), purchase->GetTimeByResetTime());
}
