/*
 * Sets up the lobby server by attaching its senders and registering its request handlers, and
 * passes clients on to login or battle.
 */
#include "server/TestServer.h"

LobbyServer::LobbyServer(ServerWorld& w) : GameServer(w, eServerType::LOBBY) {
  mouth.attach(lobby);
  mouth.attach(product);
  AnswerAll(this, globalRequests);
  AnswerAll(this, lobbyRequests);
  AnswerAll(this, productRequests);
}

void LobbyServer::ReqMoveToLogin(Client& client) { Move(client, eServerType::LOGIN); }
void LobbyServer::ReqMoveToBattle(Client& client) { Move(client, eServerType::BATTLE); }
