// What reaches the two sides when the other one is broken or wants harm.

#include <zlib.h>

#include <cstring>

#include "engine/kit/link.h"
#include "engine/kit/session.h"
#include "kit_fixture.h"
#include "support/mutator.h"

namespace engine {

namespace {

using Bytes = std::vector<uint8_t>;

// Takes the place of a connected link and keeps what is sent through it, so that the real sending
// code makes the bytes that tests later spoil.
struct Recorder final : Link {
  void step() override {}
  void send(std::span<const uint8_t> bytes) override { sent.insert(sent.end(), bytes.begin(), bytes.end()); }
  bool encrypted() const override { return true; }
  Bytes sent;
};

// Writes the values one after another into one body. Their C++ types decide the bytes, which is
// why callers spell out uint64_t{0} or uint8_t{1}: a plain 0 would be written as an int.
template <class... Values>
Bytes frameOf(FrameKind kind, const Values&... values) {
  Message body;
  (body.write(values), ...);
  Recorder recorder;
  sendFrame(recorder, kind, body);
  return recorder.sent;
}

// Lets a fresh Session do the sending, so each result is the first message of its own session. The
// id 100 comes first as two bytes, then the text.
Bytes messageFrame(std::string_view text, Compression compression) {
  Message message;
  message.write(uint16_t{100});
  message.write(text);
  Session session;
  auto recorder = std::make_unique<Recorder>();
  // Taken before the move, since the session owns the recorder afterwards. It stays valid until
  // the session ends, and the return copies the bytes before that.
  const Recorder& link = *recorder;
  session.start(std::move(recorder));
  session.open();
  session.send({.compression = compression}, message);
  return link.sent;
}

const Bytes kHello = frameOf(FrameKind::Hello, kFramingVersion, Guid{}, Guid{}, Guid{}, uint64_t{0});
const Bytes kWelcome = frameOf(FrameKind::Welcome, HostId{2}, Guid{{1}}, Guid{}, uint64_t{0});

}  // namespace

class KitHostileTest : public KitTest {
 protected:
  KitHostileTest() {
    // Failures are expected by the thousand here.
    client.onWarning = server.onWarning = [](const ErrorInfo&) {};
    params = listenInside();
  }
  // Reaches the server without a KitClient, so nothing on this side checks or orders what is sent.
  // The server sees the bytes at its next frameMove().
  std::unique_ptr<Link> connectRaw(const Bytes& first = kHello) {
    std::unique_ptr<Link> link = openLocalLink(params.port);
    link->send(first);
    return link;
  }

  ConnectParams params;
  // The pool from which the mutator picks. The message without compression must stay first,
  // because tests send frames[0] as the good one.
  const std::vector<Bytes> frames{messageFrame("hello there", Compression::None),
                                  messageFrame(std::string(300, 'z'), Compression::Zip),
                                  frameOf(FrameKind::Taken, uint64_t{0}),
                                  frameOf(FrameKind::Goodbye, uint8_t{110}),
                                  kHello,
                                  kWelcome,
                                  frameOf(FrameKind::Refused, uint8_t{1})};
  static constexpr int kBadFrames = 50'000;  // for each side
};

// The client that joins here has the id 2 and must outlast all the raw links that come and go
// beside it.
TEST_F(KitHostileTest, AServerBearsFiftyThousandMutatedFrames) {
  join(params);
  Mutator mutate;
  // Set to zero after the join, so that only the loop is measured.
  largestAllocation = 0;
  for (int i = 0; i < kBadFrames; ++i) {
    // Every eighth hello is mutated, 6,250 of the 50,000. The others go out whole, so that the bad
    // frame after them meets a session that has begun.
    const auto link = connectRaw(i % 8 ? kHello : mutate(kHello));
    link->send(frames[0]);
    // Between two good messages, so that a wrong idea of where this frame ends shows up in how the
    // next one is read.
    link->send(mutate(mutate.oneOf(frames)));
    link->send(frames[0]);
    server.frameMove();
    for (const HostId id : server.clients())
      if (id != 2) server.disconnect(id);
    atServer.texts.clear();
  }
  // A broken length can claim far more than was sent; memory must not be taken on such a claim.
  EXPECT_LT(largestAllocation, 100'000u);
  toServer("still there");
  frame();
  EXPECT_EQ(atServer.texts, std::vector<std::string>{"still there"});
}

// The test plays the server here with a bare listener and answers the real client by hand.
TEST_F(KitHostileTest, AClientBearsFiftyThousandMutatedFrames) {
  std::string error;
  const auto listener = listenLocally(0, true, error);
  Mutator mutate;
  int32_t joined = 0;
  largestAllocation = 0;
  for (int i = 0; i < kBadFrames; ++i) {
    time::beginFrame(0.05f);
    client.connect({.address = std::string(kInsideProcess), .port = listener->port()});
    const auto link = listener->accept();
    link->send(i % 8 ? kWelcome : mutate(kWelcome));
    link->send(frames[0]);
    link->send(mutate(mutate.oneOf(frames)));
    link->send(frames[0]);
    // A second frame has to begin, because a client delivers nothing in the frame of its
    // connect().
    time::beginFrame(0.05f);
    client.frameMove();
    // Counts the rounds whose join succeeded. The lists are cleared below, so back() belongs to
    // this round.
    joined += !joins.empty() && joins.back() == ErrorType::None;
    client.disconnect(0);
    joins.clear();
    leaves.clear();
    atClient.texts.clear();
  }
  // Shows that the loop tested something: seven of eight welcomes, 43,750, are whole, so over
  // 25,000 joins must succeed.
  EXPECT_GT(joined, kBadFrames / 2);
  EXPECT_LT(largestAllocation, 100'000u);
}

TEST_F(KitHostileTest, WhoBreaksTheRulesIsLeft) {
  // Zeros of twice the longest frame pack into less than a hundredth of their size, so a short
  // frame unpacks to more than a frame may hold.
  const Bytes zeros(2 * kLongestFrame);
  Bytes bomb(zeros.size() / 100);
  // Goes in as the room in the buffer and comes back as the packed length, which is all that is
  // written below.
  uLongf size = bomb.size();
  compress(bomb.data(), &size, zeros.data(), zeros.size());
  Message packed;
  packed.write(uint8_t{0});
  packed.write(static_cast<uint8_t>(Compression::Zip));
  packed.writeBytes(std::span(bomb).first(size));
  Recorder recorder;
  sendFrame(recorder, FrameKind::Message, packed);

  Bytes endless = frames[0];
  std::memset(endless.data(), 0xFF, 4);
  std::vector<ErrorType> left;
  server.onClientLeave = [&](HostId, const ErrorInfo& info, auto) { left.push_back(info.type); };
  // The unpacking giant, a message whose first four bytes are 0xFF, four zero bytes, a second
  // hello, and a Taken with 1 where the server sent no message. Each comes after a good hello.
  for (const Bytes& bad :
       {recorder.sent, endless, Bytes(4, 0), kHello, frameOf(FrameKind::Taken, uint64_t{1})}) {
    const auto link = connectRaw();
    link->send(bad);
    server.frameMove();
    // The server ended the link in its frameMove(); this end learns of it only by a step of its
    // own.
    link->step();
    EXPECT_TRUE(link->hasEnded());
  }
  EXPECT_EQ(left, std::vector(5, ErrorType::BrokenRules));
  EXPECT_TRUE(server.clients().empty());
}

TEST_F(KitHostileTest, ASessionIsNotGuessed) {
  join(params);
  // Differs from kHello only in the second Guid. The answer must be a refusal, and the client that
  // joined before must stay the only one.
  const auto link =
      connectRaw(frameOf(FrameKind::Hello, kFramingVersion, Guid{}, Guid{{1}}, Guid{}, uint64_t{0}));
  server.frameMove();
  link->step();
  const auto answer = takeFrame(*link);
  ASSERT_TRUE(answer);
  EXPECT_EQ(answer->kind, FrameKind::Refused);
  EXPECT_EQ(server.clients().size(), 1u);
}

TEST_F(KitHostileTest, AFloodLeavesRoomForOthers) {
  join(params);
  const auto link = connectRaw();
  // Texts take two bytes a character, so each frame is a little over 10,000 bytes.
  const Bytes message = messageFrame(std::string(5000, 'f'), Compression::None);
  for (size_t sent = 0; sent < 20 * Link::kLongestStep; sent += message.size()) link->send(message);
  // Sent after the whole flood, yet it must arrive in the same frameMove().
  toServer("me too");
  server.frameMove();
  EXPECT_EQ(std::count(atServer.texts.begin(), atServer.texts.end(), "me too"), 1);
  // Bounds what one frameMove() takes in: less than three steps' worth, though twenty were
  // waiting.
  EXPECT_LT(atServer.texts.size() * message.size(), 3 * Link::kLongestStep);
}

TEST_F(KitHostileTest, TheSilentMakeRoomForOthers) {
  server.listen({.address = std::string(kInsideProcess), .greetingLimit = 0.05});
  params.port = server.port();
  std::vector<std::unique_ptr<Link>> silent;
  // One byte is no whole hello, so these links stay in their greeting. The vector holds them open;
  // dropped links would leave nothing to time out.
  for (int i = 0; i < 500; ++i) silent.push_back(connectRaw({1}));
  join(params);
}

}  // namespace engine
