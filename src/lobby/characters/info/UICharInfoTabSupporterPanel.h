#pragma once
// UICharInfoTabSupporterPanel: the three cards that the character carries, and what they do for it. The
// second and the third one come with a level.

#include "core/FComponent.h"
#include "lobby/characters/skills/UISkillListSlot.h"
#include "lobby/inventory/UIItemListSlot.h"

class UICharInfoTabSupporterPanel : public FComponent, public ItemCellHost {
  CLASS(UICharInfoTabSupporterPanel, FComponent)

  std::vector<Ref<UIItemListSlot>> kCardList;
  std::vector<Ref<Sprite>> kEmptyList;
  std::vector<Ref<Label>> kLockList;  // the object above each covers its place
  Ref<SceneObject> kMainSkill;
  Ref<Label> kMainSkillNameLabel, kMainSkillLevelLabel, kMainSkillTimeLabel, kMainSkillDesceLabel;
  std::vector<Ref<UISkillListSlot>> kSkillList;
  FIELDS(kCardList, kEmptyList, kLockList, kMainSkill, kMainSkillNameLabel, kMainSkillLevelLabel,
         kMainSkillTimeLabel, kMainSkillDesceLabel, kSkillList)

  void OnClick_CardChangeBtn(int32_t index);
  void OnClick_SkillBtn();
  OPERATIONS(OnClick_CardChangeBtn, OnClick_SkillBtn)

  void OnClick_Item(UIItemListSlot&) override {}
  void InitComponent() override;
  void Renewal(bool bChildren = false) override;
  void onShown() override;

 private:
  void ShowCard(size_t place);

  Shared<CharData> chardata_;
};
