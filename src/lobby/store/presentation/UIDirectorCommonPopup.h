#pragma once
// UIDirectorCommonPopup: the buttons over a scene that waits for the player. Each of them leads on.

#include "assets/tables/game_table.h"
#include "core/FComponent.h"
#include "engine/ui/label.h"

class UIDirectorCommonPopup : public FComponent {
  CLASS(UIDirectorCommonPopup, FComponent)

  NESTED_ENUM(eUITYPE, int32_t, NONE = 0, SKIP = 1, CONFIRM = 2, TAPTONEXT = 3, SKIP_TAPTONEXT = 4)

  Ref<Button> kSkipBtn, kConfirmBtn, kTapToNextBtn;
  Ref<SceneObject> kTapToNext;  // tells that a tap leads on
  Ref<SceneObject> kHero;       // somebody new, with a word of their own
  Ref<Label> kNameLabel, kTalkLabel;
  FIELDS(kSkipBtn, kConfirmBtn, kTapToNextBtn, kTapToNext, kHero, kNameLabel, kTalkLabel)

  void SetUIType(eUITYPE type);
  void SetHero(const GameTable::Character::Param* hero);  // null for none

  void OnClick_SkipBtn() { GoOn(); }
  void OnClick_ConfirmBtn() { GoOn(); }
  void OnClick_TapToNextBtn() { GoOn(); }
  OPERATIONS(OnClick_SkipBtn, OnClick_ConfirmBtn, OnClick_TapToNextBtn)

  bool IsBackButton() override { return false; }
  void InitComponent() override { SetUIType(eUITYPE::NONE); }
  void OnClickClose() override;
  void Renewal(bool bChildren = false) override;
  void onShown() override;

 private:
  void GoOn();
  eUITYPE etype_ = eUITYPE::NONE;
};
