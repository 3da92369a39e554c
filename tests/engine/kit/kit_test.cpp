/*
 * Checks the promises that KitClient and KitServer make to the code above them, with both ends in
 * one process. Texts go through the senders and receivers of KitTest, and nothing moves until
 * frame() or frameMove() is called, so each test decides what arrives together. The first tests
 * cover sending, attaching ids and leaving. The rest cover handlers: what they may do to their own
 * client, what is still delivered afterwards, and that a connection's results wait for a later
 * frame.
 */
#include "engine/base/log.h"
#include "engine/object/scenes.h"
#include "kit_fixture.h"

namespace engine {

using Texts = std::vector<std::string>;

TEST_F(KitTest, MessagesGoBothWaysAsTheirSenderWished) {
  // Set before the join, so that the tag is there when the first message arrives and shows up in
  // its context.
  server.onClientJoin = [this](HostId id) { server.setHostTag(id, this); };
  join(listenInside());
  const HostId id = server.clients().at(0);
  EXPECT_TRUE(client.hasServerConnection());

  const std::string longText(100'000, 'x');
  EXPECT_TRUE(toServer("plain"));
  EXPECT_TRUE(toServer("secret", kSecureReliableSend));
  frame();
  // The context is that of the last text received, so the secret one has to be sent second.
  EXPECT_EQ(atServer.context.encryption, Encryption::Secure);
  EXPECT_EQ(atServer.context.sender, id);
  EXPECT_EQ(atServer.context.hostTag, this);
  EXPECT_TRUE(toServer(longText, kZippedSend));
  frame();
  EXPECT_EQ(atServer.context.compression, Compression::Zip);
  EXPECT_EQ(atServer.texts, Texts({"plain", "secret", longText}));

  EXPECT_TRUE(toClient("answer", kReliableSend, id));
  frame();
  EXPECT_EQ(atClient.texts, Texts{"answer"});
  EXPECT_EQ(atClient.context.sender, kServerHost);
  // No client has this id, so the send itself reports failure.
  EXPECT_FALSE(toClient("nobody", kReliableSend, id + 1));
}

TEST_F(KitTest, NothingIsSentWithoutWhatItNeeds) {
  TextSender unattached;
  // This sender belongs to no client; the next one does, but has no connection yet.
  EXPECT_FALSE(unattached("lost"));
  EXPECT_FALSE(toServer("too early"));

  join(listenInside(false));
  EXPECT_FALSE(toServer("secret", kSecureReliableSend));
  EXPECT_FALSE(toClient("secret", kSecureReliableSend, server.clients().at(0)));
  // One error from each side: a secure message is refused on an open connection, not sent
  // unprotected.
  EXPECT_EQ(errors, std::vector(2, ErrorType::NotEncrypted));
  // One character over the limit. The refusal must leave the connection usable, as the text after
  // it shows.
  EXPECT_FALSE(toServer(std::string(Message::kTextLimit + 1, 'x')));
  EXPECT_EQ(errors.back(), ErrorType::NotSent);
  EXPECT_TRUE(toServer("open"));
  frame();
  EXPECT_EQ(atServer.texts, Texts{"open"});
}

TEST_F(KitTest, AnIdIsAttachedOnceOnEachSideOrNotAtAll) {
  // Each list starts with a good id and ends with a refused one. 65536 + 60000 has the same low 16
  // bits as 60000, so an id cut to 16 bits would look like the first case.
  for (const std::vector<RmiId>& refused : {std::vector{7, 60000}, {7, 65536 + 60000}, {7, 100}}) {
    TextSender sender(refused);
    TextReceiver receiver(refused);
    EXPECT_FALSE(client.attach(sender));
    EXPECT_FALSE(client.attach(receiver));
  }
  // Succeeds only if the failed attempts kept nothing of their lists. 59999 is the neighbour of
  // the refused 60000.
  TextSender sender({7, 59999});  // the 7 is still free
  TextReceiver receiver({7, 59999});
  EXPECT_TRUE(client.attach(sender));
  EXPECT_TRUE(client.attach(receiver));
}

TEST_F(KitTest, LeavingIsToldOnceWithTheComment) {
  std::vector<uint8_t> said;
  server.onClientLeave = [&](HostId, const ErrorInfo&, auto comment) {
    said.assign(comment.begin(), comment.end());
  };
  client.disconnect(110);  // never connected
  join(listenInside());
  toServer("last words");
  // No frame passes between the text and this call, so the text must be sent ahead of the goodbye
  // and both must arrive in the next frame.
  client.disconnect(111);
  // Told from within disconnect() itself, and without an error, since the client chose to leave.
  // The calls before the join and after the leave add nothing.
  EXPECT_EQ(leaves, std::vector{ErrorType::None});
  EXPECT_FALSE(client.hasServerConnection());
  frame();
  EXPECT_EQ(atServer.texts, Texts{"last words"});
  EXPECT_EQ(said, std::vector<uint8_t>{111});
  EXPECT_TRUE(server.clients().empty());
  client.disconnect(111);
  EXPECT_EQ(leaves.size(), 1u);
}

// --- The rules for handlers

TEST_F(KitTest, AfterAHandlerLeftNothingMoreIsDelivered) {
  // A second server and client, so that a handler can move from one server to another in the
  // middle of a delivery.
  KitServer otherServer;
  ASSERT_TRUE(otherServer.listen({.address = std::string(kInsideProcess)}));
  KitClient other;
  bool otherJoined = false;
  other.onJoinServerComplete = [&](const ErrorInfo& info, auto) {
    otherJoined = info.type == ErrorType::None;
  };

  join(listenInside());
  const HostId id = server.clients().at(0);
  atClient.onText = [&](const std::string& text) {
    // If a nested call delivered, "two" would arrive while the handler of "one" was still running.
    client.frameMove();  // from inside itself: nothing
    if (text != "move") return;
    client.disconnect(111);
    other.connect({.address = std::string(kInsideProcess), .port = otherServer.port()});
    otherServer.frameMove();
    other.frameMove();
    // Both ends have moved, but no new frame has begun since connect(), so the join must not be
    // told yet.
    EXPECT_FALSE(otherJoined);
  };
  // All five wait for the same frameMove(). The handler leaves at the third, and the last two must
  // be dropped although they have arrived.
  for (const char* text : {"one", "two", "move", "late", "later"}) toClient(text, kReliableSend, id);
  frame();
  EXPECT_EQ(atClient.texts, Texts({"one", "two", "move"}));
  otherServer.frameMove();
  time::beginFrame(0.05f);
  other.frameMove();
  EXPECT_TRUE(otherJoined);
}

TEST_F(KitTest, AHandlerMayConnectItsOwnClientAgain) {
  const ConnectParams params = listenInside();
  join(params);
  atClient.onText = [&](const std::string&) {
    client.disconnect(100);
    EXPECT_TRUE(client.connect(params));
  };
  // Both texts are sent over the first connection. The handler replaces that connection while
  // "old" is still waiting, and "old" must not come out of the new one.
  toClient("again", kReliableSend, server.clients().at(0));
  toClient("old", kReliableSend, server.clients().at(0));
  ASSERT_TRUE(playUntil([this] { return !joins.empty(); }));
  EXPECT_EQ(atClient.texts, Texts{"again"});
  toClient("new", kReliableSend, server.clients().at(0));
  // Taken away before "new" arrives, or the handler would leave and connect once more.
  atClient.onText = nullptr;
  frame();
  EXPECT_EQ(atClient.texts, Texts({"again", "new"}));
}

TEST_F(KitTest, NothingIsDeliveredInTheFrameOfConnect) {
  const ConnectParams params = listenInside();
  server.onClientJoin = [this](HostId id) { toClient("welcome", kReliableSend, id); };
  time::beginFrame(0.05f);
  client.connect(params);
  EXPECT_FALSE(client.connect(params));  // one is under way
  // Moving both ends again and again does not count as time passing: until beginFrame() the join
  // and the welcome are held back.
  for (int i = 0; i < 5; ++i) {
    server.frameMove();
    client.frameMove();
  }
  EXPECT_TRUE(joins.empty() && atClient.texts.empty());
  EXPECT_FALSE(client.hasServerConnection());
  time::beginFrame(0.05f);
  // One call in the new frame delivers both.
  client.frameMove();
  EXPECT_EQ(joins.size(), 1u);
  EXPECT_EQ(atClient.texts, Texts{"welcome"});
}

TEST_F(KitTest, NothingOfAnOldConnectionLingers) {
  const ConnectParams params = listenInside();
  client.connect(params);
  client.disconnect(110);
  EXPECT_TRUE(leaves.empty());  // it had not joined

  join(params);
  toClient("old", kReliableSend, server.clients().at(0));
  // Both sides end the connection before the client has read "old". The client must count one
  // leave, not one for each side.
  server.disconnect(server.clients().at(0));
  client.disconnect(100);
  EXPECT_EQ(leaves.size(), 1u);
  join(params);
  for (int i = 0; i < 3; ++i) frame();
  EXPECT_TRUE(atClient.texts.empty());
  EXPECT_EQ(leaves.size(), 1u);
  EXPECT_TRUE(client.hasServerConnection());

  // After the quit a disconnect ends the connection without telling the handlers. The reset is
  // needed because this state outlives the test.
  Lifecycle::quit();
  client.disconnect(110);
  EXPECT_EQ(leaves.size(), 1u);
  Lifecycle::reset();
}

TEST_F(KitTest, HandlersMayReplaceThemselves) {
  const std::string local = "what the handler holds, too long to lie inside it";
  std::string seen;
  client.onJoinServerComplete = [this, local, &seen](const ErrorInfo&, auto) {
    // Destroys the function that is running. The client must keep it alive until it returns, or
    // the captures read below would be gone.
    client.onJoinServerComplete = nullptr;
    // This handler took the place of the one from the fixture, so it has to note the join itself.
    joins.push_back(ErrorType::None);
    seen = local;
  };
  join(listenInside());
  EXPECT_EQ(seen, local);
}

TEST_F(KitTest, EachReceiverIsOfferedEachMessageAsItCame) {
  // Leaves the position at the end and then declines, so the next receiver finds the message
  // unread only if the position is set back for it.
  struct Greedy final : StubBase {  // reads and refuses
    std::span<const RmiId> idList() const override { return {}; }
    bool processReceived(ReceivedMessage& received, void*) override {
      positions.push_back(received.message.position());
      received.message.setPosition(received.message.size());
      return false;
    }
    std::vector<size_t> positions;
  } greedy, last;
  KitServer strange;
  strange.attach(greedy);
  strange.attach(atServer);
  // Stands behind atServer, which takes "for all". Its two positions show that a message already
  // taken is still offered to the rest.
  strange.attach(last);
  std::vector<RmiId> unknown;
  strange.onNoRmiProcessed = [&](RmiId id) { unknown.push_back(id); };
  ASSERT_TRUE(strange.listen({.address = std::string(kInsideProcess)}));
  TextSender other({200});
  client.attach(other);
  client.connect({.address = std::string(kInsideProcess), .port = strange.port()});
  strange.frameMove();
  frame();
  toServer("for all");
  other("for nobody");
  strange.frameMove();
  EXPECT_EQ(greedy.positions, std::vector<size_t>({0, 0}));
  EXPECT_EQ(last.positions, std::vector<size_t>({0, 0}));
  EXPECT_EQ(atServer.texts, Texts{"for all"});
  // Only 200 is unknown; the first message was taken by one of its three receivers.
  EXPECT_EQ(unknown, std::vector<RmiId>{200});
}

TEST_F(KitTest, AHandlerThatThrowsDoesNotStopTheOthers) {
  std::vector<std::string> caught;
  client.onException = [&](HostId, const std::exception& e) { caught.push_back(e.what()); };
  join(listenInside());
  atClient.onText = [](const std::string& text) {
    if (text == "bad") throw std::runtime_error("too bad");
  };
  for (const char* text : {"bad", "good"}) toClient(text, kReliableSend, server.clients().at(0));
  frame();
  // "bad" is in the list because the receiver notes a text before it calls onText. What was thrown
  // goes to onException, and delivery continues.
  EXPECT_EQ(atClient.texts, Texts({"bad", "good"}));
  EXPECT_EQ(caught, Texts{"too bad"});
}

}  // namespace engine
