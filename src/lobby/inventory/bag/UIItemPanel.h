#pragma once
// UIItemPanel: the inventory. Five kinds of things, each listed as the player sorts and filters it; a touch
// tells all about one, or chooses it while the player sells, locks or takes apart (BagMode).

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "core/widgets/FTab.h"
#include "core/widgets/FToggle.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "lobby/inventory/bag/BagMode.h"
#include "lobby/inventory/bag/FilterHost.h"

class UIItemPanel : public FComponent, public ItemCellHost, public FilterHost {
  CLASS(UIItemPanel, FComponent)

  NESTED_ENUM(eTabType, int32_t, TabType_None = -1, TabType_Weapon = 0, TabType_Gem = 1, TabType_Card = 2,
              TabType_ItemMat = 3, TabType_Badge = 4)

  Ref<FTab> kItemTab;
  Ref<FList> listItemInstance;
  Ref<Label> kSortLabel;
  Ref<SceneObject> kSortBtn, kOrderBtn;
  Ref<Sprite> kOrderSpr;
  Ref<FToggle> kEquipFilterToggle;  // those in use first
  Ref<SceneObject> kFilterBtn;
  Ref<Label> kHaveLabel, kHaveLimitedLabel;  // places in the bag
  Ref<Label> kNoneLabel;
  Ref<SceneObject> kUsableMark;  // tells what the mark of items means
  Ref<SceneObject> kMenu;        // the ways to the modes
  Ref<SceneObject> kBtnLock, kBtnDecomposition;
  Ref<BagMode> kSellPopup, kLockPopup, kDecompoPopup;
  FIELDS(kItemTab, (listItemInstance, "_listItemInstance"), kSortLabel, kSortBtn, kOrderBtn, kOrderSpr,
         kEquipFilterToggle, kFilterBtn, kHaveLabel, kHaveLimitedLabel, kNoneLabel, kUsableMark, kMenu,
         kBtnLock, kBtnDecomposition, kSellPopup, kLockPopup, kDecompoPopup)

  // --- For other screens
  eContentsPosKind Kind() const override;
  const std::vector<int64_t>& Shown() const { return shown_; }
  int64_t Beside(int64_t uid, int32_t step) const;  // the thing so many places on; 0 when there is none
  const BagMode* Mode() const { return mode_; }
  GameSupport::BagFilter Filter() const override { return filter_; }
  void SetFilter(const GameSupport::BagFilter& filter) override;  // until the next kind is shown
  void RefreshList();
  void SetMode(BagMode* mode);  // null: touches tell all about a thing

  // --- Buttons
  void OnClick_SortBtn();
  void OnClick_OrderBtn();
  void OnClick_FilterBtn();
  void OnClick_InvenBuyBtn();
  void OnClick_ItemMenu01Btn() { SetMode(kSellPopup); }
  void OnClick_ItemMenu02Btn() { SetMode(kLockPopup); }
  void OnClick_ItemMenu03Btn() { SetMode(kDecompoPopup); }
  OPERATIONS(OnClick_SortBtn, OnClick_OrderBtn, OnClick_FilterBtn, OnClick_InvenBuyBtn, OnClick_ItemMenu01Btn,
             OnClick_ItemMenu02Btn, OnClick_ItemMenu03Btn)

  ItemCellMarks MarksOf(const UIItemListSlot& cell) const override;
  void OnClick_Item(UIItemListSlot& cell) override;

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;
  void onHidden() override;

 private:
  bool OnTabItemSelect(int32_t nSelect, SelectEvent type);
  bool EquipFilterToggleCallBack(int32_t nSelect, SelectEvent type);
  void Arrange();
  void List();
  int32_t Count();
  void UpdateCell(int32_t index, SceneObject* cell);
  GameSupport::BagOrder& Order();

  std::vector<int64_t> shown_;
  GameSupport::BagFilter filter_;
  std::array<GameSupport::BagOrder, 5> orders_;  // of each kind
  bool isUp_ = false, usedFirst_ = true;         // of all
  std::array<bool, 5> wasOpen_{};                // the marks of what is new there go when the panel closes
  Ref<BagMode> mode_;
};
