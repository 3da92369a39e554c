#pragma once
// Remote calls: what sends them, what takes them, and what both are attached to.
//
// A message is its id (16 bits) and the values behind it. A sender writes one and gives it to its host; a
// receiver is offered what arrives at its host and takes the ids it has a handler for. Hosts are KitClient
// and KitServer, so that both sides are written alike.
//
// A host delivers every message once and in the order of sending. Senders and receivers are attached once,
// and a host must not be used longer than they live.

#include <cstdint>
#include <exception>
#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/kit/message.h"

namespace engine {

using RmiId = int32_t;  // below kFirstReservedId
constexpr RmiId kFirstReservedId = 60000;

using HostId = int32_t;  // one side of a connection
constexpr HostId kNoHost = 0;
constexpr HostId kServerHost = 1;  // clients have the numbers behind it

// In place of an address: the server is in this process too. For tests.
constexpr std::string_view kInsideProcess = "inside-process";

enum class Encryption : uint8_t { None = 0, Secure = 1, Fast = 2 };
enum class Compression : uint8_t { None = 0, Zip = 1 };

// How to send a message, or how one came.
struct RmiContext {
  // A message that asks for encryption never leaves on a connection without it.
  Encryption encryption = Encryption::None;
  Compression compression = Compression::None;

  // Of a message that came:
  HostId sender = kNoHost;
  bool relayed = false;
  void* hostTag = nullptr;  // what KitServer::setHostTag said of its sender
  bool isCutShort = false;  // values are missing at its end; they read as new ones
};
inline constexpr RmiContext kReliableSend;
inline constexpr RmiContext kSecureReliableSend{.encryption = Encryption::Secure};
inline constexpr RmiContext kZippedSend{.compression = Compression::Zip};

struct ReceivedMessage {
  Message message;  // its position stands before the id
  HostId sender = kNoHost;
  bool relayed = false;
  Encryption encryption = Encryption::None;
  Compression compression = Compression::None;
};

// What is told of a call, to those who measure or note calls.
struct CallSummary {
  RmiId id = 0;
  std::string_view name;
  HostId host = kNoHost;
  void* hostTag = nullptr;
  int64_t elapsedMs = 0;  // known after the call
};

enum class ErrorType : int32_t {
  None = 0,
  BadParameters,  // nothing was tried with them
  NotReached,     // no server, or none that finished the greeting
  NotTrusted,     // the server's certificate is not from the authority, or for another address
  WrongVersion,
  Refused,         // the server doesn't know the session that was to be recovered, or has no room
  ConnectionLost,  // and not recovered in time
  BrokenRules,     // the other side sent what no sound one sends
  NotEncrypted,    // a message that must not be sent in the clear
  NotSent,         // a message that is too large, or with too many before it
  BadMessage,      // one that was received has bytes left over, no handler or no sender
};

struct ErrorInfo {
  ErrorType type = ErrorType::None;
  std::string text;  // for the log: no contents of messages
  HostId host = kNoHost;
};

class KitHost;
class Session;

class ProxyBase {
 public:
  virtual ~ProxyBase() = default;
  virtual std::span<const RmiId> idList() const = 0;  // in ascending order

 protected:
  Message newMessage() const;
  // False when nothing was sent: not attached, not connected, or the host's error event says why.
  bool send(std::span<const HostId> to, const RmiContext& context, const Message& message,
            std::string_view name, RmiId id);
  virtual void onSent(const CallSummary&, const RmiContext&, size_t /*bytes*/) {}

 private:
  friend class KitHost;
  KitHost* host_ = nullptr;
};

class StubBase {
 public:
  virtual ~StubBase() = default;
  virtual std::span<const RmiId> idList() const = 0;  // in ascending order

  // True when the message is one of this receiver's, whatever its handler said. Else its position is as
  // before.
  virtual bool processReceived(ReceivedMessage& received, void* hostTag) = 0;

  bool notifyCalls = false;  // onCall is called
  bool profile = false;      // the receiver tells of every call, before and after it

 protected:
  // Diagnosis: the host raises a warning for each.
  void afterRead(const Message& message, std::string_view name) const;  // of bytes behind the last value
  void cutShort(std::string_view name) const;                           // values are missing
  void notImplemented(std::string_view name) const;                     // no handler took the message
  void noSender(HostId host) const;
  virtual void onCall(RmiId, std::string_view /*name*/, const std::string& /*values*/) {}

 private:
  friend class KitHost;
  KitHost* host_ = nullptr;
};

class KitHost {
 public:
  KitHost() = default;
  virtual ~KitHost() = default;
  KitHost(const KitHost&) = delete;
  KitHost& operator=(const KitHost&) = delete;

  // False, with a line in the log and nothing attached, when an id is reserved or already has a sender
  // (a receiver) here.
  bool attach(ProxyBase& sender);
  bool attach(StubBase& receiver);

  // The message is copied. False when it is not sent to all of them.
  virtual bool send(std::span<const HostId> to, const RmiContext& context, const Message& message) = 0;
  // Moves the bytes, raises the events and calls the receivers. Does nothing when called from inside itself.
  void frameMove();
  bool simplePacketMode() const { return false; }  // texts have compact lengths

  // Handlers may replace or clear the slot they are called from. Errors, warnings and exceptions go to the
  // log where no handler is set.
  std::function<void(const ErrorInfo&)> onError;
  std::function<void(const ErrorInfo&)> onWarning;
  std::function<void(HostId, const std::exception&)>
      onException;                              // a handler threw; the next message follows
  std::function<void(RmiId)> onNoRmiProcessed;  // no receiver knows the id

 protected:
  virtual void move() = 0;
  // Offers the message to each receiver, from the same position.
  void dispatch(ReceivedMessage& received, void* hostTag);
  bool sendOver(Session& session, const RmiContext& context, const Message& message, HostId to);
  bool fail(ErrorType type, std::string text, HostId host = kNoHost);  // raises the error; false

  template <class... P, class... A>
  void raise(const std::function<void(P...)>& slot, const A&... args) {
    const auto handler = slot;
    if (handler) guard([&] { handler(args...); });
  }

 private:
  friend class StubBase;
  void guard(const std::function<void()>& call);
  void warn(std::string text, HostId host = kNoHost);

  std::vector<ProxyBase*> senders_;
  std::vector<StubBase*> receivers_;
  bool isMoving_ = false;
  RmiId currentId_ = 0;  // of the message that is being dispatched
  HostId currentSender_ = kNoHost;
};

}  // namespace engine
