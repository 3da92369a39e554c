#pragma once
// NetMgr: the program's connection to the game servers. There are three kinds of server and at most one
// connection: to move means to leave one and to join another. NETStatic::Mgr() is the one in use.
//
// This class is the manager of a program without a network and does nothing; NetMgrRmi connects.

#include <string>

#include "core/LayerHook.h"
#include "core/prelude.h"
#include "engine/kit/rmi.h"

class PacketGlobalBase;

// Only the login, lobby and battle server are talked to.
enum class eServerType : uint8_t {
  NONE = 0,
  LOGIN = 2,
  LOBBY = 3,
  BATTLE = 4,
  COMMUNITY = 5,
  CHAT = 6,
  RANKING = 7,
  BRIDGE = 8,
  MAX_ = 9,
  START_USER_SERVER_ = LOGIN,
  END_USER_SERVER_ = RANKING,  // as the active one: none is
};

// Why the program leaves a server, which is told.
enum class eConnectKind : uint8_t {
  CONNECT_ERR = 0,
  DISCONNECT_ERR = 100,
  DISCONNECT_LOGOUT = 110,
  DISCONNECT_MOVE_SVR = 111,
};

struct NetConnectInfo {
  std::string ipAddr_;  // a name or a number
  uint16_t port_ = 0;
};

class NetMgr {
 public:
  virtual ~NetMgr() = default;

  // --- What the session hears. Without an error the type is None.
  static inline HOOK(void(eServerType, const ErrorInfo&), JoinServerComplete);  // or failed
  static inline HOOK(void(eServerType, const ErrorInfo&), LeaveServer);
  static inline HOOK(void(eServerType), ServerOffline);  // the connection has broken; it may recover
  static inline HOOK(void(eServerType), ServerOnline);   // and did, with all that was on its way

  // --- Connecting. True says that an attempt has begun. The server that is active already is only joined
  // anew by `force`; without an address it is where that kind of server was the last time.
  virtual bool DoAllInOneConnect(eServerType, const NetConnectInfo&, bool /*force*/) { return false; }
  virtual bool DoAllInOneConnect(eServerType, bool /*force*/) { return false; }
  virtual bool DoAllInOneReConnect(eServerType, bool /*force*/) { return false; }  // always the active one
  virtual bool DoDisConnectByActiveNet(bool /*canReconnect*/) { return false; }
  virtual void DoRelease(eConnectKind) {}  // leaves every server

  virtual bool IsConnectingAboutActiveSvr() const { return false; }  // it is connected
  virtual eServerType GetActiveSvrType() const { return eServerType::END_USER_SERVER_; }

  // --- The steps of it
  virtual void DoInit() {}
  virtual bool DoSetActiveNet(eServerType, bool /*force*/) { return true; }
  virtual void DoSetConnectInfo(eServerType, const NetConnectInfo&) {}
  virtual bool DoConnectByActiveNet() { return false; }
  virtual void DoStartTimer(eServerType) {}  // the active connection is polled
  virtual void DoStopTimer(eServerType) {}
  virtual Routine DoProcess() { co_return; }

  // Calls it with the Global facade of each server.
  virtual void DoRegiRecvInPktGbl(const Callback<void(PacketGlobalBase&)>&) {}
};
