/*
 * Fills the cells of timed offers and starts their purchase, with one class for event offers, one
 * for wish point shops, and a base for what they share. Each UpdateSlot stores the two rows, calls
 * Reset to remove what the last offer left in the cell, and then fills in product, stock, price
 * and end time. A touch checks what the player has and goes to BuyInStore through Screen(). An
 * event cell also counts down a wait and refills itself when that is over.
 */
#include "lobby/store/UITimedOfferSlots.h"

#include "core/FComponent.h"
#include "core/FLocalizeString.h"
#include "core/util/scene_objects.h"
#include "lobby/shell/goods_prompts.h"
#include "lobby/store/buy_in_store.h"
#include "rules/rewards.h"
#include "rules/store_sales.h"
#include "rules/time_texts.h"
#include "state/GameInfo.h"
#include "state/times.h"

REGISTER_CLASS(TimedOfferSlot)
REGISTER_CLASS(UIEventStoreListSlot)
REGISTER_CLASS(UIDesireShopListSlot)

// --- What they have in common

void TimedOfferSlot::Reset() {
  // ShowLeft sets this flag only for offers with a limited count. Without the reset, a cell reused
  // after a sold out offer would go on refusing touches.
  isSoldOut_ = false;
  setActive(kDateLabel, false);
  setActive(kDimdSpr, false);
  Utility::SetActive(kLimitedObj, false);
}

Component& TimedOfferSlot::Screen() {
  // A cell without a parent, or whose parent carries no FComponent, answers for itself.
  auto* screen = ParentGO ? ParentGO->get<FComponent>() : nullptr;
  return screen ? static_cast<Component&>(*screen) : *this;
}

void TimedOfferSlot::ShowProduct() {
  const auto product = std::make_shared<RewardData>(storeData_->ProductType, storeData_->ProductIndex,
                                                    storeData_->ProductValue);
  FLocalizeString::SetLabel(kNameLabel, GameSupport::GetProductName(*product));
  if (kRewardListSlot) kRewardListSlot->UpdateSlot(product, true, false);
}

bool TimedOfferSlot::ShowLeft() {
  const Shared<StoreSaleData> sale = GameSupport::SaleOf(storeData_->ID);
  // Offers without a count limit leave here untouched and rely on Reset having hidden the stock
  // and sold out marks.
  if (!sale || sale->LimitType != toNumber(eStoreSaleKind::LimitCnt)) return true;
  const int32_t left = GameSupport::GetLimitedCnt(storeData_->ID);
  // With 0 left the dimmed cover shows and the stock label goes; with 3 left it is the other way
  // round.
  isSoldOut_ = left < 1;
  setActive(kDimdSpr, isSoldOut_);
  FLocalizeString::SetLabel(kDimdLabel, eTEXTID::SOLD_OUT);
  Utility::SetActive(kLimitedObj, !isSoldOut_);
  FLocalizeString::SetLabel(kLimitedLabel, eTEXTID::STOCK_LEFT, left);
  return !isSoldOut_;
}

void TimedOfferSlot::ShowEnd(const GachaCategoryData* window) {
  setActive(kDateLabel, window != nullptr);
  if (window)
    FLocalizeString::SetLabel(
        kDateLabel, GameSupport::GetEndTime(GameSupport::GetMinusOneMinuteEndTime(window->EndDate), true));
}

// --- Events

void UIEventStoreListSlot::UpdateSlot(const GameSupport::StoreDisplay& data) {
  displayData_ = &data;
  storeData_ = Rows().FindStore(data.StoreID);
  // Cleared before the early returns below, or onPhysicsStep would go on counting for the previous
  // offer.
  RemainTime_ = {};
  Reset();
  setActive(kLimitedSpr, true);
  // Both prices start hidden and only ShowPrice brings one back, so a cell that is sold out or has
  // no window shows none.
  setActive(kBasicGoodsUnit, false);
  Utility::SetActive(kDiscountObj, false);
  Utility::SetActive(kRemainTimeObj, false);
  const Shared<GachaCategoryData> window = GameSupport::GetGachaCategoryData(data.StoreID);
  if (!window || !storeData_) return;
  ShowProduct();
  if (!ShowLeft()) return;
  ShowPrice(GameSupport::SaleOf(storeData_->ID).get());
  ShowEnd(window.get());
}

void UIEventStoreListSlot::ShowPrice(const StoreSaleData* sale) {
  // A price of 80 now against a PurchaseValue of 100 is reduced: the discount block replaces the
  // plain price and shows 100 as the original. A DiscountRate of 20 is written as -20 below.
  const bool isReduced = GameSupport::GetStorePrice(*storeData_, 1) < storeData_->PurchaseValue;
  setActive(kBasicGoodsUnit, !isReduced);
  setActive(kLimitedSpr, !isReduced);
  Utility::SetActive(kDiscountObj, isReduced);
  if (UIGoodsUnit* unit = isReduced ? kDiscountGoodsUnit : kBasicGoodsUnit)
    unit->InitGoodsUnit(*storeData_, nullptr, 1);
  FLocalizeString::SetLabel(kDiscountOriginValueLabel, eTEXTID::GOODSTEXT_W, storeData_->PurchaseValue);
  // Without a sale there is neither a rate nor a wait, and RemainTime_ stays none.
  if (!sale) return;
  FLocalizeString::SetLabel(kDiscountRateLabel, eTEXTID::PERCENT_TEXT, -sale->DiscountRate);
  const Shared<StoreData> bought = account().GetStoreData(storeData_->ID);
  // Only a sale of the cycle kind that the player has a purchase record for sets a time to wait
  // for.
  if (bought && sale->LimitType == toNumber(eStoreSaleKind::CycleMinute)) RemainTime_ = bought->GetTime();
  ShowRemainTime();
}

void UIEventStoreListSlot::ShowRemainTime() {
  const DateTime now = GameSupport::GetCurrentServerTime();
  // A time that has already passed hides the countdown.
  const bool isWaiting = RemainTime_ > now;
  Utility::SetActive(kRemainTimeObj, isWaiting);
  if (isWaiting)
    FLocalizeString::SetLabel(kRemainTimeLabel, eTEXTID::TIME_TO_GO,
                              GameSupport::GetRemainTimeString(RemainTime_, now));
}

void UIEventStoreListSlot::onPhysicsStep() {
  // None means no wait, so cells without a countdown stop at this test on each step.
  if (RemainTime_.isNone()) return;
  ShowRemainTime();
  // Fills the whole cell anew, so that price, stock and wait are read again once the time is
  // reached.
  if (RemainTime_ <= GameSupport::GetCurrentServerTime() && displayData_) UpdateSlot(*displayData_);
}

void UIEventStoreListSlot::OnClick_Slot() {
  if (!displayData_ || !storeData_ || IsSoldOut() || !GameSupport::IsCheckGoods(*storeData_, nullptr, 1))
    return;
  BuyInStore(Screen(), *displayData_,
             {.goodsBar = ePOPUPGOODSTYPE::EVENTSTORE_POINT,
              .renewed = "GachaPanel",
              .onBought = {this, [this, offer = displayData_] {
                             // offer was kept at the touch, while displayData_ is read when the
                             // purchase is done. They differ if the cell was given another row in
                             // between.
                             if (displayData_ == offer)
                               UpdateSlot(*offer);  // else the cell shows another one
                           }}});
}

// --- Wish points

// Shops of the wishes name the wish that they belong to; the others are listed themselves.
static Shared<GachaCategoryData> windowOf(const GameSupport::StoreOffer& offer) {
  constexpr int32_t kItself = 1, kWithAnother = 2;
  // With SaleType 2 the search uses the connected shop: offer 501 tied to 500 finds the category
  // that lists 500. With SaleType 1 it uses the offer's own ID, and other types have no window.
  const int32_t id = offer.SaleType == kWithAnother ? offer.ConnectStoreID : offer.ID;
  if (offer.SaleType != kWithAnother && offer.SaleType != kItself) return nullptr;
  for (const auto& category : account().ServerData->GachaCategoryList)
    if (category->StoreID1 == id || category->StoreID2 == id) return category;
  return nullptr;
}

void UIDesireShopListSlot::UpdateSlot(const GameSupport::StoreOffer* data) {
  storeData_ = data;
  const auto& client = account().GameClientTable;
  displayData_ =
      data && client
          ? client->FindStoreDisplayGoods([data](const auto& row) { return row.StoreID == data->ID; })
          : nullptr;
  Reset();
  setActive(kLimitedSpr, false);
  // Covers null data as well, since displayData_ is found only when data is there; the code below
  // may therefore use data freely.
  if (!displayData_) return;
  ShowProduct();
  // Groups the digits, so 12000 reads 12,000; the text turns red when the player has fewer points
  // than that.
  const std::string points = fillIn("{0:#,##0}", data->NeedDesirePoint);
  const bool isEnough = account().UserData->IsGoods(eGOODSTYPE::DESIREPOINT, data->NeedDesirePoint);
  FLocalizeString::SetLabel(
      kCountLabel, isEnough ? points : FLocalizeString::Instance()->GetText(eTEXTID::RED_TEXT_COLOR, points));
  if (kGoodsUnit)
    kGoodsUnit->InitGoodsUnit(static_cast<eGOODSTYPE>(data->PurchaseIndex),
                              GameSupport::GetStorePrice(*data, 1), true, false);
  const Shared<GachaCategoryData> window = windowOf(*data);
  setActive(kLimitedSpr, window != nullptr);
  ShowEnd(window.get());
  // Stock comes last here, so a sold out shop loses its price but keeps its end date, unlike an
  // event cell.
  setActive(kGoodsUnit, ShowLeft());
}

void UIDesireShopListSlot::OnClick_Slot() {
  // The null tests stand first because the later ones read storeData_. The player needs both the
  // price and the wish points.
  if (!displayData_ || !storeData_ || IsSoldOut() || !GameSupport::IsCheckGoods(*storeData_, nullptr, 1) ||
      !GameSupport::IsCheckGoods(eGOODSTYPE::DESIREPOINT, storeData_->NeedDesirePoint))
    return;
  BuyInStore(Screen(), *displayData_,
             {.goodsBar = ePOPUPGOODSTYPE::DESIREPOINT_NONE_BTN, .renewed = "GachaPanel"});
}
