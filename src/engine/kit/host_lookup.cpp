/*
 * Resolves a host name with c-ares inside the caller's own polls. The constructor sends off the
 * question, and step() then has to be called until done() is true. It polls the sockets that
 * watch() keeps in sockets_ and hands the ready ones to the library, which reports the result
 * through answered(). A lookup that fails ends as done, with no addresses.
 */
#include "engine/kit/host_lookup.h"

#include <ares.h>
#include <arpa/inet.h>
#include <netinet/in.h>

#include <array>

namespace engine {

namespace {

// The library would ask the network for these too.
bool isAddress(const std::string& name) {
  // Large enough for either kind of address; only whether the text parses matters.
  in6_addr unused;
  return inet_pton(AF_INET, name.c_str(), &unused) == 1 || inet_pton(AF_INET6, name.c_str(), &unused) == 1;
}

}  // namespace

// A name that is already a number is its own answer and needs no channel.
HostLookup::HostLookup(const std::string& name) {
  if (isAddress(name)) {
    addresses_ = {name};
    isDone_ = true;
    return;
  }
  // Static, so that the library is set up once, by the first lookup that needs it.
  static const int ready = ares_library_init(ARES_LIB_INIT_ALL);
  ares_options options{.sock_state_cb = watch, .sock_state_cb_data = this};
  if (ready != ARES_SUCCESS ||
      ares_init_options(&channel_, &options, ARES_OPT_SOCK_STATE_CB) != ARES_SUCCESS) {
    isDone_ = true;
    return;
  }
  const ares_addrinfo_hints hints{.ai_family = AF_UNSPEC, .ai_socktype = SOCK_STREAM};
  // May call answered() before it returns, so done() can be true right after construction.
  ares_getaddrinfo(channel_, name.c_str(), nullptr, &hints, &answered, this);
}

HostLookup::~HostLookup() {
  // Calls answered() with a failure if the question is still open, so it has to run while the
  // members exist.
  if (channel_) ares_destroy(channel_);
}

void HostLookup::step() {
  if (isDone_) return;
  std::vector<pollfd> ready = sockets_;  // which an answer may change
  poll(ready.data(), ready.size(), 0);
  for (const pollfd& socket : ready) {
    if (socket.revents == 0) continue;
    // Errors and hang-ups count as readable: the library then meets them when it reads.
    ares_process_fd(channel_, socket.revents & ~POLLOUT ? socket.fd : ARES_SOCKET_BAD,
                    socket.revents & POLLOUT ? socket.fd : ARES_SOCKET_BAD);
  }
  ares_process_fd(channel_, ARES_SOCKET_BAD, ARES_SOCKET_BAD);  // what took too long is asked again
}

void HostLookup::watch(void* self, int socket, int reads, int writes) {
  auto& sockets = static_cast<HostLookup*>(self)->sockets_;
  // The old entry goes first, so that a socket is listed once even when it changes from reading to
  // writing.
  std::erase_if(sockets, [&](const pollfd& known) { return known.fd == socket; });
  const int events = (reads ? POLLIN : 0) | (writes ? POLLOUT : 0);
  if (events) sockets.push_back({.fd = socket, .events = static_cast<short>(events), .revents = 0});
}

void HostLookup::answered(void* self, int status, int, ares_addrinfo* found) {
  auto& lookup = *static_cast<HostLookup*>(self);
  lookup.isDone_ = true;
  if (status != ARES_SUCCESS) return;
  for (const ares_addrinfo_node* node = found->nodes; node; node = node->ai_next) {
    const void* address =
        node->ai_family == AF_INET6
            ? static_cast<const void*>(&reinterpret_cast<sockaddr_in6*>(node->ai_addr)->sin6_addr)
            : &reinterpret_cast<sockaddr_in*>(node->ai_addr)->sin_addr;
    std::array<char, INET6_ADDRSTRLEN> text;
    if (ares_inet_ntop(node->ai_family, address, text.data(), text.size()))
      lookup.addresses_.emplace_back(text.data());
  }
  // The list belongs to this callback once the lookup has succeeded.
  ares_freeaddrinfo(found);
}

}  // namespace engine
