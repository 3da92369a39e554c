#pragma once
// For the files that lead the answers of one interface to GameInfo; see bind_answers.h. Each interface has a
// file of its own, because a hundred callbacks are heavy work for a compiler.

#include "net/rmi/NETStatic.h"
#include "state/GameInfo.h"

using IsWanted = bool (*)(RmiId);

void BindGlobalAnswers(GameInfo* session, IsWanted isWanted);
void BindLobbyAnswers(GameInfo* session);
void BindProductAnswers(GameInfo* session);

template <class Call>
bool IsHandled(const Call& call) {
  if constexpr (std::is_void_v<decltype(call())>) {
    call();
    return true;
  } else {
    return call();
  }
}

// Templates, so that what GameInfo has no operation for is left out.
#define BIND(id, name, ...)                                                               \
  if constexpr (requires { &Session::Recv##name; })                                       \
    if (isWanted(id))                                                                     \
      stub.name = {session, [session](HostId, const RmiContext&, const auto&... values) { \
                     return IsHandled([&] { return session->Recv##name(values...); });    \
                   }};
#define BIND_ALL(Interface)                                               \
  template <class Session>                                                \
  void Bind(Session* session, Interface::Stub& stub, IsWanted isWanted) { \
    Interface##_MESSAGES(BIND)                                            \
  }
