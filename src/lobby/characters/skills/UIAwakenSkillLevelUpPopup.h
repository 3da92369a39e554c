#pragma once
// What the next level of a shared skill brings and costs; and the question before all of them are forgotten.

#include "lobby/characters/skills/UICharAwakenSkillPopup.h"

class UIAwakenSkillLevelUpPopup : public FComponent {
  CLASS(UIAwakenSkillLevelUpPopup, FComponent)

  Ref<Picture> TexIcon;
  Ref<Label> LbName, LbCurrentDesc, LbCurrentLevel, LbNextDesc, LbNextLevel, LbAwakenPoint, LbGold;
  std::vector<Ref<SceneObject>> OnOffObj;  // the cost and the button
  FIELDS(TexIcon, LbName, LbCurrentDesc, LbCurrentLevel, LbNextDesc, LbNextLevel, LbAwakenPoint, LbGold,
         OnOffObj)

  void Set(int32_t index, const AwakenSkillRow& skill);  // before it is shown; the index is that of its cell
  void OnBtnUpgrade();
  OPERATIONS(OnBtnUpgrade)

  void Renewal(bool bChildren = false) override;

 private:
  void OnReqLvUpUserSkill(int32_t result, std::shared_ptr<PktMsgType> pktmsg);

  int32_t index_ = -1;
  const AwakenSkillRow* skill_ = nullptr;
  const GameTable::ItemReqList::Param* cost_ = nullptr;
};

class UICharAwakenSkillResetPopup : public FComponent {
  CLASS(UICharAwakenSkillResetPopup, FComponent)

  Ref<Label> LbAwakenSkillPoint, LbCash;
  FIELDS(LbAwakenSkillPoint, LbCash)

  void OnBtnReset();
  OPERATIONS(OnBtnReset)

  void Renewal(bool bChildren = false) override;

 private:
  void OnReqResetAwakenSkill(int32_t result, std::shared_ptr<PktMsgType> pktmsg);
};
