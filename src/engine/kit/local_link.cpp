/*
 * Joins two ends within the process through a shared pair of byte queues: what one end sends lies
 * in the pipe until the other end steps. A listener enters itself in a table by port, opening a
 * link looks the port up there, and the server's end then waits until it is accepted. Nothing here
 * locks, so listeners and both ends belong on one thread.
 */
#include <map>

#include "engine/kit/link.h"
#include "engine/text/format.h"

namespace engine {

namespace {

struct Pipe {
  ByteQueue toServer;
  ByteQueue toClient;
  bool serverIsGone = false;
  bool clientIsGone = false;
  bool encrypted = true;
};

class LocalLink final : public Link {
 public:
  LocalLink(std::shared_ptr<Pipe> pipe, bool isServer) : pipe_(std::move(pipe)), isServer_(isServer) {}
  // Only the flag is set: the pipe and the bytes in it live on until the other end lets go too.
  ~LocalLink() override { (isServer_ ? pipe_->serverIsGone : pipe_->clientIsGone) = true; }

  void step() override {
    ByteQueue& in = isServer_ ? pipe_->toServer : pipe_->toClient;
    const auto bytes = in.bytes().first(std::min(in.size(), kLongestStep));
    received.append(bytes);
    in.drop(bytes.size());
    // The end comes only once the queue is empty, so bytes sent before the other side went still
    // arrive. With 1.5 MiB waiting, the first step brings 1 MiB and the second brings the rest and
    // the end.
    if (in.size() == 0 && (isServer_ ? pipe_->clientIsGone : pipe_->serverIsGone))
      endWith(ErrorType::ConnectionLost, "The other side has gone");
  }
  void send(std::span<const uint8_t> bytes) override {
    (isServer_ ? pipe_->toClient : pipe_->toServer).append(bytes);
  }
  bool encrypted() const override { return pipe_->encrypted; }

 private:
  const std::shared_ptr<Pipe> pipe_;
  const bool isServer_;
};

class LocalListener;
// The pointers don't own; each listener takes its entry out when it is destroyed.
std::map<uint16_t, LocalListener*>& listeners() {
  static std::map<uint16_t, LocalListener*> all;
  return all;
}

class LocalListener final : public Listener {
 public:
  LocalListener(uint16_t port, bool countsAsEncrypted) : port_(port), countsAsEncrypted_(countsAsEncrypted) {
    listeners()[port] = this;
  }
  ~LocalListener() override { listeners().erase(port_); }

  uint16_t port() const override { return port_; }

  std::unique_ptr<Link> connect() {
    const auto pipe = std::make_shared<Pipe>();
    pipe->encrypted = countsAsEncrypted_;
    // The client may send before this end is accepted. If the listener goes first, destroying this
    // end tells the client.
    waiting_.push_back(std::make_unique<LocalLink>(pipe, true));
    return std::make_unique<LocalLink>(pipe, false);
  }
  std::unique_ptr<Link> accept() override {
    if (waiting_.empty()) return nullptr;
    std::unique_ptr<Link> link = std::move(waiting_.front());
    waiting_.erase(waiting_.begin());
    return link;
  }

 private:
  const uint16_t port_;
  const bool countsAsEncrypted_;
  std::vector<std::unique_ptr<Link>> waiting_;
};

}  // namespace

std::unique_ptr<Link> openLocalLink(uint16_t port) {
  const auto listener = listeners().find(port);
  if (listener == listeners().end())
    return std::make_unique<EndedLink>(ErrorType::NotReached, "Nobody listens there inside the process");
  return listener->second->connect();
}

std::unique_ptr<Listener> listenLocally(uint16_t port, bool countsAsEncrypted, std::string& error) {
  if (port == 0) {
    port = 1;
    while (listeners().contains(port)) ++port;
  }
  if (listeners().contains(port)) {
    error = fillIn("Port {0} inside the process is taken", port);
    return nullptr;
  }
  return std::make_unique<LocalListener>(port, countsAsEncrypted);
}

}  // namespace engine
