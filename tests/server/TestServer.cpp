/*
 * Runs the three servers as one, always in the order login, lobby, battle.
 */
#include "server/TestServer.h"

bool TestServer::Listen(const ListenParams& params) {
  return login.Listen(params) && lobby.Listen(params) && battle.Listen(params);
}

void TestServer::Step() {
  login.Step();
  lobby.Step();
  battle.Step();
}
