#pragma once
// UICharInfoTabSkillPanel: the four skills that the character takes into battle, what it trains, and the way
// to the training yard.

#include "core/FComponent.h"
#include "lobby/characters/skills/UISkillLevelUpListSlot.h"
#include "lobby/characters/skills/UISkillListSlot.h"

class UICharInfoTabSkillPanel : public FComponent {
  CLASS(UICharInfoTabSkillPanel, FComponent)

  std::vector<Ref<UISkillListSlot>> kSkillListSlotList;
  std::vector<Ref<UISkillLevelUpListSlot>> kSkillLevelUpList;
  std::vector<Ref<Sprite>> kNoticeList;  // of the four skills: there is something to learn
  Ref<Button> kTrainingBtn;
  FIELDS(kSkillListSlotList, kSkillLevelUpList, kNoticeList, kTrainingBtn)

  void HideSkillLevelUpEffectWithSlot();
  void OnClick_TrainingBtn();
  OPERATIONS(OnClick_TrainingBtn)

  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onShown() override;

 private:
  Shared<CharData> chardata_;
};
