#pragma once
// The ways in which a match of the arena ends, without one: a victory, a defeat, a promotion series, a higher
// league, and a match among friends.

#include "battle/world/WorldPVP.h"
#include "core/FComponent.h"

// Both teams are there, and nobody fights.
class GalleryArena : public WorldPVP {
  CLASS(GalleryArena, WorldPVP)
  bool IsTest() const override { return true; }
  void Init(int32_t tableId, eSTAGETYPE stageType) override;
  void End(bool isWon, ePromoteState series, bool isAmongFriends);
  void ToLobby() override { HideScreen("ArenaResultPopup"); }

 protected:
  Routine Match() override { co_return; }
};

class UIArenaEndGallery : public FComponent {
  CLASS(UIArenaEndGallery, FComponent)

  void OnClick_Won();
  void OnClick_Lost();
  void OnClick_Series();    // its first match is won, the second one lost
  void OnClick_Promoted();  // and the third one won
  void OnClick_Friends();
  OPERATIONS(OnClick_Won, OnClick_Lost, OnClick_Series, OnClick_Promoted, OnClick_Friends)
};
