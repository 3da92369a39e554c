#pragma once
// Finds the numbers of a host name without waiting and without a thread, whose end a closing connection would
// have to wait for.

#include <poll.h>

#include <string>
#include <vector>

struct ares_addrinfo;
struct ares_channeldata;

namespace engine {

class HostLookup {
 public:
  explicit HostLookup(const std::string& name);
  ~HostLookup();
  HostLookup(const HostLookup&) = delete;
  HostLookup& operator=(const HostLookup&) = delete;

  void step();
  bool done() const { return isDone_; }
  const std::vector<std::string>& addresses() const { return addresses_; }  // best first; none: not found

 private:
  static void watch(void* self, int socket, int reads, int writes);  // from now on; neither: no more
  static void answered(void* self, int status, int timeouts, ares_addrinfo* found);

  ares_channeldata* channel_ = nullptr;
  std::vector<pollfd> sockets_;
  bool isDone_ = false;
  std::vector<std::string> addresses_;
};

}  // namespace engine
