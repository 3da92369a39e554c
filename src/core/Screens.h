#pragma once
// Screens: what the account's session and the game's rules ask of the interface. They know no screens; the
// interface derives from this class and shows what is asked for. Without an interface nothing is shown and no
// question is answered.
//
// Screens are named by their template. A name that isn't known or isn't open is no error.

#include <string>

#include "core/enums/screens.h"
#include "core/platform/Service.h"
#include "core/prelude.h"

class Screens : public Service<Screens> {
 public:
  using Answer = Callback<void()>;

  // --- While the player has to wait for the server
  virtual void ShowWait(bool /*immediately*/) {}
  virtual void HideWait() {}

  // --- Messages
  struct Message {
    eTEXTID title{};
    std::string text;
    Answer onOK;               // or yes
    bool ignoreBGBtn = false;  // a tap beside it doesn't close it
  };
  virtual void ShowOK(const Message&) {}
  virtual void ShowYN(const Message&, const Answer& /*onNo*/) {}
  virtual void ShowNotify(const std::string& /*text*/, float /*seconds*/) {}
  virtual void ShowToast(const std::string& /*text*/) {}  // short, and closes by itself

  // --- The lobby's screens
  virtual void Renewal(const std::string& /*name*/) {}
  virtual void Close(const std::string& /*name*/) {}

  // --- The lobby's red dots; each call has some of them worked out anew
  enum class RedDot : int32_t { MENU = 0, USERMARK = 19, CAMPAIGN = 22 };
  virtual void CheckRedDot(RedDot) {}
  virtual void CheckAchievement() {}
  virtual void CheckALLFriend() {}

  // --- The way back to the title
  virtual void ShowLoading(int32_t /*loadingType*/, int32_t /*loadingStage*/) {}
  virtual void ResetTitle() {}  // to "touch to start"
  virtual void ShowDisableCreateNewUserPopup() {}
};
