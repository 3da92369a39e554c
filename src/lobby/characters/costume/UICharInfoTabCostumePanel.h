#pragma once
// UICharInfoTabCostumePanel: the clothes of one character, to try on, change, dye, wear and buy.
//
// Whatever is tried on is a preview: the account changes only by an answer of the server, and who leaves the
// page finds the character in the clothes that it wears.

#include "core/FComponent.h"
#include "core/widgets/FList.h"
#include "lobby/characters/costume/CostumeLook.h"
#include "lobby/characters/costume/UICostumeListSlot.h"
#include "net/records/PktMsgType.h"
#include "screens/UIGoodsUnit.h"

class UICharInfoPanel;

class UICharInfoTabCostumePanel : public FComponent, public CostumeCellHost {
  CLASS(UICharInfoTabCostumePanel, FComponent)

  Ref<FList> CostumeListInstance;
  Ref<Label> kNameLabel;

  // --- One of these says what can be done with the selected costume
  Ref<Button> kBuyBtn;
  Ref<Label> kBuySaleValueLabel;  // the price without the sale; shown with the object above it
  Ref<UIGoodsUnit> kBuyGoodsUnit;
  Ref<Button> kEquipBtn, kEquipSetColorBtn, kCharBuyBtn;
  Ref<SceneObject> kDeactivated;  // nothing, and why
  Ref<Label> kDeactivatedLabel;

  // --- What can be changed about it
  Ref<Button> kHairBtn;
  Ref<Sprite> kHairOn, kHairOff;
  Ref<Button> kColorBtn;
  Ref<Button> kAttachBtn;
  Ref<Sprite> kAttachOn, kAttachOff;
  Ref<Button> BtnOtherParts;
  Ref<Sprite> SprOtherPartsOn, SprOtherPartsOff;
  Ref<Label> kColorCountLabel;

  // --- What it adds to the character, and what all owned costumes do
  Ref<SceneObject> kCostumeStat1, kCostumeStat2;
  Ref<Label> kCostumeStatEmptyLabel;
  Ref<Label> kCostumeStat1StatName, kCostumeStat1StatNum;
  Ref<Label> kCostumeStat2StatName1, kCostumeStat2StatNum1, kCostumeStat2StatName2, kCostumeStat2StatNum2;
  std::vector<Ref<Label>> kTotalStatName, kTotalStatNum;

  Ref<SceneObject> kDyeico, kDyeBtn;
  Ref<Sprite> kDyeSpr;
  FIELDS((CostumeListInstance, "_CostumeListInstance"), kNameLabel, kBuyBtn, kBuySaleValueLabel,
         kBuyGoodsUnit, kEquipBtn, kEquipSetColorBtn, kCharBuyBtn, kDeactivated, kDeactivatedLabel, kHairBtn,
         kHairOn, kHairOff, kColorBtn, kAttachBtn, kAttachOn, kAttachOff, BtnOtherParts, SprOtherPartsOn,
         SprOtherPartsOff, kColorCountLabel, kCostumeStat1, kCostumeStat2, kCostumeStatEmptyLabel,
         kCostumeStat1StatName, kCostumeStat1StatNum, kCostumeStat2StatName1, kCostumeStat2StatNum1,
         kCostumeStat2StatName2, kCostumeStat2StatNum2, kTotalStatName, kTotalStatNum, kDyeico, kDyeBtn,
         kDyeSpr)

  void SetSeleteCostumeID(int32_t tableid, bool disable);  // disable: the page is being left
  void Restore();                                          // dresses the character in the selection again
  int32_t GetCostumeStateFlag() const { return look_.Flags(); }
  void SetSpringScroll(int32_t number);
  static void ShowInLobby(const ::CharData& character);  // new clothes of one that stands there

  void OnClick_ViewBtn();
  void OnClick_HairBtn();
  void OnClick_ColorBtn();
  void OnClick_AttachBtn();
  void OnBtnOtherParts();
  void OnClick_DyeBtn();
  void OnClick_BuyBtn();
  void OnClick_EquipBtn();
  void OnClick_EquipSetColorBtn();
  void OnClick_CharBuyBtn();
  OPERATIONS(OnClick_ViewBtn, OnClick_HairBtn, OnClick_ColorBtn, OnClick_AttachBtn, OnBtnOtherParts,
             OnClick_DyeBtn, OnClick_BuyBtn, OnClick_EquipBtn, OnClick_EquipSetColorBtn, OnClick_CharBuyBtn)

  // --- For its cells
  int32_t SeleteCostumeID() const override { return selected_ ? selected_->ID : -1; }
  const CharData* Wearer() const override { return chardata_.get(); }
  void OnClick_Costume(int32_t costumeId) override { SetSeleteCostumeID(costumeId, false); }

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onCreated() override;
  void onShown() override;
  void onHidden() override;

 private:
  using Costume = GameTable::Costume::Param;
  int32_t CostumeCount() { return static_cast<int32_t>(costumes_.size()); }
  void UpdateCostume(int32_t index, SceneObject* cell);
  int32_t PlaceOf(int32_t costumeId) const;  // in the list; -1 for none
  bool IsWorn() const;
  bool HasOwnDye() const { return look_.color >= selected_->ColorCnt; }

  void ShowSwitches();
  void ShowStats();
  void ShowAction();
  void ShowPrice();
  void Wear();
  void OnNetCharCostumeEquip(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  Shared<::CharData> chardata_;
  std::vector<const Costume*> costumes_;
  const Costume* selected_ = nullptr;
  CostumeLook look_;
  DateTime opened_;  // for sales that end
};
