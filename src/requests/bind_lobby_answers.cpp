/*
 * Leads LobbyS2C messages to their Recv functions; its filter accepts any id.
 */
#include "requests/bind_answers.h"

BIND_ALL(LobbyS2C)

void BindLobbyAnswers(NetSession* session) {
  Bind(session, NETStatic::PktLby().Recv(), [](RmiId) { return true; });
}
