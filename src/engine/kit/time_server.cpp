/*
 * Sends 48-byte UDP questions and turns the newest full answer into a date. Everything advances
 * inside now(): it steps the name lookup until an address is known, opens the socket, and from
 * then on drains answers and sends the next question. The address outlives the socket, so a
 * reopening needs no second lookup.
 */
#include "engine/kit/time_server.h"

#include <netdb.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <array>

#include "engine/kit/host_lookup.h"
#include "engine/time/clock.h"

namespace engine {

namespace {

using Packet = std::array<uint8_t, 48>;
constexpr uint8_t kQuestion = 0x1B;  // version 3, from a client
constexpr size_t kSentAt = 40;       // seconds since 1900 and their fraction, as the server answered

// Four bytes, the highest first.
uint64_t number(const Packet& packet, size_t at) {
  uint64_t value = 0;
  for (size_t i = 0; i < 4; ++i) value = value << 8 | packet[at + i];
  return value;
}

// The flags admit numeric addresses only, so getaddrinfo never goes out to look up a name.
// Connecting a UDP socket fixes its peer: send needs no address and recv drops what others send.
int connectTo(const std::string& address, uint16_t port) {
  const addrinfo hints{.ai_flags = AI_NUMERICHOST | AI_NUMERICSERV, .ai_socktype = SOCK_DGRAM};
  addrinfo* found = nullptr;
  if (getaddrinfo(address.c_str(), std::to_string(port).c_str(), &hints, &found) != 0) return -1;
  int made = socket(found->ai_family, SOCK_DGRAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
  if (made >= 0 && connect(made, found->ai_addr, found->ai_addrlen) != 0) {
    ::close(made);
    made = -1;
  }
  freeaddrinfo(found);
  return made;
}

}  // namespace

TimeServer::TimeServer() = default;
TimeServer::~TimeServer() { closeSocket(); }

void TimeServer::open(const std::string& host, uint16_t port) {
  close();
  port_ = port;
  if (!host.empty()) lookup_ = std::make_unique<HostLookup>(host);
}

void TimeServer::reopen() {
  closeSocket();
  if (!address_.empty()) socket_ = connectTo(address_, port_);
}

void TimeServer::close() {
  closeSocket();
  lookup_.reset();
  address_.clear();
}

void TimeServer::closeSocket() {
  if (socket_ >= 0) ::close(socket_);
  socket_ = -1;
}

DateTime TimeServer::now() {
  if (lookup_) {
    lookup_->step();
    if (!lookup_->done()) return {};
    const std::vector<std::string>& found = lookup_->addresses();
    const auto isIPv4 = [](const std::string& address) { return address.find(':') == std::string::npos; };
    const auto best = std::find_if(found.begin(), found.end(), isIPv4);
    if (!found.empty()) address_ = best == found.end() ? found.front() : *best;
    lookup_.reset();
    reopen();
  }
  if (socket_ < 0) return {};

  Packet packet, answer;
  bool isAnswered = false;
  // Reads until the queue is empty, so the last full packet wins.
  while (true) {
    const ssize_t size = recv(socket_, packet.data(), packet.size(), 0);
    if (size < 0) break;
    if (size != static_cast<ssize_t>(packet.size())) continue;
    answer = packet;
    isAnswered = true;
  }

  // Must be taken before the next question overwrites asked_.
  const TimeSpan since = clock::monotonic() - asked_;
  const Packet question{kQuestion};
  if (send(socket_, question.data(), question.size(), 0) > 0) asked_ = clock::monotonic();
  if (!isAnswered) return {};
  // The fraction counts in 2^32 parts of a second: 0x80000000 * 1000 >> 32 gives 500 ms.
  const uint64_t ms = number(answer, kSentAt) * 1000 + (number(answer, kSentAt + 4) * 1000 >> 32);
  return DateTime(1900, 1, 1) + TimeSpan(static_cast<int64_t>(ms) * (TimeSpan::kTicksPerSecond / 1000)) +
         since;
}

}  // namespace engine
