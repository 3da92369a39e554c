/*
 * Keeps one kit connection for each of the login, lobby and battle servers and moves the program
 * between them. A connect first makes the wanted kind active, which leaves the server before it,
 * then stores the address and joins. m_ActiveSvrTP links these steps: it picks the connection that
 * is joined, left, polled and asked for its state. Connections, their Global facades and addresses
 * outlive a move, so a server can be joined again without its address.
 */
#include "net/rmi/NetMgrRmi.h"

#include <charconv>

#include "core/AppMgr.h"
#include "core/platform/Platforms.h"
#include "net/rmi/NETStatic.h"

REGISTER_CLASS(NetMgrRmi)

struct NetMgrRmi::Server {
  KitClient connection;
  // Built from `connection`, so it has to be declared after it; it is also destroyed first.
  std::unique_ptr<PacketGlobalBase> pktGlobal = MakePacketGlobal(connection);
  NetConnectInfo info;

  void Leave(eConnectKind why) { connection.disconnect(toNumber(why)); }
};

NetMgrRmi::NetMgrRmi() = default;
// Defined where Server is complete, as m_Servers needs. The facades are declared after m_Servers
// and so go before the connections they are attached to.
NetMgrRmi::~NetMgrRmi() = default;

void NetMgrRmi::onCreated() {
  DontDestroyOnLoad();
  m_PktLogin = MakePacketLogin(AddServer(eServerType::LOGIN));
  KitClient& lobby = AddServer(eServerType::LOBBY);
  m_PktLobby = MakePacketLobby(lobby);
  m_PktProduct = MakePacketProduct(lobby);
  m_PktBattle = MakePacketBattle(AddServer(eServerType::BATTLE));

  NETStatic::SetNetMgr(this);
  NETStatic::DoSetPkt(m_PktLogin.get());
  NETStatic::DoSetPkt(m_PktLobby.get());
  NETStatic::DoSetPkt(m_PktProduct.get());
  NETStatic::DoSetPkt(m_PktBattle.get());
  Platforms::PlatformsDefault::ReleaseConnections = {this,
                                                     [this] { DoRelease(eConnectKind::DISCONNECT_LOGOUT); }};
}

void NetMgrRmi::onDestroyed() {
  NETStatic::SetNetMgr(nullptr);
  // onCreated doesn't set this one; DoConnectByActiveNet does.
  NETStatic::DoSetPkt<PacketGlobalBase>(nullptr);
  NETStatic::DoSetPkt<PacketLoginBase>(nullptr);
  NETStatic::DoSetPkt<PacketLobbyBase>(nullptr);
  NETStatic::DoSetPkt<PacketProductBase>(nullptr);
  NETStatic::DoSetPkt<PacketBattleBase>(nullptr);
}

KitClient& NetMgrRmi::AddServer(eServerType svrType) {
  KitClient& connection = (m_Servers[svrType] = std::make_unique<Server>())->connection;
  // The hooks are static, so these callbacks capture the kind alone and not the manager.
  connection.onJoinServerComplete = [svrType](const ErrorInfo& info, std::span<const uint8_t>) {
    JoinServerComplete(svrType, info);
  };
  connection.onLeaveServer = [svrType](const ErrorInfo& info) { LeaveServer(svrType, info); };
  connection.onServerOffline = [svrType](const ErrorInfo&) { ServerOffline(svrType); };
  connection.onServerOnline = [svrType](const ErrorInfo&) { ServerOnline(svrType); };
  return connection;
}

NetMgrRmi::Server* NetMgrRmi::ServerOf(eServerType svrType) const {
  const auto found = m_Servers.find(svrType);
  return found == m_Servers.end() ? nullptr : found->second.get();
}

// --- Connecting

bool NetMgrRmi::DoAllInOneConnect(eServerType svrType, const NetConnectInfo& info, bool force) {
  if (!DoSetActiveNet(svrType, force)) return false;
  DoSetConnectInfo(svrType, info);
  return DoConnectByActiveNet();
}

bool NetMgrRmi::DoAllInOneConnect(eServerType svrType, bool force) {
  const Server* server = ServerOf(svrType);
  // A copy, since DoSetConnectInfo assigns to the very info this would otherwise refer to.
  return server && DoAllInOneConnect(svrType, NetConnectInfo(server->info), force);
}

// The kind only has to be below RANKING (7). Leaving keeps m_ActiveSvrTP, so the connect that
// follows finds the same server and address.
bool NetMgrRmi::DoAllInOneReConnect(eServerType svrType, bool) {
  if (svrType >= eServerType::END_USER_SERVER_) return false;
  DoDisConnectByActiveNet(true);
  return DoConnectByActiveNet();
}

bool NetMgrRmi::DoSetActiveNet(eServerType svrType, bool force) {
  if (svrType == m_ActiveSvrTP && !force) return false;
  const bool isLogout = svrType == eServerType::END_USER_SERVER_;
  // Checked before anything is left: a move to CHAT (6) returns false and keeps the present
  // connection.
  if (!isLogout && !ServerOf(svrType)) return false;
  if (Server* left = Active()) {
    DoStopTimer(m_ActiveSvrTP);
    left->Leave(isLogout ? eConnectKind::DISCONNECT_LOGOUT : eConnectKind::DISCONNECT_MOVE_SVR);
  }
  m_ActiveSvrTP = svrType;
  // After a logout there is nothing to connect to, so false ends DoAllInOneConnect here.
  return !isLogout;
}

void NetMgrRmi::DoSetConnectInfo(eServerType svrType, const NetConnectInfo& info) {
  if (Server* server = ServerOf(svrType)) server->info = info;
}

bool NetMgrRmi::DoConnectByActiveNet() {
  Server* server = Active();
  if (!server) return false;
  const Config& config = AppMgr::Instance()->config();
  const bool hasBegun = server->connection.connect(
      {.address = server->info.ipAddr_,
       .port = server->info.port_,
       .version = ProtocolVersion(config.m_ProtocolIdentifier, m_ActiveSvrTP),
       .authority = replaceAll(config.m_ServerAuthority, "{content}", AppMgr::PackageFolder())});
  DoStartTimer(m_ActiveSvrTP);
  // Each server has its own Global facade, so the one in use has to change with the server.
  NETStatic::DoSetPkt(server->pktGlobal.get());
  return hasBegun;
}

bool NetMgrRmi::DoDisConnectByActiveNet(bool canReconnect) {
  Server* server = Active();
  if (!server) return false;
  server->Leave(canReconnect ? eConnectKind::DISCONNECT_ERR : eConnectKind::DISCONNECT_LOGOUT);
  DoStopTimer(m_ActiveSvrTP);
  return true;
}

void NetMgrRmi::DoRelease(eConnectKind conKind) {
  for (const auto& [type, server] : m_Servers) server->Leave(conKind);
}

bool NetMgrRmi::IsConnectingAboutActiveSvr() const {
  const Server* server = Active();
  return server && server->connection.hasServerConnection();
}

// Puts the kind of server behind the shared identifier: 30 digits give 15 bytes and the last byte
// is the kind, 3 for the lobby. An empty identifier skips the reading. One with a wrong length or
// another character is logged, and a version is still returned.
Guid NetMgrRmi::ProtocolVersion(std::string_view identifier, eServerType svrType) {
  Guid version;
  const size_t shared = version.bytes.size() - 1;
  bool isSound = identifier.empty() || identifier.size() == 2 * shared;
  for (size_t i = 0; isSound && !identifier.empty() && i < shared; ++i) {
    const char* digits = identifier.data() + 2 * i;
    isSound = std::from_chars(digits, digits + 2, version.bytes[i], 16).ptr == digits + 2;
  }
  if (!isSound) log::error("The protocol identifier should have {0} hexadecimal digits", 2 * shared);
  version.bytes.back() = toNumber(svrType);
  return version;
}

// --- Polling

void NetMgrRmi::DoStartTimer(eServerType) { restart("Poll", Poll()); }
void NetMgrRmi::DoStopTimer(eServerType) { stop("Poll"); }

Routine NetMgrRmi::Poll() {
  while (true) {
    // Looked up in each round, as a handler run by frameMove can change the active server.
    if (Server* server = Active()) server->connection.frameMove();
    co_await unscaledSeconds(0.05f);  // also while the game is paused
  }
}

void NetMgrRmi::DoRegiRecvInPktGbl(const Callback<void(PacketGlobalBase&)>& event) {
  for (const auto& [type, server] : m_Servers) event(*server->pktGlobal);
}
