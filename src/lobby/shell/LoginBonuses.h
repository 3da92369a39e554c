#pragma once
// LoginBonuses: what the lobby asks of "DailyLoginBonusPopup" after a login. Each operation fills the popup,
// which shows itself only when there is something to show.

#include "core/platform/Service.h"
#include "core/prelude.h"

class LoginBonuses : public Service<LoginBonuses> {
 public:
  virtual void OpenDailyLoginPopup() {}
  virtual void OpenGuerrillaLoginPopup(int32_t /*groupId*/) {}
  virtual void OpenLoginEventPopup(int32_t /*index: in UserData.ListLoginEventInfo*/) {}
};
