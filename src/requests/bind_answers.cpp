#include "requests/bind_answers.h"

namespace {

// Answers of the Global interface that count in the lobby only.
constexpr bool IsOfLobby(RmiId id) {
  return id >= GlobalS2C::Common::AckReflashLoginBonus && id <= GlobalS2C::Common::AckEventRewardTake;
}

BIND_ALL(LoginS2C)

}  // namespace

void BindAnswers(NetSession* session, eServerType joined) {
  BindGlobalAnswers(session, [](RmiId id) { return !IsOfLobby(id); });
  if (joined == eServerType::LOGIN) Bind(session, NETStatic::PktLgn().Recv(), [](RmiId) { return true; });
  if (joined != eServerType::LOBBY) return;
  BindProductAnswers(session);
  BindLobbyAnswers(session);
  BindGlobalAnswers(session, IsOfLobby);
}
