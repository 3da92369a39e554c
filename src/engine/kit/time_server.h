#pragma once
// TimeServer: asks a server of the internet for the time (Network Time Protocol), without ever waiting.
//
// Each call of now() sends a question and reads what came for the earlier ones, so the first calls know
// nothing yet. An answer that lay there for a while is brought up to date.

#include <memory>
#include <string>

#include "engine/time/date_time.h"

namespace engine {

class HostLookup;

class TimeServer {
 public:
  TimeServer();
  ~TimeServer();

  void open(const std::string& host, uint16_t port = 123);  // an empty host closes it
  void reopen();                                            // after the network was lost
  void close();

  DateTime now();  // UTC; none when it isn't known

 private:
  void closeSocket();

  std::unique_ptr<HostLookup> lookup_;  // until the host is found
  std::string address_;
  uint16_t port_ = 0;
  int socket_ = -1;
  TimeSpan asked_;  // when the last question went out
};

}  // namespace engine
