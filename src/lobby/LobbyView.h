#pragma once
// LobbyView: what the lobby's screens ask of the place behind them: the background and who stands before it,
// the rooms of the facilities, and the rooms that players furnish. The place derives from this class and puts
// itself in use. Without one nothing happens, and whoever waits for a presentation goes on at once.
//
// A facility's room belongs to its group; `group` is the id of the facility that heads it, `slot` the place
// of a facility in it.

#include "core/prelude.h"

class FacilityData;

class LobbyView {
 public:
  static LobbyView& Instance() {
    static LobbyView none;
    return s_inUse ? *s_inUse : none;
  }
  static void Use(LobbyView* place) { s_inUse = place; }  // null: there is none any more
  virtual ~LobbyView() {
    if (s_inUse == this) s_inUse = nullptr;
  }

  // --- The lobby
  virtual void InitLobby() {}    // builds the background and the characters
  virtual void MoveToLobby() {}  // out of whatever room is open
  virtual void EnablePostProcess(bool /*enable*/) {}
  virtual void EnableCamera(bool /*enable*/) {}  // off while a screen covers all of the place

  // --- Its background: a theme, or a picture that the player took
  virtual void SetBackGround(int32_t /*lobbythemeid*/) {}
  virtual void SetBackGroundWithScreenShot() {}
  virtual void SetLobbyBG(bool /*show*/) {}
  virtual int32_t GetCurrentBGMID() { return 1000; }

  // --- Who stands there
  virtual void ChangeMainChar() {}      // others do, or they wear something else
  virtual void SetShowLobbyPlayer() {}  // decides anew whether they show behind the open screens
  // Shows or hides them; a locked hiding holds until MoveToLobby.
  virtual void ShowBgChar(bool /*show*/, bool /*lockShow*/) {}
  virtual void ShowLobbyPlayerShadow(bool /*show*/) {}
  virtual bool IsLobbyPlayerShown() { return false; }  // the main one
  virtual bool EnterAnimation() { return false; }      // it greets with an entrance; false when it has none
  virtual bool IsCharacterAt(Vec2 /*screenPoint*/) { return false; }

  // --- Rooms of facilities
  virtual void MoveToFacility(int32_t /*tableid*/) {}
  virtual void InitLobbyFacility(const FacilityData&) {}  // a job of its group began or ended
  virtual void ShowRoomEffect(int32_t /*group*/, int32_t /*slot*/, bool /*on*/) {
  }  // that somebody works there
  virtual void CompleteFacility(int32_t /*group*/, int32_t /*tableid*/, bool /*isOperation*/) {}
  virtual void SetRoomSound(int32_t /*group*/, std::string_view /*clip*/) {}
  // What shows that a facility was built or improved. `after` brings the screens back; the popup that passes
  // it is closed by then.
  virtual void FacilityActivation(const FacilityData&, Callback<void()> after) { after(); }
  virtual void SetFacilityUpGrade(const FacilityData&, Callback<void()> after) { after(); }
  virtual bool FacilityUpgreadFlag() { return true; }  // false while such a presentation runs

  // --- Rooms that players furnish, by their theme
  virtual void MoveToRoom(int32_t /*tableid*/) {}   // unless it is open
  virtual void ForceToRoom(int32_t /*tableid*/) {}  // anew
  virtual bool IsSameRoom(int32_t /*tableid*/) { return false; }

 private:
  static inline LobbyView* s_inUse = nullptr;
};
