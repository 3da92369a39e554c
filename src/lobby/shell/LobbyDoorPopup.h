#pragma once
// LobbyDoorPopup: closes a door over the screen, changes the place behind it, and opens it again.
//
//   LobbyDoorPopup::Show({this, &UIMainPanel::OnDoor_Facility}, true);

#include "core/FComponent.h"

using OnDoorPopupCallBack = Callback<void()>;

class UILobbyDoorPopup : public FComponent {
  CLASS(UILobbyDoorPopup, FComponent)

  void InitDoorPopup(OnDoorPopupCallBack callback, bool autoHide);

  void InitComponent() override;
  bool IsBackButton() override { return false; }
  void onShown() override;

 private:
  Routine OpenDoor_Check();

  OnDoorPopupCallBack CallBackFunc;
  bool m_autoHide = false;
};

class LobbyDoorPopup {
 public:
  // Without such a screen nothing happens and nobody is called. Without autoHide whoever changes the place
  // hides the door when that has loaded.
  static void Show(OnDoorPopupCallBack callback, bool autoHide);
  static UILobbyDoorPopup* GetDoorPopup();  // shows it
};
