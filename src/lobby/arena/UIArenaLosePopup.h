#pragma once
// UIArenaLosePopup: the team that won the last match against the player, once, on the way back into the
// arena.

#include "core/FComponent.h"
#include "lobby/arena/UIArenaBattleListSlot.h"

class UIArenaLosePopup : public FComponent {
  CLASS(UIArenaLosePopup, FComponent)

  Ref<UIArenaBattleListSlot> kArenaBattleListSlot;
  Ref<Button> kCloseBtn;
  FIELDS(kArenaBattleListSlot, kCloseBtn)

  void OnClick_CloseBtn() { OnClickClose(); }
  OPERATIONS(OnClick_CloseBtn)

  void Renewal(bool bChildren) override;
};
