#pragma once
// ItemBuyMessagePopup: somebody lacks a material. It tells where that can be found, and sells what is missing
// for crystals, if it is sold.
//
// UIItemBuyMessagePopup is its screen, UIItmeSendListSlot a line with a place that leads there.

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "lobby/inventory/ways_to_get.h"
#include "requests/Request.h"
#include "screens/UIGoodsUnit.h"

class ItemBuyMessagePopup {
 public:
  static void ShowItemBuyPopup(int32_t itemId, int32_t nowCount, int32_t matCount);  // by its table id
};

class UIItmeSendListSlot : public FSlot {
  CLASS(UIItmeSendListSlot, FSlot)

  Ref<Label> kItemSendSlotLabel;
  FIELDS(kItemSendSlotLabel)

  void UpdateSlot(const WayToGet& place);
  void OnClick_Slot();
  OPERATIONS(OnClick_Slot)

 private:
  const WayToGet* data_ = nullptr;
};

class UIItemBuyMessagePopup : public FComponent {
  CLASS(UIItemBuyMessagePopup, FComponent)

  Ref<FList> ItemSendList;
  Ref<UIItemListSlot> kItemSlot;
  Ref<UIGoodsUnit> kGoodsUnit;
  Ref<Button> kGoodsBuyBtn;
  FIELDS((ItemSendList, "_ItemSendList"), kItemSlot, kGoodsUnit, kGoodsBuyBtn)

  void InitItemBuyPopup(int32_t itemId, int32_t nowCount, int32_t matCount);

  void OnClick_BuyBtn();
  void OnClick_CloseBtn() { OnClickClose(); }
  OPERATIONS(OnClick_BuyBtn, OnClick_CloseBtn)

  void onCreated() override;

 private:
  void UpdateLine(int32_t index, SceneObject* line);
  int32_t LineCount() { return static_cast<int32_t>(places_.size()); }
  void ShowPrice();
  void OnNet_AckItemExchangeCash(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  const GameTable::Item::Param* itemdata_ = nullptr;
  std::vector<const WayToGet*> places_;
  int32_t needCnt_ = 0;
  int32_t roundNeedCash_ = 0;
};
