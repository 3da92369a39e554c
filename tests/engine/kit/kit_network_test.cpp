/*
 * Joins the client and the server over sockets on this machine, with certificates that a test
 * authority issues for each case. The first tests ask whom a client accepts and when it gives up.
 * KitLineTest then puts a BadLine between the two, which cuts, spoils or delays the traffic, and
 * checks that the session hides this: numbered texts go out, the server answers each, and both
 * lists must match exactly. The line moves only when it is stepped, so those tests wait with
 * play().
 */
#include <array>

#include "engine/kit/link.h"
#include "kit_fixture.h"
#include "support/bad_line.h"
#include "support/certificates.h"
#include "support/temp_folder.h"

namespace engine {

class KitNetworkTest : public KitTest {
 protected:
  // Gives back parameters that fit the certificate just issued: the same authority, port and
  // version. Tests then spoil one of them, or ask for a certificate with other names or an age of
  // 1, which has expired.
  ConnectParams listen(const std::string& names = "IP:127.0.0.1", int age = 0) {
    const ServerCertificate own = authority.issue(names, age);
    EXPECT_TRUE(
        server.listen({.version = kVersion, .certificate = own.certificate, .privateKey = own.privateKey}));
    return {
        .address = "127.0.0.1", .port = server.port(), .version = kVersion, .authority = authority.file()};
  }
  // Disconnects at the end, because a connect() is refused while another is under way. Without any
  // result it returns None, which looks like success, but the expectation above has failed the
  // test by then.
  ErrorType outcome(const ConnectParams& params) {
    joins.clear();
    EXPECT_TRUE(client.connect(params));
    EXPECT_TRUE(playUntil([this] { return !joins.empty(); }));
    client.disconnect(0);
    return joins.empty() ? ErrorType::None : joins.front();
  }
  // Over a line that the test spoils.
  bool play(BadLine& line, const std::function<bool()>& condition) {
    // Steps the line each time the condition is asked, so that bytes keep moving while the test
    // waits.
    return playUntil([&] {
      line.step();
      return condition();
    });
  }

  static constexpr Guid kVersion{{1, 2, 3}};
  // Must stand before the authority, which uses its path when it is built; members are built in
  // this order and destroyed in reverse.
  TempFolder folder;
  TestAuthority authority{folder.path};
};

TEST_F(KitNetworkTest, OnlyATrustedServerOfTheSameVersionIsJoined) {
  // Names both the address and localhost, since the same certificate has to serve for either way
  // of connecting below.
  const ConnectParams good = listen("IP:127.0.0.1,DNS:localhost");
  EXPECT_EQ(outcome(good), ErrorType::None);
  // Each case starts from a fresh copy of the good parameters, so exactly one thing is wrong in
  // it.
  const auto with = [&](auto change) {
    ConnectParams params = good;
    change(params);
    return outcome(params);
  };
  EXPECT_EQ(with([](ConnectParams& p) { p.address = "localhost"; }), ErrorType::None);
  EXPECT_EQ(with([](ConnectParams& p) { p.address = "127.0.0.2"; }), ErrorType::NotReached);  // nobody there
  // The version is 1, 2, 3 and then zeros. Changing the last of its 16 bytes shows that all of it
  // is compared.
  EXPECT_EQ(with([](ConnectParams& p) { p.version.bytes[15] = 1; }), ErrorType::WrongVersion);
  EXPECT_EQ(with([](ConnectParams& p) { p.authority = "/no/such/file"; }), ErrorType::BadParameters);
  const TestAuthority stranger(folder.path, "stranger");
  EXPECT_EQ(with([&](ConnectParams& p) { p.authority = stranger.file(); }), ErrorType::NotTrusted);

  // The right authority signed this one, but for names that the client did not ask for.
  EXPECT_EQ(outcome(listen("IP:127.0.0.9,DNS:elsewhere")), ErrorType::NotTrusted);
  EXPECT_EQ(outcome(listen("IP:127.0.0.1", 1)), ErrorType::NotTrusted);  // expired
}

TEST_F(KitNetworkTest, WhoNeverFinishesTheGreetingIsGivenUp) {
  const ConnectParams good = listen();
  std::string error;
  const ServerCertificate own = authority.issue();
  // The system completes the TCP connection by itself, so the client gets through but its TLS
  // greeting is never answered. Only joinLimit can end the wait.
  const auto silent = listenForTls("127.0.0.1", 0, own.certificate, own.privateKey, error);  // never accepts
  ConnectParams params = good;
  params.port = silent->port();
  params.joinLimit = 0.1;
  EXPECT_EQ(outcome(params), ErrorType::NotReached);
}

TEST_F(KitNetworkTest, LastWordsArriveWhileMessagesAreUnderWay) {
  const ConnectParams params = listen();
  std::vector<uint8_t> said;
  server.onClientLeave = [&](HostId, const ErrorInfo&, auto comment) {
    said.assign(comment.begin(), comment.end());
  };
  for (int i = 0; i < 3; ++i) {
    join(params);
    // About two million characters are on their way to the client when it leaves. Its comment must
    // still get through in the other direction.
    for (int k = 0; k < 100; ++k) toClient(std::string(20'000, '.'), kReliableSend, server.clients().at(0));
    client.disconnect(111);
    // No frame has passed since the client left, so the server still lists it and goes on sending.
    for (int k = 0; k < 100; ++k) toClient(std::string(20'000, '.'), kReliableSend, server.clients().at(0));
    ASSERT_TRUE(playUntil([&] { return !said.empty(); }));
    // Empties the list too, so that the next of the three rounds waits for its own comment.
    EXPECT_EQ(std::exchange(said, {}), std::vector<uint8_t>{111});
  }
}

// The client and the server tell each other numbers while the line does its worst.
class KitLineTest : public KitNetworkTest {
 protected:
  void SetUp() override {
    params = listen();
    line = std::make_unique<BadLine>(server.port());
    // Sends the client to the line, which passes everything on to the server's real port.
    params.port = line->port();
    atServer.onText = [this](const std::string& text) {
      toClient("re " + text, kReliableSend, atServer.context.sender);
    };
  }
  // Hides the join() of the base class and goes through the line. A failed ASSERT leaves only this
  // function, not the test that called it.
  void join() {
    joins.clear();
    ASSERT_TRUE(client.connect(params));
    ASSERT_TRUE(play(*line, [this] { return !joins.empty(); }));
    ASSERT_EQ(joins.front(), ErrorType::None);
  }
  // Each text and each answer must come once and in order, whatever happened.
  void talk(int count) {
    Texts said, answered;
    for (int i = 0; i < count; ++i) {
      // Every sixth text is long: with a count of 12, numbers 0 and 6 carry 20,000 dots, so breaks
      // can fall inside a long message as well as between short ones.
      said.push_back(std::to_string(i) + std::string(i % 6 ? 0 : 20'000, '.'));
      answered.push_back("re " + said.back());
      EXPECT_TRUE(toServer(said.back()));
      line->step();
      frame();
    }
    EXPECT_TRUE(play(*line, [&] { return atClient.texts.size() >= answered.size(); }));
    // Goes on a little after the last answer, so that a text delivered twice has time to show.
    for (int i = 0; i < 5; ++i) {
      line->step();
      frame();
    }
    EXPECT_EQ(std::exchange(atServer.texts, {}), said);
    EXPECT_EQ(std::exchange(atClient.texts, {}), answered);
  }
  using Texts = std::vector<std::string>;

  ConnectParams params;
  std::unique_ptr<BadLine> line;
};

TEST_F(KitLineTest, ABreakAtAnyByteLosesAndRepeatsNothing) {
  join();
  // What one undisturbed join carries. Cuts below this number hit the greeting, those above it hit
  // the talk.
  const int64_t greeting = line->carried();
  for (int64_t cut = 1; cut < greeting + 1500; cut += 61) {
    SCOPED_TRACE(cut);
    const int32_t before = line->connections();
    client.disconnect(0);
    joins.clear();
    line->faults = {{.cutAfter = cut}};
    client.connect(params);
    ASSERT_TRUE(play(*line, [this] { return !joins.empty(); }));
    // A cut well before the end of the greeting must make the join fail, and one well after it
    // must let it succeed. Within 16 bytes either may happen.
    if (std::abs(cut - greeting) > 16) {  // signatures differ in length
      EXPECT_EQ(joins.front() == ErrorType::None, cut > greeting);
    }
    if (joins.front() != ErrorType::None) continue;
    talk(12);
    // One connection for the join and one for the recovery: a single break must cost a single new
    // connection.
    EXPECT_EQ(line->connections(), before + 2);
  }
}

// Also while the recovery itself is at work.
TEST_F(KitLineTest, RecoveriesThatBreakAreRepeated) {
  join();
  const int64_t greeting = line->carried();
  client.disconnect(0);
  for (int64_t cut = 1; cut < greeting + 600; cut += 300) {
    SCOPED_TRACE(cut);
    // The first break comes 200 bytes after the greeting, so the join succeeds. The other two
    // faults are left for the recoveries, and the list must be empty after the talk.
    line->faults = {{.cutAfter = greeting + 200}, {.spoiledByte = cut}, {.cutAfter = cut}};
    join();
    talk(12);
    EXPECT_TRUE(line->faults.empty());
    client.disconnect(0);
  }
  // Compares against its own length, so any number of leaves will do as long as none of them was
  // an error.
  EXPECT_EQ(leaves, std::vector(leaves.size(), ErrorType::None));
}

TEST_F(KitLineTest, ASlowLineIsNoBrokenOne) {
  line->delay = 20;
  join();
  talk(100);
  // Still the first connection: slowness alone must not set off a recovery.
  EXPECT_EQ(line->connections(), 1);
}

TEST_F(KitLineTest, ABreakThatLastsIsToldAndOneThatStaysEndsTheSession) {
  std::vector<std::string> events;
  client.onServerOffline = [&](const ErrorInfo&) { events.push_back("offline"); };
  client.onServerOnline = [&](const ErrorInfo&) { events.push_back("online"); };
  params.quietBreak = 0.1;
  join();
  talk(30);
  line->isDown = true;
  // Sent while the line is down. talk() has emptied the client's texts, so the first one to appear
  // below is the answer to this.
  toServer("kept");
  ASSERT_TRUE(play(*line, [&] { return !events.empty(); }));
  EXPECT_FALSE(client.hasServerConnection());
  line->isDown = false;
  ASSERT_TRUE(play(*line, [&] { return !atClient.texts.empty(); }));
  EXPECT_TRUE(client.hasServerConnection());
  EXPECT_EQ(events, Texts({"offline", "online"}));

  client.disconnect(0);
  // The disconnect above was itself told as a leave, which would end the wait below at once.
  leaves.clear();
  params.recoveryLimit = 0.2;
  join();
  line->isDown = true;
  ASSERT_TRUE(play(*line, [&] { return !leaves.empty(); }));
  EXPECT_EQ(leaves, std::vector{ErrorType::ConnectionLost});
}

}  // namespace engine
