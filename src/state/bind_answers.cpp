/*
 * Fills the stubs of the network interfaces with callbacks that call the matching Recv operation
 * of the session. BindAnswers picks the interfaces by the joined server, and BIND picks the
 * messages by id and by whether the operation exists. The callbacks keep the bare session pointer,
 * so the session must outlive them.
 */
#include "state/bind_answers.h"

#include "net/rmi/NETStatic.h"
#include "state/GameInfo.h"

namespace {

// Answers of the Global interface that count in the lobby only.
constexpr bool IsOfLobby(RmiId id) {
  // Both ends belong to the range.
  return id >= GlobalS2C::Common::AckReflashLoginBonus && id <= GlobalS2C::Common::AckEventRewardTake;
}

template <class Call>
bool IsHandled(const Call& call) {
  // An operation without a result counts as having handled its message.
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
#define BIND_ALL(Interface)                                                     \
  template <class Session>                                                      \
  void Bind(Session* session, Interface::Stub& stub, bool (*isWanted)(RmiId)) { \
    Interface##_MESSAGES(BIND)                                                  \
  }
BIND_ALL(GlobalS2C)
BIND_ALL(LoginS2C)
BIND_ALL(LobbyS2C)
BIND_ALL(ProductS2C)

bool All(RmiId) { return true; }

}  // namespace

void BindAnswers(GameInfo* session, eServerType joined) {
  // Bound at each join, whatever the server; the lobby's own range waits for the last line.
  Bind(session, NETStatic::PktGbl().Recv(), [](RmiId id) { return !IsOfLobby(id); });
  if (joined == eServerType::LOGIN) Bind(session, NETStatic::PktLgn().Recv(), All);
  // From here on only a lobby join goes further.
  if (joined != eServerType::LOBBY) return;
  Bind(session, NETStatic::PktProd().Recv(), All);
  Bind(session, NETStatic::PktLby().Recv(), All);
  Bind(session, NETStatic::PktGbl().Recv(), IsOfLobby);
}
