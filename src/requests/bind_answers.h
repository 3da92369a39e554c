#pragma once
// Leads what servers say to its functions, see requests/answers.h. Each interface has a file of its own,
// because a hundred callbacks are heavy work for a compiler.

#include "net/rmi/NETStatic.h"
#include "requests/NetSession.h"
#include "requests/answers.h"

void BindAnswers(NetSession* session, eServerType joined);  // at each join

using IsWanted = bool (*)(RmiId);
void BindGlobalAnswers(NetSession* session, IsWanted isWanted);
void BindLobbyAnswers(NetSession* session);
void BindProductAnswers(NetSession* session);

// The connection itself hears these, see NetMgrRmi.
constexpr bool IsOfConnection(RmiId id) {
  return id == GlobalS2C::Common::NotiMoveUserInSvrToSvr || id == GlobalS2C::Common::AckLogOnCreditKey ||
         id == GlobalS2C::Common::AckLogOut;
}

#define BIND(id, name, ...)                                                        \
  if constexpr (!IsOfConnection(id))                                               \
    if (isWanted(id))                                                              \
      stub.name = {session, [](HostId, const RmiContext&, const auto&... values) { \
                     Recv##name(values...);                                        \
                     return true;                                                  \
                   }};
#define BIND_ALL(Interface)                                                         \
  static void Bind(NetSession* session, Interface::Stub& stub, IsWanted isWanted) { \
    Interface##_MESSAGES(BIND)                                                      \
  }
