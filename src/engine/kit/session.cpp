/*
 * Turns a link's byte stream into frames and keeps messages in order across a change of link. Each
 * sent message stays in a queue until the other side tells how many it has taken, and opening a
 * new link sends what is left again. Arriving frames are taken one by one: messages are unpacked
 * and counted, counts clear the queue, and a goodbye ends the reading. Frames that make no sense
 * end the link.
 */
#include "engine/kit/session.h"

#include <zlib.h>

#include <algorithm>
#include <utility>

namespace engine {

namespace {

// A longer pause between polls counts as this much, so one stall doesn't use up a time limit at
// once.
constexpr double kLongestPoll = 0.25;  // seconds

std::vector<uint8_t> frame(FrameKind kind, std::span<const uint8_t> body) {
  Message bytes;
  // The length counts the kind byte but not itself: a body of 3 bytes gives length 4 and 8 bytes
  // in all.
  bytes.write(static_cast<uint32_t>(1 + body.size()));
  bytes.write(static_cast<uint8_t>(kind));
  bytes.writeBytes(body);
  return {bytes.bytes().begin(), bytes.bytes().end()};
}

std::vector<uint8_t> deflated(std::span<const uint8_t> bytes) {
  // The bound is the worst case, so compressing can't run out of room; the size then becomes the
  // real one.
  uLongf size = compressBound(bytes.size());
  std::vector<uint8_t> packed(size);
  compress(packed.data(), &size, bytes.data(), bytes.size());
  packed.resize(size);
  return packed;
}

// Memory grows with what comes out, whatever the bytes promise. None when they are damaged or hold too much.
std::optional<std::vector<uint8_t>> inflated(std::span<const uint8_t> packed, size_t longest) {
  // Room for each round: 10 packed bytes get 256, 1000 get 4000, and none get more than 65536.
  const size_t piece = std::clamp<size_t>(4 * packed.size(), 256, 64 << 10);
  z_stream stream{};
  if (inflateInit(&stream) != Z_OK) return std::nullopt;
  stream.next_in = const_cast<uint8_t*>(packed.data());
  stream.avail_in = static_cast<uInt>(packed.size());
  std::vector<uint8_t> bytes;
  int result = Z_OK;
  // Stops at most one piece beyond the limit. Input that breaks off ends it too, as inflate then
  // reports no progress.
  while (result == Z_OK && bytes.size() <= longest) {
    const size_t end = bytes.size();
    bytes.resize(end + piece);
    stream.next_out = bytes.data() + end;
    stream.avail_out = static_cast<uInt>(piece);
    result = inflate(&stream, Z_NO_FLUSH);
    bytes.resize(end + piece - stream.avail_out);
  }
  inflateEnd(&stream);
  // Bytes behind the end of the stream count as damage.
  if (result != Z_STREAM_END || stream.avail_in > 0 || bytes.size() > longest) return std::nullopt;
  return bytes;
}

}  // namespace

void ByteQueue::drop(size_t count) {
  taken_ += count;
  // Taken bytes stay in front until they are half of all: of 100, taking 40 moves nothing, and 10
  // more move the other 50 down.
  if (taken_ < bytes_.size() / 2) return;  // moving bytes for every frame would cost more than they take
  bytes_.erase(bytes_.begin(), bytes_.begin() + static_cast<std::ptrdiff_t>(taken_));
  taken_ = 0;
}

void sendFrame(Link& link, FrameKind kind, const Message& body) { link.send(frame(kind, body.bytes())); }

std::optional<Frame> takeFrame(Link& link, size_t longest) {
  constexpr size_t kHead = sizeof(uint32_t);
  const std::span<const uint8_t> bytes = link.received.bytes();
  if (bytes.size() < kHead) return std::nullopt;
  uint32_t length;
  std::memcpy(&length, bytes.data(), kHead);
  // Checked before waiting for the body, so an absurd length is never waited for. Zero would leave
  // no room for the kind.
  if (length == 0 || length > longest) {
    link.endWith(ErrorType::BrokenRules, "A frame has an impossible length");
    return std::nullopt;
  }
  // Nothing is dropped yet; the next call starts at the same length again.
  if (bytes.size() < kHead + length) return std::nullopt;
  const auto body = bytes.subspan(kHead + 1, length - 1);
  // The body is copied before the drop, which may move the bytes under the span. The kind is not
  // checked here.
  Frame frame{static_cast<FrameKind>(bytes[kHead]), Message({body.begin(), body.end()})};
  link.received.drop(kHead + length);
  return frame;
}

void Session::start(std::unique_ptr<Link> link) {
  isOpen_ = false;
  link_ = std::move(link);
  isEncrypted_ = link_->encrypted();
}

void Session::open() {
  isOpen_ = true;
  // The other side's count must go to confirm before this, or messages it already has would be
  // sent and counted twice.
  for (const auto& frame : unconfirmed_) link_->send(frame);
}

bool Session::send(const RmiContext& context, const Message& message) {
  const bool isZipped = context.compression == Compression::Zip;
  Message body;
  body.write(static_cast<uint8_t>(context.encryption));
  body.write(static_cast<uint8_t>(context.compression));
  // The packed bytes are a temporary that lasts just until this statement has copied them.
  body.writeBytes(isZipped ? std::span<const uint8_t>(deflated(message.bytes())) : message.bytes());
  // The unpacked size counts too, because unpack refuses more than this. The body must stay one
  // byte below for the kind.
  if (message.size() > kLongestFrame || body.size() >= kLongestFrame ||
      backlog_ + body.size() > kLongestBacklog)
    return false;
  unconfirmed_.push_back(frame(FrameKind::Message, body.bytes()));
  backlog_ += unconfirmed_.back().size();
  if (isOpen_) link_->send(unconfirmed_.back());
  return true;
}

bool Session::confirm(uint64_t count) {
  // The count is a total, not a difference: with 5 confirmed and 3 waiting, 5 to 8 are valid.
  // Otherwise nothing changes.
  if (count < confirmed_ || count - confirmed_ > unconfirmed_.size()) return false;
  for (; confirmed_ < count; ++confirmed_) {
    backlog_ -= unconfirmed_.front().size();
    unconfirmed_.pop_front();
  }
  return true;
}

std::optional<ReceivedMessage> Session::take(HostId sender) {
  while (isOpen_ && !goodbye_) {
    std::optional<Frame> frame = takeFrame(*link_);
    if (!frame) return std::nullopt;
    uint64_t count = 0;
    if (frame->kind == FrameKind::Message) {
      // A message that can't be unpacked falls through to the broken rules below.
      if (auto message = unpack(frame->body, sender)) return message;
    } else if (frame->kind == FrameKind::Goodbye) {
      goodbye_ = std::move(frame->body);
      return std::nullopt;
    } else if (frame->kind == FrameKind::Taken && frame->body.read(count) && confirm(count)) {
      continue;
    }
    link_->endWith(ErrorType::BrokenRules, "A frame makes no sense");
    return std::nullopt;
  }
  return std::nullopt;
}

std::optional<ReceivedMessage> Session::unpack(Message& body, HostId sender) {
  uint8_t encryption, compression;
  if (!body.read(encryption) || !body.read(compression)) return std::nullopt;
  if (encryption > static_cast<uint8_t>(Encryption::Fast)) return std::nullopt;
  if (compression > static_cast<uint8_t>(Compression::Zip)) return std::nullopt;
  const auto rest = body.bytes().subspan(body.position());
  auto bytes = compression ? inflated(rest, kLongestFrame) : std::vector(rest.begin(), rest.end());
  if (!bytes) return std::nullopt;
  // Counted only when it unpacked, as the other side forgets its copy once told.
  ++taken_;
  untoldBytes_ += body.size();
  return ReceivedMessage{.message = Message(std::move(*bytes)),
                         .sender = sender,
                         .encryption = static_cast<Encryption>(encryption),
                         .compression = static_cast<Compression>(compression)};
}

void Session::tellTaken() {
  if (!isOpen_ || untoldBytes_ < kTellTakenAfter) return;
  untoldBytes_ = 0;
  Message body;
  // A total makes up for an earlier report that was lost with its link.
  body.write(taken_);
  sendFrame(*link_, FrameKind::Taken, body);
}

void Session::sayGoodbye(std::span<const uint8_t> comment) {
  Message body;
  body.writeBytes(comment);
  sendFrame(*link_, FrameKind::Goodbye, body);
  // Steps once so that the goodbye can leave even if the caller drops the link right after.
  link_->step();
}

double PollClock::secondsSinceLast() {
  const auto now = std::chrono::steady_clock::now();
  const std::chrono::duration<double> passed = now - std::exchange(last_, now);
  return std::min(passed.count(), kLongestPoll);
}

}  // namespace engine
