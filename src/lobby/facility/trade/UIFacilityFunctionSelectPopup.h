#pragma once
// UIFacilityFunctionSelectPopup: what can go along with a trade to change it. The choice goes back to the
// trade that opened it; nothing is spent before the trade.

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "rules/facility_trades.h"

class UIFacilityTrade;

class UIFacilityFunctionSelectPopup : public FComponent, public ItemCellHost {
  CLASS(UIFacilityFunctionSelectPopup, FComponent)

  Ref<FList> itemList;
  Ref<UIItemListSlot> rewardItemListSlot;  // the chosen one
  Ref<SceneObject> functionNameSprObj;
  Ref<Label> functionNameSprLabel, functionInfoLabel;
  std::vector<Ref<SceneObject>> clearBtnList;  // the first while one is chosen, else the second
  FIELDS(itemList, rewardItemListSlot, functionNameSprObj, functionNameSprLabel, functionInfoLabel,
         clearBtnList)

  static void Show(UIFacilityTrade& trade);  // in the lobby

  void OnClick_SelectItem(const GameTable::Item::Param* itemParam);
  void OnClick_ClearBtn() { OnClick_SelectItem(nullptr); }
  void OnClick_HelpBtn();
  void OnClick_ApplyBtn();
  OPERATIONS(OnClick_ClearBtn, OnClick_HelpBtn, OnClick_ApplyBtn)

  void OnClick_Item(UIItemListSlot& cell) override { OnClick_SelectItem(cell.Thing().itemRow); }

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;

 private:
  const economy::TradeAddOn* Chosen() const;
  void ShowChosen(const economy::TradeAddOn& addOn);
  void UpdateCell(int32_t index, SceneObject* cell);
  int32_t Count() { return static_cast<int32_t>(addOnParamList_.size()); }

  Ref<UIFacilityTrade> trade_;
  std::vector<const economy::TradeAddOn*> addOnParamList_;
  int32_t item_ = 0;  // of the chosen one
};
