#pragma once
// The server's side, for tests and tools: takes any number of KitClients. Polled like them, with the same
// rules for handlers.

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/kit/rmi.h"
#include "engine/kit/session.h"

namespace engine {

struct ListenParams {
  std::string address = "127.0.0.1";  // a number, or kInsideProcess
  uint16_t port = 0;                  // 0: any free one
  Guid version;                       // clients must have the same
  std::string certificate;            // PEM files of this server; none are needed inside the process
  std::string privateKey;
  std::vector<uint8_t> reply;     // comes with every client's join event
  bool countsAsEncrypted = true;  // inside the process, where nobody else can listen
  double greetingLimit = 10;      // seconds that a client has to say who it is
  double recoveryLimit = 60;      // seconds that a broken connection is kept for its client to come back
};

class KitServer final : public KitHost {
 public:
  KitServer();
  ~KitServer() override;

  bool listen(const ListenParams& params);  // false, with an error event, when it can't
  uint16_t port() const;

  bool send(std::span<const HostId> to, const RmiContext& context, const Message& message) override;
  void disconnect(HostId client);
  void setHostTag(HostId client, void* tag);  // goes with every call of this client
  std::vector<HostId> clients() const;

  std::function<void(HostId)> onClientJoin;
  // `comment` is what the client said when it left, and empty when it broke off.
  std::function<void(HostId, const ErrorInfo&, std::span<const uint8_t> comment)> onClientLeave;

 private:
  struct Newcomer {  // has not said yet who it is
    std::unique_ptr<Link> link;
    double age = 0;  // seconds
  };
  struct Client;

  void move() override;
  void acceptNewcomers();
  bool greet(Newcomer& newcomer);  // true when it is none any more
  void admit(std::unique_ptr<Link> link, Message& hello);
  void serve(HostId id, const std::shared_ptr<Client>& client, double seconds);
  void remove(HostId id, const ErrorInfo& why, std::span<const uint8_t> comment = {});
  std::shared_ptr<Client> find(HostId id) const;

  ListenParams params_;
  std::unique_ptr<Listener> listener_;
  PollClock clock_;
  std::vector<Newcomer> newcomers_;
  std::map<HostId, std::shared_ptr<Client>> clients_;
  HostId lastId_ = kServerHost;
};

}  // namespace engine
