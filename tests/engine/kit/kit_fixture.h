/*
 * Lets tests run both ends of a connection in one process. A text sent through toServer arrives in
 * atServer and one sent through toClient in atClient, while callbacks gather joins, leaves and
 * errors in lists. A test passes the result of listenInside() to join() and then plays frames,
 * each of which runs the server before the client.
 */
#pragma once
// A client and a server with one simple set of calls: each message is an id and a text.

#include <gtest/gtest.h>

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "engine/kit/kit_client.h"
#include "engine/kit/kit_server.h"
#include "engine/time/time_control.h"
#include "support/step_until.h"

namespace engine {

class TextSender final : public ProxyBase {
 public:
  explicit TextSender(std::vector<RmiId> ids = {100}) : ids_(std::move(ids)) {}
  std::span<const RmiId> idList() const override { return ids_; }

  // Writes the id and then the text, the order in which TextReceiver reads them. It sends under
  // the first id, so the list must not be empty.
  bool operator()(std::string_view text, const RmiContext& context = kReliableSend, HostId to = kServerHost) {
    Message message = newMessage();
    message.write(static_cast<uint16_t>(ids_.front()));
    message.write(text);
    return send({&to, 1}, context, message, "", ids_.front());
  }

 private:
  std::vector<RmiId> ids_;
};

class TextReceiver final : public StubBase {
 public:
  explicit TextReceiver(std::vector<RmiId> ids = {100}) : ids_(std::move(ids)) {}
  std::span<const RmiId> idList() const override { return ids_; }

  bool processReceived(ReceivedMessage& received, void* hostTag) override {
    const size_t start = received.message.position();
    uint16_t id;
    if (!received.message.read(id) || std::find(ids_.begin(), ids_.end(), id) == ids_.end()) {
      // A message with a foreign id goes back to where it began, so that another stub can read it
      // from its id on.
      received.message.setPosition(start);
      return false;
    }
    std::string text;
    received.message.read(text);
    afterRead(received.message, "");
    context = {received.encryption, received.compression, received.sender, received.relayed, hostTag};
    texts.push_back(text);
    // Called through a copy, because a handler may set onText anew, which would otherwise destroy
    // it while it runs. The text is already in the list by then.
    const auto handler = onText;
    if (handler) handler(text);
    return true;
  }

  std::vector<std::string> texts;  // all that came
  RmiContext context;              // of the last one
  std::function<void(const std::string&)> onText;

 private:
  std::vector<RmiId> ids_;
};

class KitTest : public testing::Test {
 protected:
  KitTest() {
    server.attach(toClient);
    server.attach(atServer);
    client.attach(toServer);
    client.attach(atClient);
    client.onJoinServerComplete = [this](const ErrorInfo& info, std::span<const uint8_t>) {
      joins.push_back(info.type);
    };
    client.onLeaveServer = [this](const ErrorInfo& info) { leaves.push_back(info.type); };
    // Errors of both sides land in one list, with no mark of where they came from.
    client.onError = server.onError = [this](const ErrorInfo& info) { errors.push_back(info.type); };
  }
  ~KitTest() override { time::reset(); }

  void frame() {
    time::beginFrame(0.05f);
    server.frameMove();
    client.frameMove();
  }
  template <class Condition>
  bool playUntil(Condition condition) {
    return stepUntil(condition, [this] { frame(); });
  }

  ConnectParams listenInside(bool countsAsEncrypted = true) {
    EXPECT_TRUE(
        server.listen({.address = std::string(kInsideProcess), .countsAsEncrypted = countsAsEncrypted}));
    return {.address = std::string(kInsideProcess), .port = server.port()};
  }
  void join(const ConnectParams& params) {
    ASSERT_TRUE(client.connect(params));
    ASSERT_TRUE(playUntil([this] { return !joins.empty(); }));
    // Emptying the list lets a test join again and wait for a new answer. A failed ASSERT leaves
    // only join(), not the test that called it.
    ASSERT_EQ(std::exchange(joins, {}), std::vector{ErrorType::None});
  }

  KitServer server;
  KitClient client;
  TextSender toServer, toClient;
  TextReceiver atServer, atClient;
  std::vector<ErrorType> joins, leaves, errors;
};

}  // namespace engine
