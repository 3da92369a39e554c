#pragma once
// An account that is played on the test server, over a connection inside the process.

#include "server/TestServer.h"
#include "support/rules.h"

class ServerTest : public RulesTest {
 protected:
  static constexpr uint64_t kUuid = 1001;

  void SetUp() override;  // fills the tables, then logs in
  void TearDown() override;
  virtual void fillTables() {}

  void play(float seconds);
  Account& onServer() { return *server.world.accounts.at(kUuid); }
  // As a new login would show it, which is how the server knows it.
  void takeFromServer() { store().ApplyLogin({}, onServer()); }
  // From here on the device answers; what it refuses is an answer, too.
  void goOffline();

  TestServer server;
};
