/*
 * Binds each Lobby message that has a Recv operation.
 */
#include "state/bind_answers_of.h"

namespace {
BIND_ALL(LobbyS2C)
}

void BindLobbyAnswers(GameInfo* session) {
  Bind(session, NETStatic::PktLby().Recv(), [](RmiId) { return true; });
}
