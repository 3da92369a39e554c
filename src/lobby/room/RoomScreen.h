#pragma once
// RoomScreen: base of the screens that lie over a furnished room. Its interface can be hidden, so that
// nothing lies before the room; back brings it again first.

#include "core/FComponent.h"
#include "lobby/room/figure/FigureRoomScene.h"

class RoomScreen : public FComponent {
  CLASS(RoomScreen, FComponent)

  virtual void OnBtnHideUI() { ShowInterface(false); }
  virtual void OnBtnShowUI() { ShowInterface(true); }
  OPERATIONS(OnBtnHideUI, OnBtnShowUI)

  bool Leave(bool isHome) override;
  void onShown() override;

 protected:
  virtual void GoBack(bool /*isHome*/) {}  // leads on by itself
  void PlayClip(std::string_view name);    // nothing can be touched meanwhile
  static bool IsRoomTapped();              // in this frame, and no widget lies there

 private:
  void ShowInterface(bool show);
  bool isHidden_ = false;
};
