#pragma once
// LobbyView: what the lobby's screens ask of the place behind them: the lobby with its characters, the rooms
// of the facilities. The place derives from this class and puts itself in use; without one there is only the
// interface.

#include "core/platform/Service.h"
#include "core/prelude.h"

class LobbyView : public Service<LobbyView> {
 public:
  virtual void InitLobby() {}  // builds the background and the lobby's character
  virtual void ChangeMainChar() {}  // who stands there has changed
  virtual void EnablePostProcess(bool /*enable*/) {}
  virtual void EnableCamera(bool /*enable*/) {}  // off while a screen covers all of the place

  virtual void SetShowLobbyPlayer() {}  // decides anew whether characters show behind the open screens
  // Shows or hides those that stand in the lobby; a locked hiding holds until MoveToLobby.
  virtual void ShowBgChar(bool /*show*/, bool /*lockShow*/) {}

  // The player's character in the lobby greets with an entrance, if it has one.
  virtual bool IsLobbyPlayerShown() { return false; }
  virtual void ShowLobbyPlayerShadow(bool /*show*/) {}
  virtual bool EnterAnimation() { return false; }  // false when it has none

  virtual bool IsCharacterAt(Vec2 /*screenPoint*/) { return false; }

  virtual void SetBackGround(int32_t /*lobbythemeid*/) {}

  virtual void MoveToLobby() {}
  virtual void MoveToFacility(int32_t /*tableid*/) {}
  virtual void MoveToRoom(int32_t /*tableid: of its theme*/) {}
  virtual bool FacilityUpgreadFlag() { return true; }  // false while a facility shows that it was improved
};
