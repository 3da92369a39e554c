/*
 * Stands between clients and a server as a relay whose time is counted in steps. Each step()
 * accepts the waiting clients, connects each to the server and lets carry() move bytes both ways
 * through queues. Delay, faults and breaks are applied there, so a test decides exactly when they
 * happen.
 */
#define ASIO_STANDALONE
#define ASIO_NO_DEPRECATED
#include "support/bad_line.h"

#include <array>
#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>

using asio::ip::tcp;

struct BadLine::Ends {
  explicit Ends(uint16_t port) : acceptor(io, {asio::ip::address_v4::loopback(), port}) {}
  // Must stay above the acceptor, which is constructed from it.
  asio::io_context io;
  tcp::acceptor acceptor;
};

struct BadLine::Connection {
  struct Piece {
    int64_t due;
    std::vector<uint8_t> bytes;
  };
  // Refers to the sockets of its own Connection, which therefore must not be moved; open_ holds it
  // by pointer.
  struct Way {
    tcp::socket& from;
    tcp::socket& to;
    std::deque<Piece> pieces = {};
    bool hasEnded = false;
  };

  explicit Connection(tcp::socket socket) : client(std::move(socket)), server(client.get_executor()) {}

  tcp::socket client;
  tcp::socket server;
  std::array<Way, 2> ways{Way{client, server}, Way{server, client}};
  Fault fault;
  int64_t carried = 0;
  int64_t end = kNever;  // the step in which it breaks
};

BadLine::BadLine(uint16_t serverPort, uint16_t port)
    : serverPort_(serverPort), ends_(std::make_unique<Ends>(port)) {
  // accept() then reports an error when nobody waits, which ends the loop in step().
  ends_->acceptor.non_blocking(true);
}
BadLine::~BadLine() = default;

uint16_t BadLine::port() const { return ends_->acceptor.local_endpoint().port(); }

void BadLine::step() {
  ++now_;
  asio::error_code error;
  while (true) {
    tcp::socket client = ends_->acceptor.accept(error);
    if (error) break;
    ++count_;
    auto connection = std::make_unique<Connection>(std::move(client));
    connection->server.connect({asio::ip::address_v4::loopback(), serverPort_}, error);
    // Adding now_ to kNever would overflow.
    if (lasts != kNever) connection->end = now_ + lasts;
    connection->client.non_blocking(true);
    connection->server.non_blocking(true);
    if (!faults.empty()) {
      connection->fault = faults.front();
      faults.pop_front();
    }
    if (!error) open_.push_back(std::move(connection));
  }
  std::erase_if(open_, [this](const auto& connection) {
    return isDown || now_ >= connection->end || !carry(*connection);
  });
}

bool BadLine::carry(Connection& connection) {
  asio::error_code error;
  for (Connection::Way& way : connection.ways) {
    std::vector<uint8_t> bytes(65536);
    size_t count = way.from.read_some(asio::buffer(bytes), error);
    way.hasEnded |= error && error != asio::error::would_block;
    // With cutAfter 10 and 7 bytes carried, a read of 5 keeps 3; the connection then ends at 10.
    const auto room =
        static_cast<size_t>(std::min<int64_t>(connection.fault.cutAfter - connection.carried, 65536));
    bytes.resize(std::min(count, room));
    // The position within this read: byte 100 after 90 carried is index 10.
    const int64_t spoiled = connection.fault.spoiledByte - connection.carried;
    if (spoiled >= 0 && spoiled < static_cast<int64_t>(bytes.size())) bytes[spoiled] ^= 0x55;
    connection.carried += static_cast<int64_t>(bytes.size());
    if (!bytes.empty()) way.pieces.push_back({now_ + delay, std::move(bytes)});

    while (!way.pieces.empty() && way.pieces.front().due <= now_) {
      std::vector<uint8_t>& next = way.pieces.front().bytes;
      count = way.to.write_some(asio::buffer(next), error);
      // A full socket isn't a failure. What it didn't take stays at the front for the next step,
      // so the order holds.
      if (error && error != asio::error::would_block) return false;
      next.erase(next.begin(), next.begin() + static_cast<std::ptrdiff_t>(count));
      if (!next.empty()) break;
      way.pieces.pop_front();
    }
    // Bytes read before the end are still delivered, even when delayed.
    if (way.hasEnded && way.pieces.empty()) return false;
  }
  carried_ = connection.carried;
  return connection.carried < connection.fault.cutAfter;
}
