#pragma once
// The screens around a fight: its banner at the start, the pause, and the result.

#include "core/FComponent.h"
#include "engine/ui/label.h"

// Names the stage, and leaves by itself.
class UIGameStartPanel : public FComponent {
  CLASS(UIGameStartPanel, FComponent)

  Ref<Label> kPlaceLabel, kNameLabel;
  FIELDS(kPlaceLabel, kNameLabel)

  void Renewal(bool bChildren) override;
  void onShown() override;

 private:
  void Leave() { SetUIActive(false, true); }
};

// The battle waits below it.
class UIGamePausePopup : public FComponent {
  CLASS(UIGamePausePopup, FComponent)

  Ref<Label> lbChapter, lbTitle;
  FIELDS(lbChapter, lbTitle)

  void OnClick_Close();
  void OnClick_ToLobby();  // asks first
  void OnClick_Effects();  // what the icons over fighters mean
  OPERATIONS(OnClick_Close, OnClick_ToLobby, OnClick_Effects)

  void OnClickClose() override { OnClick_Close(); }
  void Renewal(bool bChildren) override;
  void onShown() override;

 private:
  void GoToLobby();
};

// A stage that is won: its time and best combo, its missions with a star for each that is done, and what it
// brings. What was found on the way is shown in the lobby.
class UIGameResultPanel : public FComponent {
  CLASS(UIGameResultPanel, FComponent)

  Ref<Label> kTitleLabel, kComboLabel, kTimeLabel, kGoldLabel, kExpLabel;
  std::vector<Ref<SceneObject>> kMissionInfoList, kMissionStarList;
  std::vector<Ref<Label>> kMissionLabelList;
  Ref<SceneObject> kConfirm;
  FIELDS(kTitleLabel, kComboLabel, kTimeLabel, kGoldLabel, kExpLabel, kMissionInfoList, kMissionStarList,
         kMissionLabelList, kConfirm)

  void OnClick_Exit();
  OPERATIONS(OnClick_Exit)

  bool IsBackButton() override { return false; }
  void Renewal(bool bChildren) override;
  void onShown() override;

 private:
  void RenewalMissions();
  Routine StartStage();  // one mission after the other
};
