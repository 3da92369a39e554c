#pragma once
// UICharInfoTabStatusPanel: how far the character has grown, and what it can.

#include "core/FComponent.h"
#include "core/widgets/UIGaugeUnit.h"
#include "lobby/inventory/UIStatusUnit.h"
#include "state/records/characters.h"

class UICharInfoTabStatusPanel : public FComponent {
  CLASS(UICharInfoTabStatusPanel, FComponent)

  Ref<Label> kNameLabel, kCombatPowerLabel;
  Ref<Button> kMainCharBtn;
  Ref<Label> kLevelLabel;
  Ref<Sprite> kGradeSpr;
  Ref<Button> kGradeUpBtn;  // for grades by light; later ones are awakenings
  Ref<UIGaugeUnit> kGaugeUnit;
  std::vector<Ref<UIStatusUnit>> kStatusUnitList;  // life, attack, defence, critical
  Ref<Button> BtnAwaken, BtnAwakenSkill;
  Ref<Sprite> SprChangeMainCharDisable;  // over the button of who is the main character already
  Ref<Sprite> SprLobbyBgCharSlot;
  Ref<Sprite> SprAttrType;
  Ref<Label> LbAttrType;
  Ref<Sprite> SprUnitType;
  Ref<Label> LbUnitType;
  FIELDS(kNameLabel, kCombatPowerLabel, kMainCharBtn, kLevelLabel, kGradeSpr, kGradeUpBtn, kGaugeUnit,
         kStatusUnitList, BtnAwaken, BtnAwakenSkill, SprChangeMainCharDisable, SprLobbyBgCharSlot,
         SprAttrType, LbAttrType, SprUnitType, LbUnitType)

  void OnClick_MainCharBtn();
  void OnClick_GradeUpBtn();
  void OnBtnAwakenSkill();
  OPERATIONS(OnClick_MainCharBtn, OnClick_GradeUpBtn, OnBtnAwakenSkill)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onShown() override;

 private:
  void ShowGrowth();
  void ShowStats();
  void ShowTypes();
  void OnMsg_MainChar();
  void OnNetCharMain(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  Shared<CharData> chardata_;
};
