/*
 * Runs a TimeServer against a small NTP server on the loopback address. The clock is set by hand,
 * so the time told can be computed exactly: the last answer plus what the clock has advanced
 * since. Each answer() needs a question already sent by the TimeServer.
 */
#include "engine/kit/time_server.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <array>

#include "engine/time/clock.h"

using namespace engine;

namespace {

// Answers every question with the number of seconds since 1900 that the test says.
class NtpServer {
 public:
  // Binds to port 0, so the system picks a free one, and getsockname() then tells which.
  NtpServer() {
    sockaddr_in own{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof own;
    bind(socket_, reinterpret_cast<sockaddr*>(&own), size);
    getsockname(socket_, reinterpret_cast<sockaddr*>(&own), &size);
    port = ntohs(own.sin_port);
  }
  ~NtpServer() { close(socket_); }

  // Waits ten seconds at most, so a missing question fails the test instead of hanging it. A
  // smaller size sends a cut answer.
  void answer(uint32_t seconds, size_t size = 48) {
    pollfd waiting{.fd = socket_, .events = POLLIN};
    ASSERT_EQ(poll(&waiting, 1, 10'000), 1);
    std::array<uint8_t, 100> packet{};
    sockaddr_in asker{};
    socklen_t length = sizeof asker;
    ASSERT_EQ(
        recvfrom(socket_, packet.data(), packet.size(), 0, reinterpret_cast<sockaddr*>(&asker), &length), 48);
    EXPECT_EQ(packet[0], 0x1B);
    // Highest byte first: 1000 goes out as 0, 0, 3, 0xE8.
    for (size_t i = 0; i < 4; ++i) packet[40 + i] = static_cast<uint8_t>(seconds >> (24 - 8 * i));
    packet[44] = 0x80;  // half a second
    sendto(socket_, packet.data(), size, 0, reinterpret_cast<sockaddr*>(&asker), length);
  }

  uint16_t port = 0;

 private:
  const int socket_ = socket(AF_INET, SOCK_DGRAM, 0);
};

TEST(TimeServerTest, TellsTheTimeOfItsLastAnswer) {
  clock::setManual(DateTime(2030, 6, 1));
  NtpServer server;
  TimeServer time;
  EXPECT_TRUE(time.now().isNone());
  time.open("127.0.0.1", server.port);
  EXPECT_TRUE(time.now().isNone()) << "nothing was asked yet";

  const DateTime start = DateTime(1900, 1, 1).addSeconds(0.5);
  server.answer(1000);
  EXPECT_EQ(time.now(), start.addSeconds(1000));
  server.answer(2000);
  clock::advance(TimeSpan::fromMinutes(30));  // nobody asked for a while
  EXPECT_EQ(time.now(), start.addSeconds(2000 + 1800));
  server.answer(3000, 20);
  EXPECT_TRUE(time.now().isNone()) << "half an answer";

  time.reopen();
  EXPECT_TRUE(time.now().isNone());
  time.close();
  EXPECT_TRUE(time.now().isNone());
  // The clock is shared, so later tests would otherwise stay in 2030.
  clock::useDevice();
}

}  // namespace
