#pragma once
// The place to look at the results of stages without playing them. It plays on this device's own account,
// without a server.

#include "core/FComponent.h"

class UIResultGallery : public FComponent {
  CLASS(UIResultGallery, FComponent)

  void OnClick_Story();  // shown in the lobby, as after a battle
  void OnClick_Ranks();  // the same with several new ranks
  void OnClick_TimeAttack();
  void OnClick_Event();
  void OnClick_FastQuest();              // here, and another one from the result
  void OnClick_Tutorial(int32_t fight);  // the first, second or third one of all, as a new player
  OPERATIONS(OnClick_Story, OnClick_Ranks, OnClick_TimeAttack, OnClick_Event, OnClick_FastQuest,
             OnClick_Tutorial)

 private:
  Routine PlayToLobby(int32_t stage, int32_t runs);
  Routine PlayEvent();
  Routine PlayFastQuest();
  Routine Play(int32_t stage, int32_t runs);
};
