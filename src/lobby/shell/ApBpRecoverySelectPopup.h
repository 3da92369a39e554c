#pragma once
// ApBpRecoverySelectPopup: refills AP or BP, the tickets that battles cost: for cash, or with items that the
// player has.
//
// UIApBpRecoverySelectPopup is its screen, UIRecoverySlot one of the two ways.

#include "core/FComponent.h"
#include "core/widgets/FTab.h"
#include "requests/Request.h"
#include "screens/UIGoodsUnit.h"
#include "state/records/characters.h"

class UIApBpRecoverySelectPopup;

class ApBpRecoverySelectPopup {
 public:
  // The offer for cash, by its store id; that of the item stands 100 further on. Null outside the lobby.
  static UIApBpRecoverySelectPopup* ShowApBpRecoverySelectPopup(eGOODSTYPE goodsType, int32_t itemTableID);
};

class UIRecoverySlot : public FSlot {
  CLASS(UIRecoverySlot, FSlot)

  Ref<Label> kExplanLabel;
  Ref<Label> kResultLabel;         // what there will be
  Ref<Label> kCountLabel;          // the cost
  Ref<Label> kQuantityCountLabel;  // what the player has to pay with
  Ref<UIGoodsUnit> kGoodsUnit;
  Ref<SceneObject> kOff;
  Ref<SceneObject> kOn;
  FIELDS(kExplanLabel, kResultLabel, kCountLabel, kQuantityCountLabel, kGoodsUnit, kOff, kOn)

  void SetSlot(eGOODSTYPE goodsType, int32_t itemTableID, bool select, bool bCash = false);
  void UpdateSlot(bool select, bool bCash = false);
  void SetCountLabel();

  // --- How many times; only while it is selected
  void OnClick_MinusBtn() { SetCount(currentIdx_ - 1); }
  void OnClick_PlusBtn() { SetCount(currentIdx_ + 1); }
  void OnClick_MaxBtn() { SetCount(maxValue_); }
  OPERATIONS(OnClick_MinusBtn, OnClick_PlusBtn, OnClick_MaxBtn)

  bool MatCheck() const;  // it can be paid
  int32_t GetStoreTableID() const { return storeTableData_ ? storeTableData_->ID : 0; }
  int32_t GetUseItemCount() const { return currentIdx_; }
  int64_t GetRecoveryValue() const;  // what it refills in all
  const GameTable::Item::Param* GetItemData() const { return itemTableData_; }

 private:
  void SetCount(int32_t count);
  void ShowCashWay();
  bool ShowItemWay();
  int64_t Cost() const;

  eGOODSTYPE goodsType_ = eGOODSTYPE::NONE;
  bool select_ = false;
  bool bCash_ = false;
  const GameTable::Store::Param* storeTableData_ = nullptr;
  const GameTable::Item::Param* itemTableData_ = nullptr;
  int32_t currentIdx_ = 1;
  int32_t maxValue_ = 1;
  int32_t addValue_ = 0;  // that one refills
  int64_t quantityCnt_ = 0;
};

class UIApBpRecoverySelectPopup : public FComponent {
  CLASS(UIApBpRecoverySelectPopup, FComponent)

  NESTED_ENUM(eRecoverySelectType, int32_t, Cash = 0, Item = 1)  // also the tabs

  Ref<FTab> kSelectTab;
  Ref<UIRecoverySlot> kCashBtn;
  Ref<UIRecoverySlot> kItemBtn;
  Ref<Button> kConfirmBtn;
  Ref<Button> kCancelBtn;
  FIELDS(kSelectTab, kCashBtn, kItemBtn, kConfirmBtn, kCancelBtn)

  void InitApBpRecoverySelectPopup(eGOODSTYPE goodsType, int32_t itemTableID);  // and shows it
  bool OnSelectTabSelect(int32_t nSelect, SelectEvent type);
  void OnClick_ConfirmBtn();
  void OnClick_CancelBtn() { OnClickClose(); }
  void OnClick_BGBtn() { OnClickClose(); }
  OPERATIONS(OnClick_ConfirmBtn, OnClick_CancelBtn, OnClick_BGBtn)
  void OnNetPurchaseBuyAP(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  void Renewal(bool bChildren = false) override;
  void onCreated() override;

 private:
  void BuyForCash();
  void UseItems();

  eGOODSTYPE goodsType_ = eGOODSTYPE::NONE;
  int32_t itemTableID_ = 0;
  eRecoverySelectType recoverySelectType_ = eRecoverySelectType::Cash;
  int64_t recoveryValue_ = 0;  // of the last request
};
