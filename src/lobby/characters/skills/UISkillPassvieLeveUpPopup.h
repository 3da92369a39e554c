#pragma once
// UISkillPassvieLeveUpPopup: what the next level of a skill brings and costs; or, for a skill that the
// character hasn't learned yet, what learning it costs.

#include "core/FComponent.h"
#include "lobby/characters/skills/SkillCell.h"

class UISkillPassvieLeveUpPopup : public FComponent {
  CLASS(UISkillPassvieLeveUpPopup, FComponent)

  Ref<SceneObject> kUpgrade, kSelect;  // one of the two views
  Ref<SceneObject> kPoint, kGold;      // the costs
  Ref<Sprite> kSkillSpr;
  Ref<Label> kNameLabel;
  Ref<Label> kBefore_LevelLabel, kBefore_DecsLabel, kNext_LevelLabel, kNext_DecsLabel;
  Ref<Label> kPointLabel, kGoldLabel;
  Ref<SceneObject> kDisableSpr;  // in place of the button, while the character's level is too low
  Ref<Label> kDisableLabel;
  Ref<Button> kUpgradeBtn;
  Ref<Sprite> kSelectSkillIconSpr;
  Ref<Label> kSelectNameLabel, kSelectDescLabel;
  FIELDS(kUpgrade, kSelect, kPoint, kGold, kSkillSpr, kNameLabel, kBefore_LevelLabel, kBefore_DecsLabel,
         kNext_LevelLabel, kNext_DecsLabel, kPointLabel, kGoldLabel, kDisableSpr, kDisableLabel, kUpgradeBtn,
         kSelectSkillIconSpr, kSelectNameLabel, kSelectDescLabel)

  static void Open(SkillCell& cell);  // about the skill of the cell, which celebrates when it has grown

  void OnClick_UpgradeBtn();
  void OnClick_CancelBtn() { OnClickClose(); }
  OPERATIONS(OnClick_UpgradeBtn, OnClick_CancelBtn)

  void Renewal(bool bChildren = false) override;

 private:
  void ShowLevels(int32_t level);
  void ShowCost(const GameTable::ItemReqList::Param* cost);
  std::string EffectAt(int32_t level) const;
  void OnNetCharSkillPassiveOpen(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  Shared<CharData> chardata_;
  const GameSupport::SkillRow* skill_ = nullptr;
  int32_t sent_ = -1;  // the skill that was asked for last
  Ref<SkillCell> cell_;
};
