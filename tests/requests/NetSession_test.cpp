/*
 * Runs the client's login and its sale of weapons against a test server in the same process. SetUp
 * lets the server listen and points the client at it; then each test logs in and moves time
 * forward by hand, one client frame and one server step after the other. Faults are planted in
 * server.world.troubles under the protocol they should hit. The tests compare what the callbacks
 * noted in outcome, what the screen shows and what the server still holds, so a request that is
 * lost or carried out twice is noticed on either side.
 */
#include "requests/NetSession.h"
#include "net/rmi/NetMgrRmi.h"
#include "requests/answers.h"
#include "requests/weapons.h"
#include "server/TestServer.h"
#include "support/frames.h"
#include "support/session_fixture.h"

namespace {

using eSceneType = AppMgr::eSceneType;

// From the title to the lobby of the test server, and what becomes of a sale there.
class LoginTest : public SessionTest {
 protected:
  // The port is read after Listen, when the server has one. The client needs the address and port
  // before a login connects.
  void SetUp() override {
    SessionTest::SetUp();
    ListenParams params;
    params.address = kInsideProcess;
    params.version = NetMgrRmi::ProtocolVersion("", eServerType::LOGIN);
    ASSERT_TRUE(server.Listen(params));
    AppMgr::Instance()->ServerAddr = kInsideProcess;
    AppMgr::Instance()->ServerPort = server.login.connection.port();
    enter(eSceneType::Title);
    NetSession::Instance()->DoInitGame(true);
  }

  // Time passes only in here: play(1) makes about twenty rounds of 0.05 seconds. The server steps
  // after the client, so it can handle what was sent in the same round.
  void play(float seconds) {
    for (float t = 0; t < seconds; t += 0.05f) {
      playFrame(0.05f);
      server.Step();
    }
  }
  // Forgets earlier answers first, so heard describes this login alone. Three seconds are enough
  // for the whole way through the servers.
  void logIn() {
    outcome.heard.clear();
    NetSession::Instance()->SvrConnect_Login(true, outcome.answered());
    play(3);
  }
  void enterLobby() {
    logIn();
    enter(eSceneType::Lobby);
  }
  // The failure callback is added after sending, so one outcome hears both the answer and a
  // refusal or drop.
  Request sell(int64_t uid) {
    const Request request = Send_ReqSellWeaponList({uid}, outcome.answered());
    request.OnFailed(outcome.failed());
    return request;
  }
  // Needs an account at the server, so call it after a login; begin() of an empty map must not be
  // followed.
  size_t weaponsAtServer() const { return server.world.accounts.begin()->second->weapons_.infos_.size(); }

  TestServer server;
  Outcome outcome;
};

TEST_F(LoginTest, LogsInMovesAndSells) {
  EXPECT_FALSE(NetSession::IsAccount());
  enterLobby();
  EXPECT_EQ(outcome.heard, "answer 0 ");
  EXPECT_TRUE(NetSession::IsAccount());
  EXPECT_EQ(session().UserData->UUID, 1001);
  EXPECT_EQ(session().CharList.size(), 1u);
  EXPECT_TRUE(session().IsConnect());

  sell(11);
  EXPECT_TRUE(shown->isWaiting);
  play(1);
  EXPECT_EQ(outcome.heard, "answer 0 answer 0 ");
  EXPECT_EQ(session().WeaponList.size(), 2u);
  EXPECT_EQ(weaponsAtServer(), 2u);
  // Longer than the time-out of a request, to show that an answered one raises no message later.
  play(20);
  EXPECT_TRUE(shown->messages.empty());

  logIn();  // the same account again
  EXPECT_EQ(outcome.heard, "answer 0 ");
  EXPECT_EQ(server.world.accounts.size(), 1u);
}

TEST_F(LoginTest, EndsWhenSomebodyElseLogsIn) {
  enterLobby();
  // A second client logs in with the same UUID and device. The server must tell the first one
  // without being asked.
  const auto who = std::make_shared<PktInfoAuthLogin>();
  who->uuid_ = 1001;
  who->accountID_.str_ = server.world.keys.at(1001).device;
  Client another{};
  server.login.ReqAccountAuthLogin(another, who);
  play(1);
  ASSERT_EQ(shown->messages.size(), 1u) << "without asking";
  EXPECT_EQ(shown->messages[0].text, "t110014\nt3098");
  sell(11);
  play(1);
  // The sale never reached the server, which still has all three weapons.
  EXPECT_EQ(weaponsAtServer(), 3u);
}

// A lost connection is taken up by the next request, which goes out once; every join keeps one ping.
TEST_F(LoginTest, ComesBackForARequest) {
  enterLobby();
  for (const int64_t weapon : {11, 12}) {
    // Cuts the line at the next ping. The emptied troubles below prove that a ping was really sent
    // within the minute.
    server.world.troubles.emplace(GlobalC2S::Common::ReqPing, Trouble::Cut);
    play(60);
    EXPECT_TRUE(server.world.troubles.empty());
    ASSERT_FALSE(session().IsConnect());
    const Request sale = sell(weapon);
    EXPECT_TRUE(sale.IsPending());
    play(2);
    EXPECT_EQ(sale.State(), RequestState::Answered);
  }
  // Three weapons less two sales: none was lost and none was sold twice.
  EXPECT_EQ(session().WeaponList.size(), 1u);
  EXPECT_EQ(weaponsAtServer(), 1u);
  EXPECT_TRUE(shown->messages.empty());
}

TEST_F(LoginTest, TellsWhenNoAnswerComes) {
  enterLobby();
  outcome.heard.clear();
  server.world.troubles.emplace(ProductC2S::Common::ReqSellWeapon, Trouble::Refuse);
  sell(11);
  play(1);
  EXPECT_EQ(outcome.heard, "refused ");
  shown->messages.clear();

  server.world.troubles.emplace(ProductC2S::Common::ReqSellWeapon, Trouble::Cut);
  const Request lost = sell(11);
  // Past the time-out, but the request stays pending until the player confirms the message; only
  // then is it dropped.
  play(16);
  EXPECT_TRUE(lost.IsPending());
  ASSERT_EQ(shown->messages.size(), 1u);
  EXPECT_EQ(shown->messages[0].text, "t3131");
  shown->messages[0].onOK();
  EXPECT_EQ(outcome.heard, "refused dropped ");
}

TEST_F(LoginTest, AnswersThatComeUnderTheMessagePlayNothing) {
  enterLobby();
  outcome.heard.clear();
  // The answer comes after 18 seconds: the message is up at 16, and the 10 seconds that follow
  // bring the answer in behind it.
  server.world.delay = 18;
  server.world.troubles.emplace(ProductC2S::Common::ReqSellWeapon, Trouble::Delay);
  sell(11);
  play(16);
  EXPECT_EQ(shown->messages.size(), 1u);
  play(10);
  EXPECT_EQ(outcome.heard, "");
}

TEST_F(LoginTest, AnErrorOnTheWayLeadsBackToItsBeginning) {
  NetSession::Instance()->SvrConnect_Login(false, nullptr);
  play(1);
  NetSession::Instance()->Send_ReqLogin(outcome.answered());
  RecvNotiCommonErr(100050);
  EXPECT_EQ(shown->told, "reset ");
  // The first error ended the login, so a second one finds nothing to reset and told doesn't grow.
  RecvNotiCommonErr(100050);
  EXPECT_EQ(shown->told, "reset ") << "nobody was on the way";
}

TEST_F(LoginTest, FailuresOfTheLogin) {
  server.world.troubles.emplace(LoginC2S::Common::ReqAccountAuthLogin, Trouble::Refuse);
  logIn();
  ASSERT_EQ(shown->messages.size(), 1u);
  EXPECT_EQ(shown->messages[0].text.substr(0, 6), "t3150 ") << "the account is blocked";

  // Fails at a later step, the move to the lobby. The messages aren't cleared between the cases,
  // so their number grows from 1 to 3.
  server.world.troubles.emplace(LoginC2S::Common::ReqMoveToLobby, Trouble::Cut);
  logIn();
  play(15);
  ASSERT_EQ(shown->messages.size(), 2u);
  EXPECT_EQ(shown->messages[1].text, "t3132");
  shown->messages[1].onOK();
  EXPECT_EQ(outcome.heard, "");

  // Nobody listens on this port, so the connection itself fails.
  AppMgr::Instance()->ServerPort = 999;
  logIn();
  ASSERT_EQ(shown->messages.size(), 3u);
  EXPECT_EQ(shown->messages[2].text, "t3068");
}

}  // namespace
