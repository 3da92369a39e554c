#pragma once
// UICharFavorLevelUpPopup: a hero likes the player more. On the last level a second page tells what that
// brings for the account.

#include <map>

#include "core/FComponent.h"
#include "lobby/inventory/UIItemListSlot.h"

class UICharFavorLevelUpPopup : public FComponent {
  CLASS(UICharFavorLevelUpPopup, FComponent)

  NESTED_ENUM(eFavorLevelUp, int32_t, LevelUp = 0, LevelUpMax = 1, Max = 2)

  Ref<Label> kLevelMaxLabel, kLevelMaxCompensationLabel;
  Ref<Label> kLevelUpNowLabel, kLevelUpNextLabel;
  Ref<UIItemListSlot> kLevelUpItemListSlot;
  FIELDS(kLevelMaxLabel, kLevelMaxCompensationLabel, kLevelUpNowLabel, kLevelUpNextLabel,
         kLevelUpItemListSlot)

  // --- Before it is shown
  void SetLevelUp(bool bLevelUpMax) { bLevelUpMax_ = bLevelUpMax; }  // whether the second page comes
  void SetLevelUpMaxLabel(int32_t level, const std::string& compensation);
  void SetLevelUpLabel(int32_t nowLevel, int32_t nextLevel, int32_t rewardId);

  void ExitLevelUpPopup();  // or on to the second page
  void OnClick_BackBtn() { ExitLevelUpPopup(); }
  OPERATIONS(OnClick_BackBtn)

  void OnClickClose() override { ExitLevelUpPopup(); }
  bool Leave(bool isHome) override;
  void onCreated() override;
  void onShown() override;

 private:
  void Play(eFavorLevelUp page);

  std::map<int32_t, std::string> animationClipDict_;  // by eFavorLevelUp
  bool bLevelUpMax_ = false;
};
