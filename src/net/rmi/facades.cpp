/*
 * Makes the facades that send, and handles what belongs to changing servers: the move itself, the
 * answer to the key and an account that was lost on its way. Each facade attaches its sender and
 * its receiver to one connection. A move runs from NotiMoveUserInSvrToSvr, which stores the key
 * and connects, to AckLogOnCreditKey, which clears the key again.
 */
#include "net/rmi/facades.h"

#include "core/platform/Platforms.h"
#include "net/rmi/NETStatic.h"
#include "net/rmi/proxies.h"

namespace {

// Without a value both __VA_OPT__ parts vanish, so ReqPing() passes kServerHost alone. Two types
// would not compile as this parameter, so a request carries one value at most.
#define RMI_SENT_REQUEST(id, name, context, ...)             \
  void name(__VA_OPT__(const __VA_ARGS__& value)) override { \
    m_C2SProxy.name(kServerHost __VA_OPT__(, value));        \
  }
// The senders in the proxy point back to it and it can't be copied, so a facade stays where it was
// made, behind a unique_ptr.
#define RMI_SENDING_FACADE(Interface)                         \
  class Sending##Interface : public Packet##Interface##Base { \
    Interface##C2S::Proxy m_C2SProxy;                         \
                                                              \
   public:                                                    \
    explicit Sending##Interface(KitClient& connection) {      \
      connection.attach(m_C2SProxy);                          \
      connection.attach(Recv());                              \
    }                                                         \
    Interface##C2S_MESSAGES(RMI_SENT_REQUEST)                 \
  };

RMI_SENDING_FACADE(Global)
RMI_SENDING_FACADE(Login)
RMI_SENDING_FACADE(Lobby)
RMI_SENDING_FACADE(Battle)
RMI_SENDING_FACADE(Product)

// --- Moves from server to server. A server names the next one and gives a key that lets the program in
// there; the session presents it after the join.

template <auto hook, class... Values>
void tellPlatform(const Values&... values) {
  // Without a platform object nobody is told and the handler goes on.
  if (Platforms::IBase* platform = Platforms::IBase::Inst()) (platform->*hook)(values...);
}

bool NotiMoveUserInSvrToSvr(HostId, const RmiContext&, uint64_t errNum, Guid creditKey,
                            const std::shared_ptr<PktInfoSimpleSvr>& target) {
  tellPlatform<&Platforms::IBase::DoNotiMoveUserInSvrToSvr>(errNum, creditKey, *target);
  // False makes RmiStub report the message as not implemented; the active server stays.
  if (errNum != 0) return false;
  // Stored before the connect, so that it is there when the join completes.
  NETStatic::DoSetCreditKey(creditKey);
  const auto type = static_cast<eServerType>(target->svrTP_);
  // Without force this is also false for a move to the kind that is active already.
  if (!NETStatic::Mgr()->DoAllInOneConnect(type, {target->addr_, target->startPort_}, false))
    log::warn("A move to a server of kind {0} connects nothing", target->svrTP_);
  return true;
}

bool AckLogOnCreditKey(HostId, const RmiContext&, uint64_t errNum) {
  tellPlatform<&Platforms::IBase::DoLogAckLogOnCreditKey>(errNum);
  // Back to the login server at its last address; if that one is active already, nothing is joined
  // anew.
  if (errNum != 0) NETStatic::Mgr()->DoAllInOneConnect(eServerType::LOGIN, false);
  NETStatic::DoClearCreditKey();
  return true;
}

bool AckLogOut(HostId, const RmiContext&) {
  tellPlatform<&Platforms::IBase::DoTestAckLogOut>();
  return true;
}

// --- The login

bool AckErrLoginUserBlock(HostId, const RmiContext&, const std::shared_ptr<PktInfoTime>& blockTime) {
  tellPlatform<&Platforms::IBase::DoLogAckErrLoginUserBlock>(*blockTime);
  return true;
}

// What the server sends behind a lost account would be taken for a new account's beginning.
void LeaveWithoutAccount(RmiId dropped) {
  // False leaves with DISCONNECT_LOGOUT. Other dropped messages change nothing here.
  if (dropped == LoginS2C::Common::AckLoginAndUserInfo) NETStatic::Mgr()->DoDisConnectByActiveNet(false);
}

}  // namespace

PacketGlobalBase::~PacketGlobalBase() = default;
PacketLoginBase::~PacketLoginBase() = default;
PacketLobbyBase::~PacketLobbyBase() = default;
PacketBattleBase::~PacketBattleBase() = default;
PacketProductBase::~PacketProductBase() = default;

// Called once for each server, so these handlers work on whichever is active.
std::unique_ptr<PacketGlobalBase> MakePacketGlobal(KitClient& connection) {
  auto facade = std::make_unique<SendingGlobal>(connection);
  facade->Recv().NotiMoveUserInSvrToSvr = NotiMoveUserInSvrToSvr;
  facade->Recv().AckLogOnCreditKey = AckLogOnCreditKey;
  facade->Recv().AckLogOut = AckLogOut;
  return facade;
}

std::unique_ptr<PacketLoginBase> MakePacketLogin(KitClient& connection) {
  auto facade = std::make_unique<SendingLogin>(connection);
  facade->Recv().AckErrLoginUserBlock = AckErrLoginUserBlock;
  facade->Recv().MessageDropped = LeaveWithoutAccount;
  return facade;
}

std::unique_ptr<PacketLobbyBase> MakePacketLobby(KitClient& connection) {
  return std::make_unique<SendingLobby>(connection);
}

std::unique_ptr<PacketBattleBase> MakePacketBattle(KitClient& connection) {
  return std::make_unique<SendingBattle>(connection);
}

std::unique_ptr<PacketProductBase> MakePacketProduct(KitClient& connection) {
  return std::make_unique<SendingProduct>(connection);
}
