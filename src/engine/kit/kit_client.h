#pragma once
// The client's side of a connection to a server. The object is made once, with its senders, receivers and
// event handlers, and connected as often as needed, also to other servers.
//
// Nothing happens by itself: frameMove() moves the bytes, raises the events and calls the receivers, all on
// the caller's thread, and does nothing while there is no connection. Nothing ever waits.
//
// A connection that breaks is recovered on its own: nothing that was sent is lost or delivered twice. Only a
// break that lasts is told, by onServerOffline.
//
// Rules for what handlers may do and when events come:
// 1. A handler may disconnect and connect this client or another one and poll the other one at once. After it
//    this client delivers nothing more of the connection that was left. Polling a client from inside its own
//    frameMove() does nothing.
// 2. Nothing is delivered in the engine frame of connect(), so that its caller can finish what the join event
//    relies on. Programs without the engine's loop begin frames themselves (time_control.h).
// 3. disconnect() raises the leave event itself, if the client had joined and the program isn't quitting.
//    Nothing of an old connection is delivered after connect().
// 4. Handlers may replace themselves and each other while they run; what runs is a copy.
// 5. Each receiver is offered each message, as it came.

#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>

#include "engine/kit/rmi.h"

namespace engine {

struct ConnectParams {
  std::string address;  // a name or a number; the server's certificate must be for it. Or kInsideProcess
  uint16_t port = 0;
  Guid version;           // the server must have the same
  std::string authority;  // PEM file with the certificate of whoever vouches for the server
  bool autoRecovery = true;
  double joinLimit = 10;      // seconds until a server that doesn't answer counts as not reached
  double recoveryLimit = 30;  // seconds until a break is for good
  double quietBreak = 2;      // seconds until one is told
};

class KitClient final : public KitHost {
 public:
  KitClient();
  ~KitClient() override;

  // True when the attempt has started; onJoinServerComplete tells how it ends. False when one is under way or
  // a connection stands.
  bool connect(const ConnectParams& params);
  // The server is told the comment, as far as the connection takes it at once. Harmless when there is none.
  void disconnect(uint8_t comment);
  bool hasServerConnection() const;  // from the join to the leave, but not while offline

  bool send(std::span<const HostId> to, const RmiContext& context, const Message& message) override;

  std::function<void(const ErrorInfo&, std::span<const uint8_t> reply)> onJoinServerComplete;
  std::function<void(const ErrorInfo&)> onLeaveServer;    // type None when one side wanted it
  std::function<void(const ErrorInfo&)> onServerOffline;  // a break that lasts
  std::function<void(const ErrorInfo&)> onServerOnline;   // and is over

  // What this kit doesn't have: connections between players, a second transport, messages without an id.
  // Their slots are there for handlers that serve every kit, and stay silent.
  std::function<void(HostId sender, const RmiContext&, std::span<const uint8_t>)> onReceiveUserMessage;
  std::function<void(HostId member, HostId group, int32_t count, std::span<const uint8_t>)> onP2PMemberJoin;
  std::function<void(HostId member, HostId group, int32_t count)> onP2PMemberLeave;
  std::function<void(const ErrorInfo&)> onInformation;
  std::function<void(ErrorType)> onChangeServerUdp;

 private:
  struct Connection;
  void move() override;
  bool isLeft(const Connection& connection) const { return connection_.get() != &connection; }
  void greet(Connection& connection);
  void deliver(Connection& connection);
  void watch(Connection& connection, double seconds);
  void recover(Connection& connection, double seconds);
  void end(const ErrorInfo& why);

  std::shared_ptr<Connection> connection_;  // none when there is nothing to poll
};

}  // namespace engine
