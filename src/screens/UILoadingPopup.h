#pragma once
// UILoadingPopup: covers the screen while another scene loads, with a picture of where the player goes and a
// tip. It closes by itself when the switch is over.
//
// Who starts a switch first writes its kind, and the stage when there is one, to the UIValue board; see
// GameScreens::ShowLoading.

#include "core/FComponent.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"

class UILoadingPopup : public FComponent {
  CLASS(UILoadingPopup, FComponent)

  NESTED_ENUM(eLoadingType, int32_t, NONE = 0, LobbyToStage = 1, StageToLobby = 2, LobbyToTitle = 3,
              LobbyToArena = 4, LobbyToTraining = 5)

  Ref<Label> kNameLabel, kDescLabel;  // of the tip
  Ref<Sprite> kGaugeSpr;
  Ref<Picture> kBGTex;
  Ref<SceneObject> kLoadingToolTipObj;  // all that belongs to the tip
  FIELDS(kNameLabel, kDescLabel, kGaugeSpr, kBGTex, kLoadingToolTipObj)

  void SetTextTooltip();  // another tip
  void SetBGColor(int32_t difficulty);
  OPERATIONS(SetTextTooltip)

  bool IsBackButton() override { return false; }
  void onShown() override;
  void onHidden() override;
  void onFrame() override;

 private:
  void ShowStage(int32_t stageId);
  void ShowFloor(int32_t floor);  // of the tower
  void ShowEvent(int32_t eventId);
  void ShowPicture(const std::string& path, int32_t difficulty = 1);

  int32_t loadingtipgroup_ = 1;
  Ref<Texture> eventPicture_;  // made for this showing
};
