#pragma once
// GameScreens: shows what the session and the rules ask for, with the common popups of the running scene.

#include "core/Screens.h"
#include "screens/title_hooks.h"

class GameScreens : public Screens {
 public:
  // At the program's start: from now on it answers, as do the other hooks that lie below the screens.
  static void Connect();

  void ShowWait(bool immediately) override;
  void HideWait() override;

  void ShowOK(const Message& message) override;
  void ShowYN(const Message& message, const Answer& onNo) override;
  void ShowNotify(const std::string& text, float seconds) override;
  void ShowToast(const std::string& text) override;

  void Renewal(const std::string& name) override;
  void Close(const std::string& name) override;

  void CheckRedDot(RedDot dot) override;
  void CheckAchievement() override;
  void CheckALLFriend() override;

  void ShowLoading(int32_t loadingType, int32_t loadingStage) override;
  void ResetTitle() override { ToTouchToStart(); }
  void ShowDisableCreateNewUserPopup() override { ShowDisableCreateNewUser(); }
};
