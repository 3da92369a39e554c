/*
 * Answers the global and battle requests that it has functions for, and sends clients back to the
 * lobby.
 */
#include "server/TestServer.h"

BattleServer::BattleServer(ServerWorld& w) : GameServer(w, eServerType::BATTLE) {
  AnswerAll(this, globalRequests);
  AnswerAll(this, battleRequests);
}

void BattleServer::ReqMoveToLobby(Client& client) { Move(client, eServerType::LOBBY); }
