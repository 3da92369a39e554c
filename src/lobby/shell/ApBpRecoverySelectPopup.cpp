/*
 * Offers two ways to refill a ticket and sends the request for the selected one.
 * InitApBpRecoverySelectPopup picks the way by whether the player holds the item; later the tab
 * changes recoverySelectType_ and Renewal redraws both slots from it. A slot works out its limit,
 * cost and gain from a store row, and the popup reads count and gain back on confirmation. The
 * gain is stored in recoveryValue_ before sending, because the shared answer handler announces it
 * from there.
 */
#include "lobby/shell/ApBpRecoverySelectPopup.h"

#include "assets/ResourceMgr.h"
#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/goods_prompts.h"
#include "requests/items.h"
#include "requests/store.h"
#include "rules/account_growth.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIRecoverySlot)
REGISTER_CLASS(UIApBpRecoverySelectPopup)
SCREEN_LAYOUT(UIApBpRecoverySelectPopup, {.scenes = {"Lobby"}})

static constexpr int32_t kItemOffer = 100;  // from the offer for cash to that of the item

static std::string amount(int64_t number) { return fillIn("{0:#,##0}", number); }

// Whatever isn't AP is treated as BP, so callers must pass one of these two.
static int32_t maxOf(eGOODSTYPE ticket) {
  return ticket == eGOODSTYPE::AP ? GameSupport::GetMaxAP(true) : CurrentGameConfig().BPMaxCount;
}

UIApBpRecoverySelectPopup* ApBpRecoverySelectPopup::ShowApBpRecoverySelectPopup(eGOODSTYPE goodsType,
                                                                                int32_t itemTableID) {
  const LobbyUIManager* lobby = LobbyUIManager::Instance();
  auto* popup = lobby ? lobby->GetUI<UIApBpRecoverySelectPopup>("ApBpRecoverySelectPopup") : nullptr;
  if (popup) popup->InitApBpRecoverySelectPopup(goodsType, itemTableID);
  return popup;
}

// --- One way

void UIRecoverySlot::SetSlot(eGOODSTYPE goodsType, int32_t itemTableID, bool select, bool bCash) {
  goodsType_ = goodsType;
  select_ = select;
  storeTableData_ = Rows().FindStore(itemTableID);
  // Stays null until ShowItemWay finds the item, and UseItems sends nothing without it.
  itemTableData_ = nullptr;
  // A new offer starts at one. UpdateSlot alone keeps the count, so changing tabs doesn't lose it.
  currentIdx_ = 1;
  maxValue_ = 1;
  UpdateSlot(select, bCash);
}

// The chosen way has to set maxValue_ and addValue_ before the count is limited and the labels are
// written. Without a store row or item it returns early, and the widgets keep what they showed.
void UIRecoverySlot::UpdateSlot(bool select, bool bCash) {
  select_ = select;
  bCash_ = bCash;
  if (!storeTableData_) return;
  if (bCash)
    ShowCashWay();
  else if (!ShowItemWay())
    return;
  // With 1000 cash, a price of 30 and a MatCount of 20, the 33 affordable purchases become 20. If
  // none is affordable, 0 becomes 1, so the slot still shows the cost of one, in red. The inner
  // max keeps the upper bound from falling below 1, which std::clamp requires.
  maxValue_ = std::clamp(maxValue_, 1, std::max(CurrentGameConfig().MatCount, 1));
  currentIdx_ = std::min(currentIdx_, maxValue_);
  if (kOff) kOff->setActive(!select);
  if (kOn) kOn->setActive(select);
  SetCountLabel();
}

void UIRecoverySlot::ShowCashWay() {
  constexpr int32_t kExplanation = 1752;
  quantityCnt_ = account().UserData->GetGoods(eGOODSTYPE::CASH);
  addValue_ = storeTableData_->ProductValue;
  const int32_t price = storeTableData_->PurchaseValue;
  // A price of 0 would divide by zero, so it counts as none affordable. The quotient is capped
  // while it still has 64 bits, as a large balance could overflow the narrower maxValue_.
  maxValue_ = price > 0 ? static_cast<int32_t>(std::min<int64_t>(quantityCnt_ / price, INT32_MAX)) : 0;
  if (kGoodsUnit) kGoodsUnit->InitGoodsUnit(eGOODSTYPE::CASH, quantityCnt_, false, false);
  FLocalizeString::SetLabel(kExplanLabel, kExplanation, enumName(goodsType_), addValue_);
}

bool UIRecoverySlot::ShowItemWay() {
  constexpr int32_t kExplanationAP = 1753, kExplanationBP = 1755;
  itemTableData_ = Rows().FindItem(storeTableData_->ProductIndex);
  if (!itemTableData_) return false;
  if (kGoodsUnit)
    kGoodsUnit->InitGoodsUnitTexture(
        ResourceMgr::LoadFromAssetBundle<Texture>("icon", "Icon/Item/" + itemTableData_->Icon));
  const bool isAP = goodsType_ == eGOODSTYPE::AP;
  maxValue_ = account().GetItemIDCount(itemTableData_->ID);
  quantityCnt_ = maxValue_;
  // An AP item counts as one full maximum, a BP item as a single ticket. With a maximum of 120,
  // three AP items give 360.
  addValue_ = isAP ? maxOf(goodsType_) : 1;
  FLocalizeString::SetLabel(kExplanLabel, isAP ? kExplanationAP : kExplanationBP, enumName(goodsType_), 1);
  return true;
}

// For cash it is count times price, widened first so that the product can't overflow 32 bits. For
// items the count itself is the cost: three refills take three items.
int64_t UIRecoverySlot::Cost() const {
  return bCash_ && storeTableData_ ? int64_t{currentIdx_} * storeTableData_->PurchaseValue : currentIdx_;
}

// Compares with the amount read at the last UpdateSlot, not with the account as it is now.
bool UIRecoverySlot::MatCheck() const { return quantityCnt_ >= Cost(); }
int64_t UIRecoverySlot::GetRecoveryValue() const { return int64_t{currentIdx_} * addValue_; }

void UIRecoverySlot::SetCountLabel() {
  constexpr int32_t kNameAP = 244, kNameBP = 245;
  const FLocalizeString& texts = *FLocalizeString::Instance();
  const eTEXTID color = MatCheck() ? eTEXTID::WHITE_TEXT_COLOR : eTEXTID::RED_TEXT_COLOR;
  FLocalizeString::SetLabel(kQuantityCountLabel, color, amount(quantityCnt_));
  FLocalizeString::SetLabel(kCountLabel, eTEXTID::STACK_COUNT_TXT, texts.GetText(color, Cost()));
  const int64_t added = GetRecoveryValue();
  // The sum isn't capped: 50 AP and a refill of 120 show as 170/120 (+120).
  const int64_t result = account().UserData->GetGoods(goodsType_) + added;
  FLocalizeString::SetLabel(
      kResultLabel, "{0} {1}/{2} (+{3})", TextOf(goodsType_ == eGOODSTYPE::AP ? kNameAP : kNameBP),
      texts.GetText(eTEXTID::YELLOW_TEXT_COLOR, amount(result)), amount(maxOf(goodsType_)), amount(added));
}

// The buttons of the unselected slot do nothing. Minus stops at 1 and plus at maxValue_, which
// SetSlot and UpdateSlot keep at 1 or more.
void UIRecoverySlot::SetCount(int32_t count) {
  if (!select_) return;
  currentIdx_ = std::clamp(count, 1, maxValue_);
  SetCountLabel();
}

// --- The popup

void UIApBpRecoverySelectPopup::onCreated() {
  Super::onCreated();
  if (kSelectTab) kSelectTab->EventCallBack = {this, &UIApBpRecoverySelectPopup::OnSelectTabSelect};
}

// itemTableID is a store row, not an item: for 5, the cash slot takes row 5 and the item slot row
// 105. The item way is preselected if the player holds at least one of what row 105 gives.
void UIApBpRecoverySelectPopup::InitApBpRecoverySelectPopup(eGOODSTYPE goodsType, int32_t itemTableID) {
  using enum eRecoverySelectType;
  goodsType_ = goodsType;
  itemTableID_ = itemTableID;
  const auto* offer = Rows().FindStore(itemTableID + kItemOffer);
  const bool hasItem = offer && account().GetItemIDCount(offer->ProductIndex) > 0;
  recoverySelectType_ = hasItem ? Item : Cash;
  for (UIRecoverySlot* slot : {kCashBtn.get(), kItemBtn.get()})
    if (slot) slot->ParentGO = object();
  if (kCashBtn) kCashBtn->SetSlot(goodsType, itemTableID, !hasItem, true);
  if (kItemBtn) kItemBtn->SetSlot(goodsType, itemTableID + kItemOffer, hasItem, false);
  if (kSelectTab) kSelectTab->SetTab(toNumber(recoverySelectType_), SelectEvent::Code);
  SetUIActive(true, true);
}

// An Enable event leaves the way as it is. Other events use the tab's number as the enum value, so
// tabs and eRecoverySelectType must keep the same order.
bool UIApBpRecoverySelectPopup::OnSelectTabSelect(int32_t nSelect, SelectEvent type) {
  if (type == SelectEvent::Enable) return true;
  recoverySelectType_ = static_cast<eRecoverySelectType>(nSelect);
  Renewal(true);
  return true;
}

// Both slots are updated, because selecting one has to deselect the other. This also reads the
// player's amounts anew. The second argument must fit the slot, true for cash and false for the
// item.
void UIApBpRecoverySelectPopup::Renewal(bool bChildren) {
  using enum eRecoverySelectType;
  Super::Renewal(bChildren);
  if (kCashBtn) kCashBtn->UpdateSlot(recoverySelectType_ == Cash, true);
  if (kItemBtn) kItemBtn->UpdateSlot(recoverySelectType_ == Item, false);
}

void UIApBpRecoverySelectPopup::OnClick_ConfirmBtn() {
  if (recoverySelectType_ == eRecoverySelectType::Item)
    UseItems();
  else
    BuyForCash();
}

void UIApBpRecoverySelectPopup::UseItems() {
  const auto* item = kItemBtn ? kItemBtn->GetItemData() : nullptr;
  if (!item) return;
  const int32_t count = kItemBtn->GetUseItemCount();
  // The stack is looked up again, since the slot's amount dates from its last update. Too few
  // items end in a message, and no request goes out.
  const auto stack = account().GetItemData(item->ID);
  if (!stack || stack->Count <= 0 || stack->Count < count)
    return MessageToastPopup::Show(
        FLocalizeString::Instance()->GetText(eTEXTID::LACKS_ITEM, TextOf(item->Name)));
  recoveryValue_ = kItemBtn->GetRecoveryValue();
  Send_ReqUseItem(stack->ItemUID, count, int32_t{0}, {this, &UIApBpRecoverySelectPopup::OnNetPurchaseBuyAP});
}

void UIApBpRecoverySelectPopup::BuyForCash() {
  const auto* offer = kCashBtn ? Rows().FindStore(kCashBtn->GetStoreTableID()) : nullptr;
  if (!offer) return;
  const int32_t count = kCashBtn->GetUseItemCount();
  // The whole price is checked before sending, multiplied in 64 bits: 20 purchases at 30 need 600
  // cash.
  if (!GameSupport::IsCheckGoods(eGOODSTYPE::CASH, int64_t{count} * offer->PurchaseValue)) return;
  recoveryValue_ = kCashBtn->GetRecoveryValue();
  Send_ReqStorePurchase(offer->ID, false, count, {this, &UIApBpRecoverySelectPopup::OnNetPurchaseBuyAP});
}

// Answers to both requests end here. On a result other than 0 the popup stays open, and nothing is
// redrawn or announced.
void UIApBpRecoverySelectPopup::OnNetPurchaseBuyAP(int32_t result, std::shared_ptr<PktMsgType>) {
  constexpr int32_t kRecoveredAP = 3067, kRecoveredBP = 3171;
  if (result != 0) return;
  if (LobbyUIManager* lobby = LobbyUIManager::Instance())
    for (const char* screen :
         {"TopPanel", "GoodsPopup", "StageDetailPopup", "BattleResultPopup", "CharSeletePopup"})
      lobby->Renewal(screen);
  // The amount comes from the slot at the time of sending, not from the answer: two refills of 60
  // are announced as 120.
  MessageToastPopup::Show(FLocalizeString::Instance()->GetText(
      goodsType_ == eGOODSTYPE::AP ? kRecoveredAP : kRecoveredBP, recoveryValue_));
  SetUIActive(false, true);
}
