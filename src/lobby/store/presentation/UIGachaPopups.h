#pragma once
// What came of a wish. UIGachaConfirmPopup names each prize over its scene, UIGachaGreetingsPopup lets new
// cards introduce themselves, UIGachaResultPopup shows all of it. The prizes are the account's RewardList;
// the board says which one is meant.

#include "core/FComponent.h"
#include "core/widgets/FLabelTextShow.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "screens/UIGoodsUnit.h"

class UIGachaConfirmPopup : public FComponent {
  CLASS(UIGachaConfirmPopup, FComponent)

  Ref<Sprite> kGradeSpr;
  Ref<Label> kNameBGLabel, kNameLabel;  // its shadow, and the name
  Ref<SceneObject> kNew;
  FIELDS(kGradeSpr, kNameBGLabel, kNameLabel, kNew)

  void OnClick_SkipBtn();
  void OnClick_NextBtn();
  OPERATIONS(OnClick_SkipBtn, OnClick_NextBtn)

  bool IsBackButton() override { return false; }
  void SetUIActive(bool bActive, bool bAnimation = true) override;
  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onShown() override;

 private:
  void Name(const RewardData& prize);
  int32_t itemName_ = 0;
  bool isRare_ = false;  // it comes with the second clip
};

class UIGachaGreetingsPopup : public FComponent {
  CLASS(UIGachaGreetingsPopup, FComponent)

  Ref<Picture> kCardTex, kfx_CardTex;
  Ref<Label> kNameLabel, kTextLabel;
  Ref<FLabelTextShow> kLabelTextShow;
  FIELDS(kCardTex, kfx_CardTex, kNameLabel, kTextLabel, kLabelTextShow)

  void OnClick_NextBtn();
  OPERATIONS(OnClick_NextBtn)

  bool IsBackButton() override { return false; }
  void InitComponent() override;
  void onShown() override;
};

class UIGachaResultPopup : public FComponent {
  CLASS(UIGachaResultPopup, FComponent)

  Ref<SceneObject> kNewCardLabel;  // somebody still wants to say hello
  Ref<Button> kBackBtn, kNextBtn, kCloseBtn, kReBtn;
  Ref<SceneObject> kMileage, kDesire, kDesirePointMaxObj;
  Ref<UIGoodsUnit> kPointGoodsUnit, kDesireGoodsUnit;
  std::vector<Ref<UIItemListSlot>> kItemList;
  FIELDS(kNewCardLabel, kBackBtn, kNextBtn, kCloseBtn, kReBtn, kMileage, kDesire, kDesirePointMaxObj,
         kPointGoodsUnit, kDesireGoodsUnit, kItemList)

  void OnClick_NextBtn();
  void OnClick_BackBtn() { OnClickClose(); }
  void OnClick_ReBtn();
  OPERATIONS(OnClick_NextBtn, OnClick_BackBtn, OnClick_ReBtn)

  void DesireEffectHide();

  bool IsBackButton() override;
  void OnClickClose() override;
  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onShown() override;

 private:
  void ShowDesireEffect();
  void Forget();

  std::vector<bool> newlist_;  // what was new at first; greetings clear the marks of the prizes
  Ref<SceneObject> DesireEff_;
  bool wasEffectShown_ = false;  // for this wish
};
