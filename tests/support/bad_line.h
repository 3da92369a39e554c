#pragma once
// A line between clients and a server of a test that delays, spoils and cuts what goes over it. Clients
// connect to port(); nothing moves but in step().

#include <cstdint>
#include <deque>
#include <memory>
#include <vector>

class BadLine {
 public:
  static constexpr int64_t kNever = INT64_MAX;

  explicit BadLine(uint16_t serverPort, uint16_t port = 0);  // on the loopback; 0: any free port
  ~BadLine();

  uint16_t port() const;
  void step();

  struct Fault {  // by the bytes of a connection, both ways together
    int64_t cutAfter = kNever;
    int64_t spoiledByte = kNever;
  };
  std::deque<Fault> faults;  // of the connections to come, one each; those after them have none
  int32_t delay = 0;         // steps that every byte waits
  int64_t lasts = kNever;    // steps until a connection breaks
  bool isDown = false;       // cuts all connections, and new ones at once

  int32_t connections() const { return count_; }  // so far
  int64_t carried() const { return carried_; }    // bytes of the latest one

 private:
  struct Ends;
  struct Connection;
  bool carry(Connection& connection);  // false when it is over

  const uint16_t serverPort_;
  const std::unique_ptr<Ends> ends_;
  std::vector<std::unique_ptr<Connection>> open_;
  int64_t now_ = 0;  // steps
  int32_t count_ = 0;
  int64_t carried_ = 0;
};
