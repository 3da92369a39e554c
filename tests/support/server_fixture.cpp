/*
 * Logs an account in on a test server in the same process and compares how requests end there and
 * on the device. Client and server advance only through play(), which steps them in turn, so
 * nothing is answered between two calls of it.
 */
#include "support/server_fixture.h"

#include "net/rmi/NETStatic.h"
#include "net/rmi/NetMgrRmi.h"
#include "offline/NetLocalSvr.h"
#include "requests/NetSession.h"

void ServerTest::SetUp() {
  RulesTest::SetUp();
  fillTables();
  ListenParams params;
  params.address = kInsideProcess;
  params.version = NetMgrRmi::ProtocolVersion("", eServerType::LOGIN);
  ASSERT_TRUE(server.Listen(params));
  AppMgr::Instance()->ServerAddr = kInsideProcess;
  // Known only once the server listens, hence after Listen().
  AppMgr::Instance()->ServerPort = server.login.connection.port();
  NetSession::Instance()->DoInitGame(true);
  bool isInLobby = false;
  NetSession::Instance()->SvrConnect_Login(
      true,
      OnReceiveCallBack::unowned([&isInLobby](int32_t, std::shared_ptr<PktMsgType>) { isInLobby = true; }));
  // The callback writes to a local variable, so the login has to end within this second.
  play(1);
  ASSERT_TRUE(isInLobby);
  AppMgr::Instance()->SceneType = AppMgr::eSceneType::Lobby;
}

void ServerTest::TearDown() {
  NETStatic::SetNetMgr(nullptr);
  IOfflineServer::Use(nullptr);
  RulesTest::TearDown();
}

void ServerTest::play(float seconds) {
  for (float t = 0; t < seconds; t += engine::kFixedFrame) {
    frame();
    server.Step();
  }
}

void ServerTest::goOffline() {
  NetLocalSvr::Instance();
  store().netFlag = false;
}

// Plays the request twice from the same account, first on the server and then offline, and expects
// the same text of the account after both.
void ServerTest::expectSameEverywhere(const Account& account, const Played& played) {
  onServer() = account;
  takeFromServer();
  const std::string before = told();
  const Request request = played.ask();
  play(0.1f);
  EXPECT_EQ(request.State(), played.end);
  const std::string after = told();
  EXPECT_EQ(after, played.account ? played.account : before);
  takeFromServer();
  // What the client made of the answer must match what a new login would show.
  EXPECT_EQ(told(), after) << "the server says otherwise";

  // The first run changed the account, so the second needs it put back.
  onServer() = account;
  takeFromServer();
  goOffline();
  // No play() in between: offline, the answer has to be there when ask() returns.
  EXPECT_EQ(played.ask().State(), RequestState::Answered);
  EXPECT_EQ(told(), after) << "the device says otherwise";
  store().netFlag = true;
}
