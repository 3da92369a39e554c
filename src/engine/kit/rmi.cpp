#include "engine/kit/rmi.h"

#include <algorithm>

#include "engine/base/log.h"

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
  onSent({.id = id, .name = name, .host = to.empty() ? kNoHost : to.front()}, context, message.size());
  return true;
}

void StubBase::afterRead(const Message& message, std::string_view) const {
  if (host_ && message.left() > 0) host_->warn(format("{0} bytes are left over", message.left()));
}

void StubBase::notImplemented(std::string_view) const {
  if (host_) host_->warn("no handler took it");
}

void StubBase::noSender(HostId host) const {
  if (host_) host_->warn("it has no sender", host);
}

namespace {

template <class Member>
bool canAttach(const Member& member, const std::vector<Member*>& others) {
  for (const RmiId id : member.idList()) {
    if ((id & 0xFFFF) >= kFirstReservedId) {
      log::error("Message id {0} is reserved", id);
      return false;
    }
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

void KitHost::dispatch(ReceivedMessage& received, void* hostTag) {
  const size_t start = received.message.position();
  uint16_t id;
  received.message.read(id);
  current_ = id;
  bool isTaken = false;
  try {
    for (size_t i = 0; i < receivers_.size(); ++i) {
      received.message.setPosition(start);
      isTaken |= receivers_[i]->processReceived(received, hostTag);
    }
  } catch (const std::exception& exception) {
    if (!onException) return log::error("The handler of message {0} failed: {1}", id, exception.what());
    return raise(onException, received.sender, exception);
  }
  if (!isTaken) raise(onNoRmiProcessed, RmiId{id});
}

bool KitHost::fail(ErrorType type, std::string text, HostId host) {
  if (!onError) log::error("{0}", text);
  raise(onError, ErrorInfo{type, std::move(text), host});
  return false;
}

void KitHost::warn(std::string text, HostId host) {
  text = format("Message {0}: {1}", current_, text);
  if (!onWarning) log::warn("{0}", text);
  raise(onWarning, ErrorInfo{ErrorType::BadMessage, std::move(text), host});
}

}  // namespace engine
