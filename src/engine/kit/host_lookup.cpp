#include "engine/kit/host_lookup.h"

#include <ares.h>
#include <arpa/inet.h>
#include <netinet/in.h>
#include <poll.h>

#include <array>

namespace engine {

namespace {

// The library would ask the network for these too.
bool isAddress(const std::string& name) {
  in6_addr unused;
  return inet_pton(AF_INET, name.c_str(), &unused) == 1 || inet_pton(AF_INET6, name.c_str(), &unused) == 1;
}

}  // namespace

HostLookup::HostLookup(const std::string& name) {
  if (isAddress(name)) {
    addresses_ = {name};
    isDone_ = true;
    return;
  }
  static const int ready = ares_library_init(ARES_LIB_INIT_ALL);
  if (ready != ARES_SUCCESS || ares_init(&channel_) != ARES_SUCCESS) {
    isDone_ = true;
    return;
  }
  const ares_addrinfo_hints hints{.ai_family = AF_UNSPEC, .ai_socktype = SOCK_STREAM};
  ares_getaddrinfo(channel_, name.c_str(), nullptr, &hints, &answered, this);
}

HostLookup::~HostLookup() {
  if (channel_) ares_destroy(channel_);
}

void HostLookup::step() {
  if (isDone_) return;
  std::array<ares_socket_t, ARES_GETSOCK_MAXNUM> sockets;
  const auto wanted = static_cast<unsigned>(ares_getsock(channel_, sockets.data(), ARES_GETSOCK_MAXNUM));
  for (size_t i = 0; i < sockets.size(); ++i) {
    pollfd state{.fd = sockets[i]};
    if (ARES_GETSOCK_READABLE(wanted, i)) state.events |= POLLIN;
    if (ARES_GETSOCK_WRITABLE(wanted, i)) state.events |= POLLOUT;
    if (state.events == 0 || poll(&state, 1, 0) <= 0) continue;
    ares_process_fd(channel_, state.revents & ~POLLOUT ? state.fd : ARES_SOCKET_BAD,
                    state.revents & POLLOUT ? state.fd : ARES_SOCKET_BAD);
  }
  ares_process_fd(channel_, ARES_SOCKET_BAD, ARES_SOCKET_BAD);  // what took too long is asked again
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
  ares_freeaddrinfo(found);
}

}  // namespace engine
