#pragma once
// UIBookCostumeListPopup: all costumes, each on the hero that it is made for. What is sold can be bought
// here; of the others the book tells where they are found.

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "lobby/book/book_entries.h"
#include "lobby/characters/costume/CostumeLook.h"
#include "lobby/characters/costume/UICostumeListSlot.h"
#include "lobby/inventory/UIAcquisitionInfoUnit.h"
#include "lobby/inventory/bag/FilterHost.h"
#include "screens/UIGoodsUnit.h"

class UIBookCostumeListPopup : public FComponent, public CostumeCellHost, public FilterHost {
  CLASS(UIBookCostumeListPopup, FComponent)

  Ref<Label> kHaveLabel, kHaveLimitedLabel;  // so many of all
  Ref<Picture> kCharTex;                     // of RenderTargetChar
  Ref<Sprite> kDyeSpr;                       // it can be dyed
  Ref<Label> kCostumeNameLabel;
  Ref<FList> BookCostumeListInstance;

  // --- How to get it
  Ref<SceneObject> kBuyBtn;
  Ref<Label> kBuySaleValueLabel;  // the price without the sale; shown with the object above it
  Ref<UIGoodsUnit> kBuyGoodsUnit;
  Ref<SceneObject> kNotBuyObjs;
  Ref<Label> kNotBuyDesc;
  Ref<UIAcquisitionInfoUnit> kAcquisitionInfoUnit;

  // --- What can be changed about it
  Ref<Button> kHairBtn, kAttachBtn, kColorBtn;
  Ref<Sprite> kHairOn, kHairOff, kAttachOn, kAttachOff;
  Ref<Label> kColorCountLabel;
  FIELDS(kHaveLabel, kHaveLimitedLabel, kCharTex, kDyeSpr, kCostumeNameLabel,
         (BookCostumeListInstance, "_BookCostumeListInstance"), kBuyBtn, kBuySaleValueLabel, kBuyGoodsUnit,
         kNotBuyObjs, kNotBuyDesc, kAcquisitionInfoUnit, kHairBtn, kAttachBtn, kColorBtn, kHairOn, kHairOff,
         kAttachOn, kAttachOff, kColorCountLabel)

  void SetFilterWeapon(int32_t charFilter);  // a bit for each hero, by the place in their table
  eContentsPosKind Kind() const override { return eContentsPosKind::COSTUME; }
  GameSupport::BagFilter Filter() const override { return {.characters = static_cast<uint32_t>(filter_)}; }
  void SetFilter(const GameSupport::BagFilter& filter) override {
    SetFilterWeapon(static_cast<int32_t>(filter.characters));
  }

  void OnClick_CostumeBuyBtn();
  void OnClick_HairBtn();
  void OnClick_AttachBtn();
  void OnClick_ColorBtn();
  void OnClick_CostumeViewBtn();
  void OnClick_FilterBtn();
  void OnClick_BackBtn() { OnClickClose(); }
  OPERATIONS(OnClick_CostumeBuyBtn, OnClick_HairBtn, OnClick_AttachBtn, OnClick_ColorBtn,
             OnClick_CostumeViewBtn, OnClick_FilterBtn, OnClick_BackBtn)

  // --- For its cells
  int32_t SeleteCostumeID() const override { return selected_; }
  void OnClick_Costume(int32_t costumeId) override;

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void OnClickClose() override;
  void onCreated() override;
  void onShown() override;
  void onHidden() override;

 private:
  int32_t CostumeCount() { return static_cast<int32_t>(rows_.size()); }
  void UpdateCostume(int32_t index, SceneObject* cell);
  void SetCostumeChar();
  void Restore();
  void CostumePropertyBtnRenewal();
  void ShowWayToGetIt();
  void GoToStore();

  int32_t filter_ = 0;
  std::vector<const BookRow*> rows_;
  int32_t selected_ = -1;
  const GameTable::Costume::Param* costume_ = nullptr;
  CostumeLook look_;
};
