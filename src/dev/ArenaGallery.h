#pragma once
// The place to come to the arena without playing until it opens: its buttons prepare this device's own
// account and lead into the lobby.

#include "core/FComponent.h"

class UIArenaGallery : public FComponent {
  CLASS(UIArenaGallery, FComponent)

  void OnClick_Beginner();  // the prologue is still to be played
  void OnClick_Season();    // it is done, and some heroes are there
  void OnClick_Promotion();
  void OnClick_Result();  // a season is over that ended well
  void OnClick_Tower();   // with a team, and friends who lend their heroes
  OPERATIONS(OnClick_Beginner, OnClick_Season, OnClick_Promotion, OnClick_Result, OnClick_Tower)
};
