#pragma once
// Finds the numbers of a host name without waiting and without a thread, whose end a closing connection would
// have to wait for.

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
  static void answered(void* self, int status, int timeouts, ares_addrinfo* found);

  ares_channeldata* channel_ = nullptr;
  bool isDone_ = false;
  std::vector<std::string> addresses_;
};

}  // namespace engine
