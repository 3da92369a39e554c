/*
 * Drives the client's queue of requests with recording network classes in place of a server. A
 * test sends a request, then plays the server itself: RecvProtocolData or a RecvAck function
 * answers, RecvNotiCommonErr refuses, and wait lets the time-out come. The queue holds one request
 * at a time, and each ends as Answered, Refused or Dropped, which its callbacks hear once. Further
 * tests let an offline server answer on the device, and the last ones check which message each
 * error shows and where its OK leads.
 */
#include "engine/object/scenes.h"
#include "requests/IOfflineServer.h"
#include "requests/arena.h"
#include "requests/ask.h"
#include "requests/stages.h"
#include "support/frames.h"
#include "support/session_fixture.h"

namespace {

using eSceneType = AppMgr::eSceneType;

// The session of a player in the lobby, with a server that notes what comes and leaves the answers to the
// test.
class QueueTest : public SessionTest {
 protected:
  // The network classes are members of the fixture and are handed over by address. With netFlag
  // and the connection set, a request goes straight out to them.
  void SetUp() override {
    SessionTest::SetUp();
    NETStatic::SetNetMgr(&mgr);
    NETStatic::DoSetPkt<PacketLobbyBase>(&lobby);
    NETStatic::DoSetPkt<PacketGlobalBase>(&global);
    session().netFlag = true;
    NetSession::Instance()->SetConnectValue(true);
    enter(eSceneType::Lobby);
  }
  // The packet pointers are taken back before the fixture dies, since they point at its members.
  void TearDown() override {
    NETStatic::DoSetPkt<PacketLobbyBase>(nullptr);
    NETStatic::DoSetPkt<PacketGlobalBase>(nullptr);
    SessionTest::TearDown();
  }

  Request setMark(int32_t mark) { return Ask<Requests::ReqUserSetMark>(mark, outcome.answered()); }
  // Plays both halves of coming back: the server is joined, then the user's data is confirmed. A
  // waiting request goes out after that.
  void reconnect() {
    NetMgr::JoinServerComplete(eServerType::LOBBY, {});
    RecvAckReConnectUserInfo(std::make_shared<PktInfoReconnectUserInfoAck>());
  }
  // Only the client's frames run, so nothing is answered meanwhile and time-outs can come.
  void wait(float seconds) {
    for (float t = 0; t < seconds; t += 0.05f) playFrame(0.05f);
  }

  // Notes each call in told. "leave " stands for a disconnect with again set, "logout " for one
  // without. With canReconnect off, an attempt to reconnect fails at once.
  struct Connection : NetMgr {
    bool canReconnect = true;
    std::string told;
    bool DoAllInOneReConnect(eServerType, bool) override {
      told += "reconnect ";
      return canReconnect;
    }
    bool DoDisConnectByActiveNet(bool again) override {
      told += again ? "leave " : "logout ";
      return true;
    }
  } mgr;
  struct Lobby : PacketLobbyBase {
    std::vector<uint32_t> marks;
    void ReqUserSetMark(const uint32_t& mark) override { marks.push_back(mark); }
  } lobby;
  // Counts or keeps what is sent, so a test can see that something went out once, or not at all.
  struct Global : PacketGlobalBase {
    int32_t reconnects = 0, relocations = 0, towerEnds = 0;
    std::vector<uint64_t> flags;
    void ReqReConnectUserInfo(const PktInfoReconnectUserInfoReq&) override { ++reconnects; }
    void ReqRelocateUserInfoSet(const PktInfoRelocateUser&) override { ++relocations; }
    void ReqSetTutorialFlag(const uint64_t& flag) override { flags.push_back(flag); }
    void ReqArenaTowerGameEnd(const PktInfoArenaTowerGameEndReq&) override { ++towerEnds; }
  } global;
  Outcome outcome;
};

TEST_F(QueueTest, HoldsOneRequestThatEndsOnce) {
  Request next;
  // Asks again from inside the callback, which works only if the queue lets go of a request before
  // it tells the answer.
  outcome.onAnswer = [&] { next = setMark(3); };  // the queue is free again by then
  const Request first = setMark(1);
  EXPECT_TRUE(first.IsPending());
  EXPECT_TRUE(shown->isWaiting);
  // Its own outcome, to keep the dropped request apart from the one still waiting.
  Outcome second;
  const Request dropped = Ask<Requests::ReqUserSetMark>(2, second.answered());
  // The request has already ended when this callback is added, and it is still told.
  dropped.OnFailed(second.failed());
  EXPECT_EQ(second.heard, "dropped ");

  // Ends mark 1, whose callback sends mark 3 at once; that is why the screen is still waiting
  // afterwards.
  NetSession::Instance()->RecvProtocolData();
  EXPECT_EQ(first.State(), RequestState::Answered);
  EXPECT_EQ(outcome.heard, "answer 0 ");
  EXPECT_TRUE(next.IsPending());
  EXPECT_TRUE(shown->isWaiting);
  NetSession::Instance()->RecvProtocolData();
  NetSession::Instance()->RecvProtocolData();  // nobody waits for it
  EXPECT_EQ(outcome.heard, "answer 0 answer 0 ");
  EXPECT_FALSE(shown->isWaiting);
  // Mark 2 was never sent. The list also shows that onAnswer ran for one answer only, or another 3
  // would follow.
  EXPECT_EQ(lobby.marks, (std::vector<uint32_t>{1, 3}));
  EXPECT_EQ(analytics->events, (std::vector<std::string>{"UserSetMark Mark=1", "UserSetMark Mark=3"}));

  // No timer of an ended request may be left to raise a message.
  wait(20);
  EXPECT_TRUE(shown->messages.empty());
}

TEST_F(QueueTest, WhatTheServerRefusesCanBeAskedAgain) {
  Request again;
  // The outcome runs onAnswer after a failure too, so the new request starts while the refusal is
  // being told.
  outcome.onAnswer = [&] { again = setMark(2); };
  const Request refused = setMark(1);
  refused.OnFailed(outcome.failed());
  RecvNotiCommonErr(200064);
  EXPECT_EQ(refused.State(), RequestState::Refused);
  EXPECT_EQ(outcome.heard, "refused ");
  EXPECT_TRUE(again.IsPending());
  ASSERT_EQ(shown->messages.size(), 1u);
  // The new request counts its time from its own start. Nobody answers it, so its time-out adds a
  // second message to that of the refusal.
  wait(20);  // its own time-out
  ASSERT_EQ(shown->messages.size(), 2u);
  EXPECT_EQ(shown->messages[1].text, "t3131");
}

TEST_F(QueueTest, WaitsForTheConnectionAndLeavesOnce) {
  NetSession::Instance()->SetConnectValue(false);
  // Without a connection the request starts a reconnect and waits; its mark isn't sent yet.
  const Request waiting = setMark(1);
  EXPECT_EQ(mgr.told, "reconnect ");
  EXPECT_TRUE(lobby.marks.empty());
  // The waiting request hasn't gone out, so this answer can't be its own and must not end it.
  NetSession::Instance()->RecvProtocolData();  // an answer to something older
  EXPECT_TRUE(waiting.IsPending());

  // The second round must not repeat anything: the user's data is asked once and the mark is sent
  // once.
  for (int32_t i = 0; i < 2; ++i) reconnect();
  EXPECT_EQ(global.reconnects, 1);
  EXPECT_EQ(lobby.marks, std::vector<uint32_t>{1});
  NetSession::Instance()->RecvProtocolData();
  EXPECT_EQ(waiting.State(), RequestState::Answered);

  NetSession::Instance()->SetConnectValue(false);
  // AskConnected doesn't wait for a reconnect; without a connection the request is dropped right
  // away.
  EXPECT_EQ(AskConnected<Requests::ReqUserSetMark>(2, outcome.answered()).State(), RequestState::Dropped);
  // When even the attempt to reconnect fails, an ordinary request is dropped as well and the queue
  // stays empty.
  mgr.canReconnect = false;
  EXPECT_EQ(setMark(3).State(), RequestState::Dropped);
  EXPECT_FALSE(NetSession::Instance()->IsProtocolData());
}

TEST_F(QueueTest, TheEndOfAStageOutlivesTheConnection) {
  NetSession::Instance()->SetConnectValue(false);
  // The result of a stage waits for the connection. It counts as answered as soon as it has been
  // sent, so the queue is free after the reconnect.
  const Request failed = Send_ReqStageEndFail(1000);
  EXPECT_TRUE(failed.IsPending());
  reconnect();
  EXPECT_EQ(failed.State(), RequestState::Answered);
  EXPECT_FALSE(NetSession::Instance()->IsProtocolData()) << "it has no answer to wait for";
  wait(20);
  EXPECT_TRUE(shown->messages.empty());

  NetSession::Instance()->SetConnectValue(false);
  // Starting a fight is dropped without a connection, while the end of a fight below is kept, so
  // that a result already played isn't lost.
  EXPECT_EQ(Send_ReqArenaTowerGameStart(1, 2, false, nullptr).State(), RequestState::Dropped);
  const Request won = Send_PktInfoArenaTowerGameEndReq(1000, true, outcome.answered());
  EXPECT_EQ(global.towerEnds, 0);
  reconnect();
  // Sent by the reconnect, but unlike a failed stage it still needs the server's answer.
  EXPECT_EQ(global.towerEnds, 1);
  RecvAckArenaTowerGameEnd(std::make_shared<PktInfoArenaTowerGameEndAck>());
  EXPECT_EQ(outcome.heard, "answer 0 ");
}

// A request that gets no answer is given up somewhere between 14 and 16 seconds. What follows
// depends on the scene: the title shows a message and goes back to its beginning, training goes on
// without one.
TEST_F(QueueTest, GivesUpAfterSomeTime) {
  struct Case {
    eSceneType scene;
    const char* told;
  };
  // The title comes first. The one message it leaves is still there at the end, which shows that
  // training added none.
  for (const Case c : {Case{eSceneType::Title, "leave logout "}, {eSceneType::Training, "leave "}}) {
    SCOPED_TRACE(c.told);
    enter(c.scene);
    mgr.told.clear();
    outcome.heard.clear();
    NetSession::Instance()->SetConnectValue(true);
    const Request lost = setMark(1);
    lost.OnFailed(outcome.failed());
    wait(14);
    EXPECT_TRUE(lost.IsPending());
    // The connection is lost after sending. That alone neither ends the request nor frees the
    // screen; the time-out still has to come.
    NetSession::Instance()->SetConnectValue(false);
    EXPECT_TRUE(shown->isWaiting) << "nothing else can be asked";
    wait(2);
    EXPECT_FALSE(shown->isWaiting);
    if (c.scene == eSceneType::Title) {
      ASSERT_EQ(shown->messages.size(), 1u);
      EXPECT_EQ(shown->messages[0].text, "t3131");
      EXPECT_TRUE(lost.IsPending()) << "until the player has read it";
      // Only this OK drops the request; in training it is dropped without asking.
      shown->messages[0].onOK();
      EXPECT_EQ(shown->told, "reset ");
    }
    EXPECT_EQ(mgr.told, c.told);
    EXPECT_EQ(outcome.heard, "dropped ");
    EXPECT_FALSE(NetSession::Instance()->IsProtocolData());
  }
  EXPECT_EQ(shown->messages.size(), 1u) << "training goes on";
  EXPECT_FALSE(session().IsConnect());
}

TEST_F(QueueTest, SpecialRequests) {
  // Without its content flag the move is refused before anything is sent, and the screen doesn't
  // begin to wait.
  AppMgr::Instance()->ClearContentFlag();
  EXPECT_EQ(AskConnected<Requests::ReqRelocateUserInfoSet>({}, outcome.answered()).State(),
            RequestState::Refused);
  EXPECT_FALSE(shown->isWaiting);
  AppMgr::Instance()->AddContentFlag(eContentType::SERVER_RELOCATE);
  EXPECT_TRUE(AskConnected<Requests::ReqRelocateUserInfoSet>({}, outcome.answered()).IsPending());
  EXPECT_EQ(global.relocations, 1);
  // Throws away the unanswered move, because the queue has room for one request.
  NetSession::Instance()->ClearProtocolData();

  const Request failedStage = Ask<Requests::ReqStageEndFail>({}, outcome.answered());
  EXPECT_EQ(failedStage.State(), RequestState::Answered) << "it needs no answer";
  EXPECT_FALSE(NetSession::Instance()->IsProtocolData());
  EXPECT_FALSE(shown->isWaiting);

  Ask<Requests::ReqSetTutorialFlag>(0, outcome.answered());
  NetSession::Instance()->RecvProtocolData();
  // The highest of 64 bits. It doesn't fit into a signed number, so it shows that the flag stays
  // unsigned on its way.
  constexpr uint64_t kHighFlag = uint64_t{1} << 63;
  Ask<Requests::ReqSetTutorialFlag>(kHighFlag, outcome.answered());
  EXPECT_EQ(global.flags, (std::vector<uint64_t>{0, kHighFlag}));
  EXPECT_EQ(analytics->events.size(), 2u) << "a flag of 0 is not told";
}

// Answers on the device with the mark as the result code. For 0 it never calls done, and for 2 it
// calls it twice, to test both ends of the promise to answer once.
struct DeviceServer : IOfflineServer {
  void Proc_ReqUserSetMark(int32_t mark, const Done& done) override {
    if (mark != 0) done(mark, nullptr);
    if (mark == 2) done(0, nullptr);  // once is enough
  }
};

TEST_F(QueueTest, TheDeviceAnswersWithoutANetwork) {
  IOfflineServer::Use(std::make_unique<DeviceServer>());
  session().netFlag = false;
  const auto ask = [&](int32_t mark) {
    return Ask<Requests::ReqUserSetMark>(mark, outcome.answered(), &IAccountOffline::Proc_ReqUserSetMark,
                                         mark)
        .State();
  };
  // Asks from inside an answer, here while the device is still busy with mark 2.
  outcome.onAnswer = [&] { ask(3); };
  EXPECT_EQ(ask(2), RequestState::Answered);
  EXPECT_EQ(ask(0), RequestState::Answered);  // the device can't do it
  // Mark 2 is answered, then the nested 3; the second done of mark 2 is ignored. Mark 0 never
  // called done and is answered with 1.
  EXPECT_EQ(outcome.heard, "answer 2 answer 3 answer 1 ");

  outcome.heard.clear();
  NetSession::Instance()->Send_ReqRefrashUserInfo(outcome.answered());
  // No device function is given here, so the answer is 1. The requests before and after it are
  // answered with 0.
  setMark(1);
  AskForAccount<Requests::ReqAccountCode>({}, outcome.answered());
  EXPECT_EQ(outcome.heard, "answer 0 answer 1 answer 0 ");
  EXPECT_EQ(AskForAccount<Requests::ReqAccountSetPassword>({}, outcome.answered()).State(),
            RequestState::Dropped);
  // AskConnected needs the network, so it is dropped here too, and no mark reaches the lobby's
  // packets.
  EXPECT_EQ(AskConnected<Requests::ReqUserSetMark>(1, outcome.answered()).State(), RequestState::Dropped);
  EXPECT_FALSE(NetSession::Instance()->IsProtocolData());
  EXPECT_TRUE(lobby.marks.empty());
}

// --- Errors

TEST_F(QueueTest, ErrorsOfTheServer) {
  struct Case {
    uint64_t error;
    eSceneType scene;
    const char* message;  // title and text
    const char* told;     // after its OK
  };
  constexpr eSceneType kTitle = eSceneType::Title, kStage = eSceneType::Stage, kLobby = eSceneType::Lobby;
  // The same error can lead to different places: 110014 resets the title, but in a stage it gets a
  // second line of text and loads another scene. Where the text is the bare number, as for 777,
  // the error has no name to show.
  for (const Case& c : {
           Case{1002, kTitle, "50 t3142", "reset "},
           {1002, kStage, "50 t3142", ""},
           {1005, kTitle, "17 t301005", ""},
           {1009, kLobby, "50 t6022", "close ServerIDPopup "},
           {100008, kTitle, "50 t3097", ""},
           {100009, kTitle, "50 t100009\n100009", ""},
           {110014, kTitle, "17 t110014", "reset "},
           {110014, kStage, "17 t110014\nt3098", "loading 3 -1 "},
           {110050, kStage, "50 t110050", "loading 3 -1 "},
           {111402, kTitle, "17 t111402\n111402", ""},
           {200006, kStage, "50 t3031", "loading 3 -1 "},
           {200064, kLobby, "17 t200064\n200064", "renew FriendPopup "},
           {150000, kTitle, "17 t150000\n150000", "reset "},
           {200089, kStage, "17 COM_ERR_INVALID_TYPE\n200089", nullptr},
           {777, kStage, "17 777\n777", ""},
           {UINT64_MAX, kStage, "17 18446744073709551615\n18446744073709551615", ""},
       }) {
    SCOPED_TRACE(c.error);
    enter(c.scene);
    shown->messages.clear();
    shown->told.clear();
    RecvNotiCommonErr(c.error);
    ASSERT_EQ(shown->messages.size(), 1u);
    // A copy, so that onOK may change the list of messages while it runs.
    const Screens::Message message = shown->messages[0];
    EXPECT_EQ(fillIn("{0} {1}", toNumber(message.title), message.text), c.message);
    // Pressing OK would end the test program too, so a null told leaves it out.
    if (!c.told) continue;  // it ends the program
    if (c.error != 100008) message.onOK();
    EXPECT_EQ(shown->told, c.told);
  }
  enter(kTitle);
  // With new users disabled, error 100008 is told as closed right away, without an OK.
  AppMgr::Instance()->DisableCreateNewUser = true;
  RecvNotiCommonErr(100008);
  EXPECT_EQ(shown->told, "closed ");
}

TEST_F(QueueTest, AnErrorEndsAReconnect) {
  // During a reconnect the error refuses the waiting request. For 110014 the text is t3031, not
  // the one it has in a stage with a connection.
  for (const auto& [error, text] : {std::pair{110050, "t110050"}, {110014, "t3031"}}) {
    NetSession::Instance()->SetConnectValue(false);
    enter(eSceneType::Stage);
    // There is no connection, so this request begins the reconnect that the error then interrupts.
    const Request waiting = setMark(1);
    shown->messages.clear();
    RecvNotiCommonErr(static_cast<uint64_t>(error));
    EXPECT_EQ(waiting.State(), RequestState::Refused);
    ASSERT_EQ(shown->messages.size(), 1u);
    EXPECT_EQ(shown->messages[0].text, text);
  }
}

TEST_F(QueueTest, NoticesOfTheServer) {
  const auto version = std::make_shared<PktInfoVersion>();
  version->verMain_ = 7;
  RecvNotiCheckVersionErr(version);
  const auto word = std::make_shared<PktInfoStr>();
  // A word that looks like a placeholder has to appear in the message as it is and must not be
  // filled in again.
  word->str_ = "{0}";
  // Something has to be waiting, to show that the forbidden word refuses it.
  const Request refused = setMark(1);
  RecvNotiEmbargoWordErr(word);
  EXPECT_EQ(refused.State(), RequestState::Refused);
  ASSERT_EQ(shown->messages.size(), 2u);
  EXPECT_EQ(shown->messages[0].text, "t3103 0.0 7.0");
  EXPECT_EQ(shown->messages[1].text, "t3147 {0}");

  // Whole hours are told from 3600 seconds on, whole minutes from 60, and seconds below that.
  // Parts are cut off: 3599 / 60 gives 59 minutes, and 61 and 60 both give 1.
  for (const uint32_t left : {7200, 3600, 3599, 61, 60, 59}) RecvNotiCloseServTime(left);
  EXPECT_EQ(shown->notices, (std::vector<std::string>{"t3110 2 10", "t3110 1 10", "t3111 59 10", "t3111 1 10",
                                                      "t3111 1 10", "t3112 59 10"}));
  // At 0 the server is closed: the lobby shows a message, while the title adds none.
  RecvNotiCloseServTime(0);
  EXPECT_EQ(shown->messages.size(), 3u);
  enter(eSceneType::Title);
  RecvNotiCloseServTime(0);
  EXPECT_EQ(shown->messages.size(), 3u);
}

}  // namespace
