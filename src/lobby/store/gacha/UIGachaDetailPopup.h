#pragma once
// UIGachaDetailPopup: what a wish can bring and how likely each thing is, one by one and by grade.

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "core/widgets/FSlot.h"
#include "engine/ui/grid.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"

struct GachaDetailData {  // a prize
  int32_t Grade = 0;
  std::string Name;
  int32_t Rate = 0;     // its weight among all of the group
  std::string Percent;  // the same as players read it
  int32_t ProductType = 0, ProductIndex = 0;
  int32_t Value = 0;  // above 0: it comes more often than usual
};

class UIGachaDetailListSlot : public FSlot {
  CLASS(UIGachaDetailListSlot, FSlot)

  Ref<Sprite> kGradeSpr;
  Ref<Label> kNameLabel, kRateLabel;
  Ref<Sprite> kRateUpSpr;
  Ref<Picture> kWeaponCharTex;  // whose weapon it is
  Ref<Sprite> kCardTypeSpr;
  FIELDS(kGradeSpr, kNameLabel, kRateLabel, kRateUpSpr, kWeaponCharTex, kCardTypeSpr)

  void UpdateSlot(const GachaDetailData& data);
  void OnClick_Slot();
  OPERATIONS(OnClick_Slot)

 private:
  void ShowRate(bool isRaised);
  GachaDetailData data_;
};

class UIGachaDetailPopup : public FComponent {
  CLASS(UIGachaDetailPopup, FComponent)

  std::vector<Ref<Label>> kRateLabelList;  // of the grades, from 1 on
  std::vector<Ref<Sprite>> kRatSprList;    // above the labels; those that nothing has are hidden
  Ref<Grid> kRateGrid;                     // that they stand in
  Ref<FList> CardListInstance;
  FIELDS(kRateLabelList, kRatSprList, kRateGrid, (CardListInstance, "_CardListInstance"))

  static void Open(int32_t storeId);

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;

 private:
  void UpdateCardListSlot(int32_t index, SceneObject* slot);
  int32_t GetCardElementCount() { return static_cast<int32_t>(gachadetaillist_.size()); }
  float PercentOf(int32_t weight) const;

  std::vector<GachaDetailData> gachadetaillist_;
  int32_t totalrate_ = 0;
};
