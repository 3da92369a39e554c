// Aim: 10,000 small requests and answers a second over the loopback, encrypted.

#include <benchmark/benchmark.h>

#include "engine/kit/kit_client.h"
#include "engine/kit/kit_server.h"
#include "engine/time/time_control.h"
#include "support/certificates.h"
#include "support/temp_folder.h"

namespace engine {
namespace {

struct Caller final : ProxyBase {
  std::span<const RmiId> idList() const override { return {}; }
  void call(HostId host) {
    Message message = newMessage();
    message.write(uint16_t{1});
    message.write(uint64_t{1});
    send({&host, 1}, kReliableSend, message, "", 1);
  }
};

// Counts what arrives and, if it has a Caller, sends one message back to the sender. The client's
// has none, or the two ends would answer each other without end.
struct Counter final : StubBase {
  explicit Counter(Caller* c) : answer(c) {}
  std::span<const RmiId> idList() const override { return {}; }
  bool processReceived(ReceivedMessage& received, void*) override {
    ++count;
    if (answer) answer->call(received.sender);
    return true;
  }
  Caller* answer;
  int64_t count = 0;
};

void askAndAnswer(benchmark::State& state) {
  const TempFolder folder;
  const TestAuthority authority(folder.path);
  const ServerCertificate own = authority.issue();
  KitServer server;
  KitClient client;
  Caller toServer, toClient;
  Counter atServer(&toClient), atClient(nullptr);
  server.attach(toClient);
  server.attach(atServer);
  client.attach(toServer);
  client.attach(atClient);
  server.listen({.certificate = own.certificate, .privateKey = own.privateKey});
  // Has to follow listen(), which is given no port here: the client asks the server for the one in
  // use.
  client.connect({.address = "127.0.0.1", .port = server.port(), .authority = authority.file()});
  // Neither end waits for the other by itself; this loop moves both in turn, and the clock with
  // them, until the connection stands.
  while (!client.hasServerConnection()) {
    time::beginFrame(0.05f);
    server.frameMove();
    client.frameMove();
  }

  for (auto _ : state) {
    const int64_t before = atClient.count;
    toServer.call(kServerHost);
    // Only one request is under way at a time, so an iteration lasts for the whole way there and
    // back. The aim of 10,000 a second means 100 microseconds for each.
    while (atClient.count == before) {
      server.frameMove();
      client.frameMove();
    }
  }
  state.SetItemsProcessed(atClient.count);
}
BENCHMARK(askAndAnswer)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
