#pragma once
// NetMgrRmi: the manager that connects. It holds a connection for each kind of server, made once and joined
// as often as needed, and polls the active one every 0.05 s of game time: in a paused game nothing arrives.
//
// Where a move leads and why a connection ends is decided by handlers that run inside such a poll.

#include <map>
#include <memory>

#include "core/Singleton.h"
#include "net/rmi/NetMgr.h"
#include "net/rmi/facades.h"

class NetMgrRmi : public MonoSingleton<NetMgrRmi>, public NetMgr {
  CLASS(NetMgrRmi, MonoSingleton<NetMgrRmi>)

  NetMgrRmi();
  ~NetMgrRmi() override;

  // What a server of this kind must name too. `identifier` is the build configuration's.
  static Guid ProtocolVersion(std::string_view identifier, eServerType svrType);

  void onCreated() override;
  void onDestroyed() override;

  bool DoAllInOneConnect(eServerType svrType, const NetConnectInfo& info, bool force) override;
  bool DoAllInOneConnect(eServerType svrType, bool force) override;
  bool DoAllInOneReConnect(eServerType svrType, bool force) override;
  bool DoDisConnectByActiveNet(bool canReconnect) override;
  void DoRelease(eConnectKind conKind) override;

  bool IsConnectingAboutActiveSvr() const override;
  eServerType GetActiveSvrType() const override { return m_ActiveSvrTP; }

  bool DoSetActiveNet(eServerType svrType, bool force) override;
  void DoSetConnectInfo(eServerType svrType, const NetConnectInfo& info) override;
  bool DoConnectByActiveNet() override;
  void DoStartTimer(eServerType svrType) override;
  void DoStopTimer(eServerType svrType) override;
  void DoRegiRecvInPktGbl(const Callback<void(PacketGlobalBase&)>& event) override;

 private:
  struct Server;
  Server* ServerOf(eServerType svrType) const;  // null for a kind that isn't talked to
  Server* Active() const { return ServerOf(m_ActiveSvrTP); }
  KitClient& AddServer(eServerType svrType);
  Routine Poll();

  std::map<eServerType, std::unique_ptr<Server>> m_Servers;
  std::unique_ptr<PacketLoginBase> m_PktLogin;
  std::unique_ptr<PacketLobbyBase> m_PktLobby;
  std::unique_ptr<PacketProductBase> m_PktProduct;
  std::unique_ptr<PacketBattleBase> m_PktBattle;
  eServerType m_ActiveSvrTP = eServerType::END_USER_SERVER_;
};
