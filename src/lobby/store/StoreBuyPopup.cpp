/*
 * Shows one store offer up close, lets the player choose a count and reports the answer through a
 * callback. InitStoreBuyPopup stores the offer and starts at one; the buttons then all pass
 * through SetCountLabelAndUpdateSlot, which keeps the count in range and redraws the cell. The
 * cell and the count depend on each other, since MaxCount asks the small cell what can be
 * afforded.
 */
#include "lobby/store/StoreBuyPopup.h"

#include "core/CurrentGameConfig.h"
#include "core/FLocalizeString.h"
#include "core/FManager.h"
#include "core/util/scene_objects.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIStoreBuyPopup)
SCREEN_LAYOUT(UIStoreBuyPopup, {.scenes = {"Lobby"}, .values = {{"Type", "Popup"}}})

UIStoreBuyPopup* StoreBuyPopup::GetStoreBuyPopup() {
  FManager* manager = FManager::Current();
  return manager ? dynamic_cast<UIStoreBuyPopup*>(manager->GetUI("StoreBuyPopup")) : nullptr;
}

void StoreBuyPopup::Show(const GameSupport::StoreDisplay& offer, ePOPUPGOODSTYPE popupGoodsType,
                         Callback<void()> onOK, Callback<void()> onCancel) {
  if (UIStoreBuyPopup* popup = GetStoreBuyPopup())
    popup->InitStoreBuyPopup(offer, popupGoodsType, std::move(onOK), std::move(onCancel));
}

int32_t StoreBuyPopup::GetItemCount() {
  const UIStoreBuyPopup* popup = GetStoreBuyPopup();
  // CloseWith leaves ItemCount alone, so the callback that pays can still read it here. The next
  // InitStoreBuyPopup sets it back to 1.
  return popup ? popup->ItemCount : 1;
}

void UIStoreBuyPopup::InitStoreBuyPopup(const GameSupport::StoreDisplay& offer,
                                        ePOPUPGOODSTYPE popupGoodsType, Callback<void()> onOK,
                                        Callback<void()> onCancel) {
  kPopupGoodsType = popupGoodsType;
  storedisplaytable_ = &offer;
  storetable_ = Rows().FindStore(offer.StoreID);
  CallBackOK_ = std::move(onOK);
  CallBackCancel_ = std::move(onCancel);
  SetCountLabelAndUpdateSlot(1);
  Utility::SetActive(RunCntObj, MaxCount() > 0);
  SetUIActive(true, true);
}

// --- How many

// 0 for what is sold one by one. The request counts in a byte.
int32_t UIStoreBuyPopup::MaxCount() const {
  constexpr int32_t kMultiple = 1, kMost = 255;
  if (!storetable_ || storetable_->BuyType != kMultiple) return 0;
  const int32_t affordable = kStoreListSlotSM ? kStoreListSlotSM->MaxItemCount() : 1;
  // The lower bound of 1 keeps an offer selectable that the player can't afford. With MatCount 10,
  // affording 12 gives 10 and affording 0 gives 1; a MatCount of 500 is cut to 255.
  return std::clamp(affordable, 1, std::clamp(CurrentGameConfig().MatCount, 1, kMost));
}

void UIStoreBuyPopup::SetCountLabelAndUpdateSlot(int32_t count) {
  UpdateItemSlot();  // what can be afforded may have changed
  // MaxCount is 0 for single sales, and std::clamp needs an upper bound that isn't below the lower
  // one, hence the inner max.
  ItemCount = std::clamp(count, 1, std::max(MaxCount(), 1));
  FLocalizeString::SetLabel(LbCount, toText(ItemCount));
  UpdateItemSlot();
}

void UIStoreBuyPopup::OnBtnMax() {
  // MaxCount in the next line is evaluated before the call begins, so the refresh inside
  // SetCountLabelAndUpdateSlot would come too late for it.
  UpdateItemSlot();
  SetCountLabelAndUpdateSlot(MaxCount());
}

void UIStoreBuyPopup::UpdateItemSlot() {
  if (!storetable_) return;
  const bool isCostume = storetable_->ProductType == toNumber(eREWARDTYPE::COSTUME);
  const bool isLarge = isCostume || storetable_->ProductType == toNumber(eREWARDTYPE::CHAR);
  setActive(kStoreListSlot, isLarge);
  setActive(kStoreListSlotSM, !isLarge);
  // The second argument makes the cell show the energy gain of a hero, which a costume doesn't
  // have.
  if (isLarge && kStoreListSlot) kStoreListSlot->UpdateSlot(*storedisplaytable_, !isCostume);
  if (!isLarge && kStoreListSlotSM)
    kStoreListSlotSM->UpdateSlot(*storedisplaytable_, UIItemListSlot::ePosType::Info, ItemCount);
}

// --- The answer

void UIStoreBuyPopup::CloseWith(Callback<void()>& answer) {
  const Callback<void()> chosen = std::exchange(answer, {});
  SetUIActive(false, true);
  chosen();
}

void UIStoreBuyPopup::OnClick_BuyBtn() { CloseWith(CallBackOK_); }
void UIStoreBuyPopup::OnClickClose() { CloseWith(CallBackCancel_); }
