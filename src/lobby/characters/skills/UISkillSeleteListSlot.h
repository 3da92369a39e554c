#pragma once
// UISkillSeleteListSlot: a skill that the character can learn and put into one of its four places.

#include "lobby/characters/skills/SkillCell.h"

class UISkillSeleteListSlot : public SkillCell {
  CLASS(UISkillSeleteListSlot, SkillCell)

  Ref<Sprite> kNameSpr;
  Ref<Label> kNameLabel;
  std::vector<Ref<Sprite>> kOpenOnList, kOpenOffList;
  Ref<Sprite> kTypeSpr, kSelSpr;
  Ref<SceneObject> kLock;
  Ref<Label> kLockLevelLabel;
  Ref<SceneObject> kGet;   // it can be learned
  Ref<SceneObject> kSlot;  // it is in one of the places
  Ref<Label> kNumberLabel;
  int32_t kSkillSlot = 0;  // the place of its skill in the character's list, from 1
  FIELDS(kNameSpr, kNameLabel, kOpenOnList, kOpenOffList, kTypeSpr, kSelSpr, kLock, kLockLevelLabel, kGet,
         kSlot, kNumberLabel, kSkillSlot)

  void UpdateSlot(const CharData& character);
  void ShowEffect() override;

  void OnClick_Slot();
  OPERATIONS(OnClick_Slot)
};
