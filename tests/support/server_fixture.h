#pragma once
// An account that is played on the test server, over a connection inside the process.

#include "requests/Request.h"
#include "server/TestServer.h"
#include "support/rules.h"

inline constexpr auto kAnswered = RequestState::Answered, kRefused = RequestState::Refused;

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

  // A request that ends the same for whoever plays on the server and for whoever plays without a network.
  struct Played {
    std::function<Request()> ask;
    RequestState end;     // on the server
    const char* account;  // what is told of it then; null: the same as before
  };
  void expectSameEverywhere(const Account& before, const Played& played);
  virtual std::string told() { return ""; }

  TestServer server;
};
