#pragma once
// What all pauses of a battle have, the small one of the games, and the page that tells how to fight.

#include "battle/hud/training_screens.h"
#include "core/FComponent.h"
#include "core/input/BaseCustomInput.h"
#include "engine/ui/label.h"

// The battle waits below it, and goes on when it is closed.
class PausePopup : public FComponent {
  CLASS(PausePopup, FComponent)

  Ref<Label> lbChapter, lbTitle;
  FIELDS(lbChapter, lbTitle)

  void OnClick_HelpBtn();
  OPERATIONS(OnClick_HelpBtn)

  void OnClickClose() override;
  void Renewal(bool bChildren) override;
  void onShown() override;
  void onHidden() override;

 protected:
  // Lessons are seen to their end: then the player is told so, and nothing is asked.
  static void AskToLeave(const Callback<void()>& onLeave, const Callback<void()>& onStay);
  void GoToLobby();
};

class UIGamePausePopup : public PausePopup {
  CLASS(UIGamePausePopup, PausePopup)

  void OnClick_Close() { OnClickClose(); }
  void OnClick_ToLobby();
  OPERATIONS(OnClick_Close, OnClick_ToLobby)
};

// Over the pause it leaves the battle as it is. Before the first lesson the battle waits for it.
class UIGamePlayHelpPopup : public FComponent {
  CLASS(UIGamePlayHelpPopup, FComponent)

  struct Move {
    Ref<SkillCommand> place;
    eActionCommand command = eActionCommand::None;
    FIELDS(place, command)
  };
  struct Key {
    Ref<UIButton> place;  // shows it
    BaseCustomInput::eKeyKind key = BaseCustomInput::eKeyKind::None;
    FIELDS(place, key)
  };
  std::vector<Move> kMoves;
  std::vector<Key> kKeys;  // as the player has chosen them, or the pad's; none on a touch screen
  Ref<Label> kWalkLabel;   // how to walk and look around
  FIELDS(kMoves, kKeys, kWalkLabel)

  void OnClick_BGBtn() { OnClickClose(); }
  OPERATIONS(OnClick_BGBtn)

  void OnClickClose() override;
  void Renewal(bool bChildren) override;
  void onShown() override;

 private:
  void ShowKeys();
};
