/*
 * Helps a player who lacks a material: it lists the places that give it and offers to buy the
 * missing number for cash. InitItemBuyPopup works out the gap, the places and the price before the
 * popup is shown, and the list then pulls its lines through the two callbacks set in onCreated. A
 * purchase goes from OnClick_BuyBtn through the request to OnNet_AckItemExchangeCash, which shows
 * the rewards and closes the popup.
 */
#include "lobby/store/ItemBuyMessagePopup.h"

#include "core/FLocalizeString.h"
#include "economy/things.h"
#include "lobby/inventory/materials.h"
#include "lobby/inventory/rewards/UIRewardListPopup.h"
#include "lobby/shell/LobbyUIManager.h"
#include "lobby/shell/goods_prompts.h"
#include "requests/items.h"
#include "screens/MessageToastPopup.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIItmeSendListSlot)
REGISTER_CLASS(UIItemBuyMessagePopup)
SCREEN_LAYOUT(UIItemBuyMessagePopup, {.scenes = {"Lobby"},
                                      .values = {{"Type", "Popup"}},
                                      .rows = {{"_ItemSendList", "UIItmeSendListSlot"}}})

void ItemBuyMessagePopup::ShowItemBuyPopup(int32_t itemId, int32_t nowCount, int32_t matCount) {
  const FManager* manager = FManager::Current();
  auto* popup = manager ? manager->GetUI<UIItemBuyMessagePopup>("ItemBuyMessagePopup") : nullptr;
  if (!popup) return MessageToastPopup::Show(eTEXTID::LACKS_MATERIALS);
  popup->InitItemBuyPopup(itemId, nowCount, matCount);
}

void UIItemBuyMessagePopup::onCreated() {
  Super::onCreated();
  if (!ItemSendList) return;
  ItemSendList->EventUpdate = {this, &UIItemBuyMessagePopup::UpdateLine};
  ItemSendList->EventGetItemCount = {this, &UIItemBuyMessagePopup::LineCount};
}

void UIItemBuyMessagePopup::InitItemBuyPopup(int32_t itemId, int32_t nowCount, int32_t matCount) {
  itemdata_ = Rows().FindItem(itemId);
  if (!itemdata_) return;
  // With 3 owned of 10 needed this is 7, the count that ShowPrice prices and that the request
  // later asks for.
  needCnt_ = matCount - nowCount;
  places_ = WaysToGet(itemdata_->AcquisitionID);
  if (kItemSlot) {
    kItemSlot->ParentGO = object();
    kItemSlot->UpdateSlot(UIItemListSlot::ePosType::Mat, 0, itemdata_);
    kItemSlot->SetCountLabel(OwnedOfNeeded(nowCount, matCount));
  }
  ShowPrice();
  SetUIActive(true, true);
  if (ItemSendList) ItemSendList->UpdateList();
}

void UIItemBuyMessagePopup::ShowPrice() {
  // A price of 0 or less means that the item can't be bought here. The unit and the button are
  // then hidden, and OnClick_BuyBtn refuses as well, but the list of places still shows.
  roundNeedCash_ = economy::CashPriceOf(*itemdata_, needCnt_);
  setActive(kGoodsUnit, roundNeedCash_ > 0);
  setActive(kGoodsBuyBtn, roundNeedCash_ > 0);
  if (roundNeedCash_ > 0 && kGoodsUnit)
    kGoodsUnit->InitGoodsUnit(eGOODSTYPE::CASH, roundNeedCash_, true, false);
}

void UIItemBuyMessagePopup::OnClick_BuyBtn() {
  if (roundNeedCash_ <= 0 || !GameSupport::IsCheckGoods(eGOODSTYPE::CASH, roundNeedCash_)) return;
  Send_ReqItemExchangeCash(itemdata_->ID, needCnt_,
                           {this, &UIItemBuyMessagePopup::OnNet_AckItemExchangeCash});
}

static void renewAll() {
  LobbyUIManager* lobby = LobbyUIManager::Instance();
  if (!lobby) return;
  for (const char* screen : {"CardGradeUpPopup", "CharGradeUpPopup", "WeaponGradeUpPopup",
                             "FacilityItemCombinePopup", "TopPanel", "GoodsPopup", "StageDetailPopup",
                             "BattleResultPopup", "CostumeDyePopup", "FacilityFunctionSelectPopup"})
    lobby->Renewal(screen);
}

void UIItemBuyMessagePopup::OnNet_AckItemExchangeCash(int32_t result, std::shared_ptr<PktMsgType>) {
  // After a failure the popup stays open with its count and price, so the player can press again.
  if (result != 0) return;
  // The other screens are renewed through the callback given to the reward list, not here.
  // renewAll is a free function, so it doesn't depend on this popup, which closes right after.
  MessageRewardListPopup::RewardListMessage(eTEXTID::REWARD_POPUP_TITLE, eTEXTID::REWARD_POPUP_TEXT,
                                            account().RewardList, Callback<void()>::unowned(renewAll));
  SetUIActive(false, true);
}

// --- Where it can be found

void UIItemBuyMessagePopup::UpdateLine(int32_t index, SceneObject* line) {
  auto* slot = line->get<UIItmeSendListSlot>();
  if (!slot || index >= LineCount()) return;
  slot->ParentGO = object();
  slot->UpdateSlot(*places_[static_cast<size_t>(index)]);
}

void UIItmeSendListSlot::UpdateSlot(const WayToGet& place) {
  // Points to the place itself, not into the popup's places_, so replacing that vector for another
  // item doesn't by itself invalidate it.
  data_ = &place;
  FLocalizeString::SetLabel(kItemSendSlotLabel, place.Desc);
}

void UIItmeSendListSlot::OnClick_Slot() {
  if (data_ && ParentGO) FollowWay(*data_);
}
