#pragma once
// UIGemOptChangePopup: rolls one of a gem's options again. The new one waits on the gem until the player has
// chosen between the two, also when the popup closes or the game ends in between.

#include "core/FComponent.h"
#include "lobby/inventory/UIGemOptUnit.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "requests/Request.h"
#include "screens/UIGoodsUnit.h"

class UIGemOptChangePopup : public FComponent {
  CLASS(UIGemOptChangePopup, FComponent)

  Ref<Sprite> kGradeSpr;
  Ref<Label> kNameLabel;
  Ref<Sprite> kOptEFFSpr;  // around the chosen option
  std::vector<Ref<UIItemListSlot>> kMatItemList;
  std::vector<Ref<UIGemOptUnit>> kGemOptList;
  Ref<UIGemOptUnit> kGemOptUnit_Now, kGemOptUnit_Next;
  Ref<Label> kHintLabel;  // in their place until one is chosen
  Ref<SceneObject> kChangeEff;
  Ref<UIGoodsUnit> kGoldGoodsUnit;
  Ref<Sprite> kArrowSpr;
  Ref<Button> kLevelUpBtn, kNowSeletBtn, kNextSeletBtn;
  FIELDS(kGradeSpr, kNameLabel, kOptEFFSpr, kMatItemList, kGemOptList, kGemOptUnit_Now, kGemOptUnit_Next,
         kHintLabel, kChangeEff, kGoldGoodsUnit, kArrowSpr, kLevelUpBtn, kNowSeletBtn, kNextSeletBtn)

  void OnClick_OptBtn(int32_t index);
  void OnClick_LevelUpBtn();
  void OnClick_NowSeletBtn() { Keep(false); }
  void OnClick_NextSeletBtn() { Keep(true); }
  OPERATIONS(OnClick_OptBtn, OnClick_LevelUpBtn, OnClick_NowSeletBtn, OnClick_NextSeletBtn)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onShown() override;

 private:
  bool IsWaiting() const { return gemdata_ && gemdata_->TempOptIndex != -1; }  // for the player's choice
  bool Refuses(int32_t option) const;                                          // and says why
  void ShowChoice();
  void Keep(bool isNew);
  void OnNetGemChangeOpt(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  void OnNetGemSeleteGem(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
  Routine Draw();

  Shared<GemData> gemdata_;
  Request request_;
  int32_t seleteopt_ = -1;
  bool hasMaterials_ = true, isDrawing_ = false;
};
