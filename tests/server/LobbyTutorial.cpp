// What the lobby server keeps of the way on which a new player is led around.

#include "server/TestServer.h"

void LobbyServer::ReqSetTutorialVal(Client& client, uint32_t progress) {
  client.account->userInfo_.tutoValue_ = progress;
  global.AckSetTutorialVal(client.host, progress);
}

void LobbyServer::ReqSetTutorialFlag(Client& client, uint64_t seen) {
  client.account->userInfo_.tutoFlag_ = seen;
  global.AckSetTutorialFlag(client.host, seen);
}
