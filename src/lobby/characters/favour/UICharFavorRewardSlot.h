#pragma once
// UICharFavorRewardSlot: a level of a hero's favour, and what it brings.

#include "engine/ui/button.h"
#include "lobby/inventory/UIItemListSlot.h"

class UICharFavorRewardSlot : public FSlot {
  CLASS(UICharFavorRewardSlot, FSlot)

  Ref<UIItemListSlot> kItemListSlot;
  Ref<Sprite> kFavorLevelSpr;
  Ref<Label> kFavorLevelLabel;
  Ref<Sprite> kFavorSpr;
  Ref<SceneObject> kGet;
  Ref<Sprite> kCompleteSpr;  // the hero has reached the level
  Ref<Button> kRewardBtn;
  FIELDS(kItemListSlot, kFavorLevelSpr, kFavorLevelLabel, kFavorSpr, kGet, kCompleteSpr, kRewardBtn)

  void UpdateSlot(int32_t index, const GameTable::LevelUp::Param& data);
  void SetReward(bool bComplete);
  void SetRewardButton(bool enable);

  void OnClick_Slot();  // all about the reward
  OPERATIONS(OnClick_Slot)

 private:
  const GameTable::Random::Param* reward_ = nullptr;
};
