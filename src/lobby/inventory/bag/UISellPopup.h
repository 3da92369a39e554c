#pragma once
// The last question before things go: UISellPopup sells what is chosen in the inventory, UISellSinglePopup
// one thing from the screen that tells all about it, UIDecompositionPopup takes things apart.

#include "core/FComponent.h"
#include "core/enums/items.h"
#include "core/widgets/FList.h"
#include "engine/ui/label.h"
#include "engine/ui/slider.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "requests/Request.h"
#include "screens/UIGoodsUnit.h"

// A slider for how many of a stack: full for a single one, else at the left for one.
namespace sale {
float SliderAt(int32_t count, int32_t owned);
}

class UISellPopup : public FComponent {
  CLASS(UISellPopup, FComponent)

  Ref<Label> kNameLabel;
  Ref<UIGoodsUnit> kGoodsUnit_00, kGoodsUnit_01;  // supporter points; gold, or coins of the arena
  Ref<FList> ItemListInstance;
  FIELDS(kNameLabel, kGoodsUnit_00, kGoodsUnit_01, (ItemListInstance, "_ItemListInstance"))

  void OnClick_SellBtn();
  void OnClick_CancleBtn() { OnClickClose(); }
  OPERATIONS(OnClick_SellBtn, OnClick_CancleBtn)

  void Renewal(bool bChildren = false) override;
  void InitComponent() override;
  void onCreated() override;
  void onShown() override;

 protected:
  struct Sale {
    eContentsPosKind kind = eContentsPosKind::NONE_;
    std::vector<int64_t> uids;
    int32_t count = 1;  // of a stack
  };
  virtual Sale Chosen() const;
  virtual void OnSold() {}
  static void Fill(UIItemListSlot& cell, const Sale& sale, int32_t index);
  Sale sale_;

 private:
  void UpdateCell(int32_t index, SceneObject* cell);
  int32_t Count() { return static_cast<int32_t>(sale_.uids.size()); }
  void SellItemList();
  void OnNetSell(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  int64_t receiveGold_ = 0;  // as it was shown
};

class UISellSinglePopup : public UISellPopup {
  CLASS(UISellSinglePopup, UISellPopup)

  NESTED_ENUM(eSELLTYPE, int32_t, NONE = 0, WEAPON = 1, GEM = 2, CARD = 3, ITEM = 4, BADGE = 5)

  Ref<UIItemListSlot> kItemListSlot;
  Ref<SceneObject> kSellPopupCountSlide;
  Ref<Slider> kSellSlider;
  Ref<Label> kSellSlideCountLabel;
  FIELDS(kItemListSlot, kSellPopupCountSlide, kSellSlider, kSellSlideCountLabel)

  void OnClick_MinusBtn() { SetCount(sale_.count - 1); }
  void OnClick_PlusBtn() { SetCount(sale_.count + 1); }
  void OnClick_MaxBtn();
  void OnChange_SellSlide();
  OPERATIONS(OnClick_MinusBtn, OnClick_PlusBtn, OnClick_MaxBtn, OnChange_SellSlide)

  void Renewal(bool bChildren = false) override;
  void onShown() override;
  void onHidden() override;

 protected:
  Sale Chosen() const override;
  void OnSold() override;

 private:
  void ShowStage(bool isShown) const;
  void SetCount(int32_t count);
};

class UIDecompositionPopup : public FComponent {
  CLASS(UIDecompositionPopup, FComponent)

  Ref<Label> TitleLabel;
  Ref<FList> MaterialList, ResultList;
  FIELDS(TitleLabel, MaterialList, ResultList)

  void SetData(eContentsPosKind kind, std::vector<int64_t> uids);  // before it is shown
  void OnClick_Decomposition();
  OPERATIONS(OnClick_Decomposition)

  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onHidden() override;

 private:
  void UpdateMaterial(int32_t index, SceneObject* cell);
  void UpdateResult(int32_t index, SceneObject* cell);
  int32_t Materials() { return static_cast<int32_t>(uids_.size()); }
  int32_t Results() { return static_cast<int32_t>(parts_.size()); }
  void OnNetAckDecomposition(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void OnRewardsSeen();

  eContentsPosKind kind_ = eContentsPosKind::NONE_;
  std::vector<int64_t> uids_;
  SharedList<RewardData> parts_;
};
