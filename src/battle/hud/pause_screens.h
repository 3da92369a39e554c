#pragma once
// The pause of a battle, and its page that tells how to fight.

#include "battle/hud/training_screens.h"
#include "core/FComponent.h"
#include "engine/ui/label.h"

// The battle waits below it.
class UIGamePausePopup : public FComponent {
  CLASS(UIGamePausePopup, FComponent)

  Ref<Label> lbChapter, lbTitle;
  FIELDS(lbChapter, lbTitle)

  void OnClick_Close();
  void OnClick_ToLobby();  // asks first; lessons are seen to their end
  void OnClick_HelpBtn();
  void OnClick_Effects();  // what the icons over fighters mean
  OPERATIONS(OnClick_Close, OnClick_ToLobby, OnClick_HelpBtn, OnClick_Effects)

  void OnClickClose() override { OnClick_Close(); }
  void Renewal(bool bChildren) override;
  void onShown() override;
  void onHidden() override;

 private:
  void GoToLobby();
};

// Over the pause it leaves the battle as it is. Before the first lesson the battle waits for it.
class UIGamePlayHelpPopup : public FComponent {
  CLASS(UIGamePlayHelpPopup, FComponent)

  struct Move {
    Ref<SkillCommand> place;
    eActionCommand command = eActionCommand::None;
    FIELDS(place, command)
  };
  std::vector<Move> kMoves;
  FIELDS(kMoves)

  void OnClick_BGBtn() { OnClickClose(); }
  OPERATIONS(OnClick_BGBtn)

  void OnClickClose() override;
  void Renewal(bool bChildren) override;
};
