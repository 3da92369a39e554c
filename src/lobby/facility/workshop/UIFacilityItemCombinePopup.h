#pragma once
// UIFacilityItemCombinePopup: what the apothecary makes next, and how many. Recipes stand in tabs by the
// level that they need; each shows its materials, its price and how long it takes.
//
// It works for the facility on the board (FacilityID). UIFacilityItemCombineListSlot is a recipe in its list.

#include "assets/tables/game_table.h"
#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "core/widgets/FSlot.h"
#include "core/widgets/FTab.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "screens/UIGoodsUnit.h"
#include "state/records/places.h"

using Recipe = GameTable::FacilityItemCombine::Param;

class UIFacilityItemCombineListSlot : public FSlot {
  CLASS(UIFacilityItemCombineListSlot, FSlot)

  Ref<Sprite> kSelSpr;
  Ref<Label> kNameLabel, kDescLabel;
  Ref<Label> kItemCountLabel;  // what the player has of it
  Ref<UIItemListSlot> kItemListSlot;
  FIELDS(kSelSpr, kNameLabel, kDescLabel, kItemCountLabel, kItemListSlot)

  void UpdateSlot(const Recipe& recipe, bool isChosen);
  void OnClick_Slot();
  OPERATIONS(OnClick_Slot)

 private:
  const Recipe* data_ = nullptr;
};

class UIFacilityItemCombinePopup : public FComponent {
  CLASS(UIFacilityItemCombinePopup, FComponent)

  Ref<FTab> kMainTab;
  Ref<FList> ItemListInstance;
  std::vector<Ref<UIItemListSlot>> kMatItemList;
  Ref<Label> kTimeLabel, kReleaseTimeLabel;  // of one; of all, with the help of a card
  Ref<Label> kItemCombineCountLabel;
  Ref<UIGoodsUnit> kGoodsUnit;
  Ref<Button> kSeleteBtn;
  FIELDS(kMainTab, (ItemListInstance, "_ItemListInstance"), kMatItemList, kTimeLabel, kReleaseTimeLabel,
         kItemCombineCountLabel, kGoodsUnit, kSeleteBtn)

  int32_t SeleteID() const { return recipe_ ? recipe_->ID : -1; }
  void SetSeleteID(int32_t id);

  void OnClick_PlusBtn() { SetCount(count_ + 1); }
  void OnClick_MinusBtn() { SetCount(count_ - 1); }
  void OnClick_MaxBtn() { SetCount(maxCount_); }
  void OnClick_SeleteBtn();
  void OnClick_CloseBtn() { OnClickClose(); }
  OPERATIONS(OnClick_PlusBtn, OnClick_MinusBtn, OnClick_MaxBtn, OnClick_SeleteBtn, OnClick_CloseBtn)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;

 private:
  bool OnMainTabSelect(int32_t nSelect, SelectEvent type);
  void UpdateRow(int32_t index, SceneObject* row);
  int32_t Count() { return static_cast<int32_t>(recipes_.size()); }
  void SetCount(int32_t count);

  Shared<FacilityData> facility_;
  std::vector<const Recipe*> recipes_;  // of the tab
  const Recipe* recipe_ = nullptr;
  const GameTable::ItemReqList::Param* cost_ = nullptr;  // of one
  int32_t count_ = 1, maxCount_ = 1;
  bool hasMaterials_ = false;  // for so many
};
