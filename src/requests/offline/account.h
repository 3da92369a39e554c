#pragma once
// IAccountOffline: what the device answers about the login, the profile and tutorials.

#include "requests/offline/OfflineFamily.h"

class IAccountOffline : public OfflineFamily {
 public:
  virtual void Proc_Login(const Done&) {}
  virtual void Proc_ReqUserMarkList(const Done&) {}
  virtual void Proc_ReqUserSetMark(int32_t /*mark*/, const Done&) {}
  virtual void Proc_ReqUserLobbyThemeList(const Done&) {}
  virtual void Proc_ReqUserSetLobbyTheme(int32_t /*theme*/, const Done&) {}
  virtual void Proc_ReqUserSetName(const std::string& /*nickname*/, const Done&) {}
  virtual void Proc_ReqUserSetCommentMsg(const std::string& /*word*/, const Done&) {}
  virtual void Proc_ReqSetTutorialVal(int32_t /*state*/, int32_t /*step*/, const Done&) {}
  virtual void Proc_ReqSetTutorialFlag(int64_t /*flags*/, const Done&) {}
};
