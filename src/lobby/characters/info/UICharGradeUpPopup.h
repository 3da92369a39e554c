#pragma once
// UICharGradeUpPopup: what the character's next grade costs. Later grades are awakenings and look different.
// UIResultCharGradeUpPopup shows what came of it, over the presentation.

#include "core/FComponent.h"
#include "lobby/inventory/UIItemListSlot.h"
#include "screens/UIGoodsUnit.h"

// One more star: where it shines, and in which colour.
struct GradeStar {
  int32_t place;  // in its row
  bool isAwakening;
  static GradeStar After(int32_t grade);             // of the step from this grade to the next
  void Show(Sprite* glow, const Sprite* row) const;  // over the star itself; the two stand side by side
};

class UICharGradeUpPopup : public FComponent {
  CLASS(UICharGradeUpPopup, FComponent)

  Ref<Picture> kCharTexture;
  Ref<Label> kNameLabel;
  Ref<Sprite> kGradeNowSpr, kGradeNextSpr, kGradeEffSpr;
  Ref<UIGoodsUnit> kGoodsUnit;
  Ref<Button> kCancelBtn, kUpgradeBtn;
  std::vector<Ref<UIItemListSlot>> kMatItemList;
  Ref<Label> LbAwakenPoint, LbGradeUp;
  FIELDS(kCharTexture, kNameLabel, kGradeNowSpr, kGradeNextSpr, kGradeEffSpr, kGoodsUnit, kCancelBtn,
         kUpgradeBtn, kMatItemList, LbAwakenPoint, LbGradeUp)

  void OnClick_CancelBtn() { OnClickClose(); }
  void OnClick_UpgradeBtn();
  OPERATIONS(OnClick_CancelBtn, OnClick_UpgradeBtn)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onShown() override;

 private:
  const GameTable::ItemReqList::Param* Cost() const;  // none at the end
  void ShowMaterials(const GameTable::ItemReqList::Param& cost);
  void OnNetCharGardeUpRequest(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  Shared<CharData> chardata_;
  bool hasMaterials_ = true;
};

class UIResultCharGradeUpPopup : public FComponent {
  CLASS(UIResultCharGradeUpPopup, FComponent)

  Ref<SceneObject> kCharView, kCharInfo;
  Ref<Picture> kCharTex;
  Ref<Label> kCharNameLabel;
  Ref<Sprite> kCharGradeSpr, kCharGradeEff, SprComplete, SprComplete2;
  Ref<Button> kConfirmBtn;
  FIELDS(kCharView, kCharInfo, kCharTex, kCharNameLabel, kCharGradeSpr, kCharGradeEff, SprComplete,
         SprComplete2, kConfirmBtn)

  void OnClick_ConfirmBtn();
  OPERATIONS(OnClick_ConfirmBtn)

  void InitComponent() override;
  bool IsBackButton() override { return false; }
  void onCreated() override;
  void onShown() override;

 private:
  void SetCharacter(const CharData& character);
  bool isFirstAwakening_ = false;
  int32_t depth_ = 0;  // of its panel; the presentation lifts it
};
