#pragma once
// StoreBuyPopup: an offer of the store from near, with the question how many of it the player wants. Whoever
// opens it pays: see buy_in_store.h.

#include "core/FComponent.h"
#include "engine/ui/label.h"
#include "lobby/store/UIStoreListSlot.h"
#include "lobby/store/UIStoreListSlotSM.h"

class UIStoreBuyPopup;

class StoreBuyPopup {
 public:
  static UIStoreBuyPopup* GetStoreBuyPopup();  // null in a scene without one
  // `popupGoodsType` is what the goods bar shows meanwhile. The offer has a row in the store.
  static void Show(const GameSupport::StoreDisplay& offer, ePOPUPGOODSTYPE popupGoodsType,
                   Callback<void()> onOK, Callback<void()> onCancel = {});
  static int32_t GetItemCount();  // that was chosen, also after it was closed
};

class UIStoreBuyPopup : public FComponent {
  CLASS(UIStoreBuyPopup, FComponent)

  Ref<UIStoreListSlot> kStoreListSlot;      // for heroes and what they wear
  Ref<UIStoreListSlotSM> kStoreListSlotSM;  // for everything else
  Ref<SceneObject> RunCntObj;               // how many
  Ref<Label> LbCount;
  FIELDS(kStoreListSlot, kStoreListSlotSM, RunCntObj, LbCount)

  int32_t ItemCount = 1;

  void InitStoreBuyPopup(const GameSupport::StoreDisplay& offer, ePOPUPGOODSTYPE popupGoodsType,
                         Callback<void()> onOK, Callback<void()> onCancel);
  void SetCountLabelAndUpdateSlot(int32_t count);  // as near as it can be bought

  void OnBtnMinus() { SetCountLabelAndUpdateSlot(ItemCount - 1); }
  void OnBtnPlus() { SetCountLabelAndUpdateSlot(ItemCount + 1); }
  void OnBtnMax();
  void OnClick_BuyBtn();
  void OnClick_CancelBtn() { OnClickClose(); }
  OPERATIONS(OnBtnMinus, OnBtnPlus, OnBtnMax, OnClick_BuyBtn, OnClick_CancelBtn)
  void OnClickClose() override;

 private:
  void UpdateItemSlot();
  int32_t MaxCount() const;
  void CloseWith(Callback<void()>& answer);

  const GameSupport::StoreDisplay* storedisplaytable_ = nullptr;
  const GameSupport::StoreOffer* storetable_ = nullptr;
  Callback<void()> CallBackOK_, CallBackCancel_;
};
