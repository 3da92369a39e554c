#pragma once
// What the two sides of the kit say to each other. A session outlives the links it uses: after a break it
// goes on over the next one, and every message still arrives once and in order.
//
// Framing, version 1; numbers are little-endian:
//
//   frame     length of the rest (u32), kind (u8), body
//
//   Hello     client, first on every link: framing version (u16), version identifier (16 bytes), token
//             (32 bytes, zeros for a new session), messages taken so far (u64)
//   Welcome   the answer: host id of the client (i32), token, messages taken so far (u64), reply (the rest)
//   Refused   the other answer, and the link's end: reason (u8: 1 another version, 2 no such session)
//   Message   encryption asked for (u8), compression (u8), then the message, deflated when compression is 1
//   Taken     messages taken so far (u64), now and then, so that the other side can forget them
//   Goodbye   the session's end: comment (the rest)
//
// Messages carry no number, since a link keeps their order: each side counts what it sent and what it took.
// On a new link each tells its count and the other one sends again what is missing. The token is random and
// known to the two sides only; whoever has it is the client.

#include <array>
#include <chrono>
#include <cstdint>
#include <deque>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "engine/kit/link.h"
#include "engine/kit/rmi.h"

namespace engine {

constexpr uint16_t kFramingVersion = 1;
constexpr size_t kLongestFrame = 8 << 20;  // bytes, also of an inflated message
constexpr size_t kLongestHello = 64;
constexpr size_t kLongestBacklog = 32 << 20;  // bytes that were sent and not yet told to be taken
constexpr size_t kTellTakenAfter = 64 << 10;  // bytes

using SessionToken = std::array<uint8_t, 32>;

enum class FrameKind : uint8_t { Hello = 1, Welcome, Refused, Message, Taken, Goodbye };
enum class RefusalReason : uint8_t { OtherVersion = 1, NoSuchSession = 2 };

struct Frame {
  FrameKind kind;
  Message body;
};

void sendFrame(Link& link, FrameKind kind, const Message& body);
// None while the next one isn't there in full. A frame that is too long or empty ends the link.
std::optional<Frame> takeFrame(Link& link, size_t longest = kLongestFrame);

class Session {
 public:
  // --- The link in use. Messages wait until it is open.
  void start(std::unique_ptr<Link> link);
  void open();  // both sides have greeted: sends what the other one has not taken
  Link* link() const { return link_.get(); }
  bool isOpen() const { return isOpen_; }
  bool isEncrypted() const { return isEncrypted_; }  // also between two links

  // --- Messages
  bool send(const RmiContext& context, const Message& message);  // false when there is no room for it
  // The next one that came, as long as the link is open and sound.
  std::optional<ReceivedMessage> take(HostId sender);
  void tellTaken();  // when it is time

  uint64_t taken() const { return taken_; }
  // The other side has taken so many. False, and no change, when that can't be.
  bool confirm(uint64_t count);

  // --- The end
  void sayGoodbye(std::span<const uint8_t> comment);
  const std::optional<Message>& goodbye() const { return goodbye_; }  // what the other side said

 private:
  std::optional<ReceivedMessage> unpack(Message& body, HostId sender);

  std::unique_ptr<Link> link_;
  bool isOpen_ = false;
  bool isEncrypted_ = false;
  uint64_t taken_ = 0;
  size_t untoldBytes_ = 0;
  uint64_t confirmed_ = 0;                        // of those sent
  std::deque<std::vector<uint8_t>> unconfirmed_;  // frames of those behind them
  size_t backlog_ = 0;                            // their bytes
  std::optional<Message> goodbye_;
};

// Measures waiting for the other side. A pause between two polls counts little: it is no fault of theirs.
class PollClock {
 public:
  double secondsSinceLast();

 private:
  std::chrono::steady_clock::time_point last_ = std::chrono::steady_clock::now();
};

}  // namespace engine
