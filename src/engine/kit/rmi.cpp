/*
 * Connects senders and receivers with their host and shields the host from handlers that throw. A
 * sender's message goes through the host's own send, which can use sendOver for the checks before
 * a session takes it. An arriving message goes through dispatch, which notes its id and sender so
 * that warnings and exceptions raised during the calls can name them.
 */
#include "engine/kit/rmi.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/kit/session.h"

namespace engine {

Message ProxyBase::newMessage() const {
  Message message;
  message.setSimpleMode(host_ && host_->simplePacketMode());
  return message;
}

bool ProxyBase::send(std::span<const HostId> to, const RmiContext& context, const Message& message,
                     std::string_view name, RmiId id) {
  if (!host_) {
    log::error("Message {0} was not sent: its sender belongs to no connection", id);
    return false;
  }
  if (!host_->send(to, context, message)) return false;
  // Reached only when the host has sent to all receivers. The summary names just the first of
  // them, and the size is that before compression.
  onSent({.id = id, .name = name, .host = to.empty() ? kNoHost : to.front()}, context, message.size());
  return true;
}

void StubBase::afterRead(const Message& message, std::string_view) const {
  if (host_ && message.left() > 0) host_->warn(fillIn("{0} bytes are left over", message.left()));
}

void StubBase::cutShort(std::string_view) const {
  if (host_) host_->warn("it was cut short");
}

void StubBase::notImplemented(std::string_view) const {
  if (host_) host_->warn("no handler took it");
}

void StubBase::noSender(HostId host) const {
  if (host_) host_->warn("it has no sender", host);
}

namespace {

RmiId idOf(const Message& message) {
  uint16_t id = 0;
  // A message shorter than two bytes counts as id 0.
  if (message.size() >= sizeof id) std::memcpy(&id, message.bytes().data(), sizeof id);
  return id;
}

template <class Member>
bool canAttach(const Member& member, const std::vector<Member*>& others) {
  for (const RmiId id : member.idList()) {
    // Only the low 16 bits travel, so those are compared: 125536 would go out as 60000 and is
    // refused.
    if ((id & 0xFFFF) >= kFirstReservedId) {
      log::error("Message id {0} is reserved", id);
      return false;
    }
    // Senders are compared with senders and receivers with receivers, so one id may have both.
    for (const Member* other : others) {
      const auto ids = other->idList();
      if (std::find(ids.begin(), ids.end(), id) == ids.end()) continue;
      log::error("Message id {0} is attached already", id);
      return false;
    }
  }
  return true;
}

}  // namespace

bool KitHost::attach(ProxyBase& sender) {
  if (!canAttach(sender, senders_)) return false;
  sender.host_ = this;
  senders_.push_back(&sender);
  return true;
}

bool KitHost::attach(StubBase& receiver) {
  if (!canAttach(receiver, receivers_)) return false;
  receiver.host_ = this;
  receivers_.push_back(&receiver);
  return true;
}

void KitHost::frameMove() {
  // A handler that calls this again would otherwise start a second round in the middle of the
  // first.
  if (isMoving_) return;
  isMoving_ = true;
  move();
  isMoving_ = false;
}

void KitHost::dispatch(ReceivedMessage& received, void* hostTag) {
  currentId_ = idOf(received.message);
  currentSender_ = received.sender;
  bool isTaken = false;
  // By index, because a handler may attach a receiver and make the list move in memory. One added
  // that way is still offered this message.
  for (size_t i = 0; i < receivers_.size(); ++i) {
    // A receiver that throws did know the id, so the message is not reported as unknown.
    bool isIts = true;  // also when it throws
    // The receiver before may have read on, and each must find the id first.
    received.message.setPosition(0);
    guard([&] { isIts = receivers_[i]->processReceived(received, hostTag); });
    isTaken |= isIts;
  }
  if (!isTaken) raise(onNoRmiProcessed, currentId_);
  currentId_ = 0;
  currentSender_ = kNoHost;
}

// One message that a handler can't bear must not keep the others from theirs.
void KitHost::guard(const std::function<void()>& call) {
  try {
    call();
  } catch (const std::exception& exception) {
    // Called through a copy, since the handler may replace or clear its own slot.
    if (const auto handler = onException)
      handler(currentSender_, exception);
    else
      log::error("A handler failed at message {0}: {1}", currentId_, exception.what());
  }
}

bool KitHost::sendOver(Session& session, const RmiContext& context, const Message& message, HostId to) {
  const RmiId id = idOf(message);
  // Checked before the session sees the message, because a session keeps what it takes and would
  // send it later.
  if (context.encryption != Encryption::None && !session.isEncrypted())
    return fail(ErrorType::NotEncrypted,
                fillIn("Message {0} was not sent: the connection is not encrypted", id), to);
  if (!message.isSendable() || !session.send(context, message))
    return fail(ErrorType::NotSent, fillIn("Message {0} was not sent: it is too large", id), to);
  return true;
}

bool KitHost::fail(ErrorType type, std::string text, HostId host) {
  // Logged first: the next line moves the text away.
  if (!onError) log::error("{0}", text);
  raise(onError, ErrorInfo{type, std::move(text), host});
  return false;
}

void KitHost::warn(std::string text, HostId host) {
  // The id is that of the message in dispatch, and 0 outside of it.
  text = fillIn("Message {0}: {1}", currentId_, text);
  if (!onWarning) log::warn("{0}", text);
  raise(onWarning, ErrorInfo{ErrorType::BadMessage, std::move(text), host});
}

}  // namespace engine
