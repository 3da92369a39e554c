/*
 * Runs a received message through its receiver: the id is read and Dispatch finds the slot, whose
 * values are taken in order before Begin decides whether the handler is called and End reports how
 * it went. The Call carries what these steps share, above all whether a value was cut short.
 */
#include "net/rmi/RmiStub.h"

#include <cxxabi.h>

#include "engine/text/format.h"
#include "engine/time/clock.h"

namespace {
int64_t nowMs() { return clock::monotonic().ticks() / (TimeSpan::kTicksPerSecond / 1000); }
}  // namespace

bool RmiStub::processReceived(ReceivedMessage& received, void* hostTag) {
  if (received.sender == kNoHost) noSender(received.sender);
  const size_t start = received.message.position();
  uint16_t id;
  if (received.message.read(id)) {
    Call call{.id = id,
              .message = received.message,
              .context = {.encryption = received.encryption,
                          .compression = received.compression,
                          .sender = received.sender,
                          .relayed = received.relayed,
                          .hostTag = hostTag}};
    if (Dispatch(call)) return true;
  }
  // Not one of this interface's ids: the position goes back, so that another receiver can read the
  // message from its id.
  received.message.setPosition(start);
  return false;
}

std::shared_ptr<PktMsgType> RmiStub::TakeRecord(Call& call, PktMsgType* made) const {
  std::shared_ptr<PktMsgType> record(made);
  // A failed read is only noted; Begin decides once all values are taken.
  if (!record->Read(call.message)) call.context.isCutShort = true;
  if (notifyCalls) call.values += TextOf(*record);
  return record;
}

bool RmiStub::Begin(Call& call) {
  if (call.context.isCutShort) cutShort({});
  if (call.context.isCutShort && cutMessages_ == CutMessages::Dropped) {
    MessageDropped(call.id);
    // Deliver still answers true, so a dropped message counts as processed.
    return false;
  }
  afterRead(call.message, {});
  if (notifyCalls) onCall(call.id, {}, call.values);
  if (profile)
    BeforeRmiInvocation({.id = call.id, .host = call.context.sender, .hostTag = call.context.hostTag});
  // Taken after BeforeRmiInvocation, whose own time isn't counted.
  call.startMs = nowMs();
  return true;
}

void RmiStub::End(const Call& call, bool isHandled) const {
  if (!isHandled) notImplemented({});
  if (profile)
    AfterRmiInvocation({.id = call.id,
                        .host = call.context.sender,
                        .hostTag = call.context.hostTag,
                        .elapsedMs = nowMs() - call.startMs});
}

std::string RmiStub::TextOf(const PktMsgType& record) {
  // The demangled name comes from malloc, hence std::free.
  const std::unique_ptr<char, void (*)(void*)> name(
      abi::__cxa_demangle(typeid(record).name(), nullptr, nullptr, nullptr), std::free);
  return fillIn("{0},", name.get());
}
std::string RmiStub::TextOf(const Guid& guid) { return toText(guid) + ","; }
std::string RmiStub::TextOf(uint64_t number) { return fillIn("{0},", number); }
