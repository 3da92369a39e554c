#pragma once
// Senders: one member for each message of an interface, called with the receivers and the message's values.
//
//   proxy.ReqSetTutorialVal(kServerHost, 3);
//   proxy.AckPing(server.clients(), time);
//   proxy.AckPing(host, kSecureReliableSend, time);  // in place of how the message is usually sent
//
// Each answers whether the message went out to all of them.

#include <span>

#include "net/records/PN_MarshalerEx.h"
#include "net/rmi/messages.h"

// One host or several.
class RmiHosts {
 public:
  RmiHosts(const HostId& host) : hosts_(&host, 1) {}
  RmiHosts(const std::vector<HostId>& hosts) : hosts_(hosts) {}
  std::span<const HostId> list() const { return hosts_; }

 private:
  std::span<const HostId> hosts_;
};

class RmiProxy : public ProxyBase {
 public:
  RmiProxy() = default;
  RmiProxy(const RmiProxy&) = delete;  // its members know where it is
  RmiProxy& operator=(const RmiProxy&) = delete;

 protected:
  template <class... Values>
  class Sender {
   public:
    Sender(RmiProxy* proxy, RmiId id, const RmiContext& usual) : proxy_(proxy), id_(id), usual_(usual) {}

    bool operator()(RmiHosts to, const Values&... values) const { return (*this)(to, usual_, values...); }
    bool operator()(RmiHosts to, const RmiContext& context, const Values&... values) const {
      Message message = proxy_->newMessage();
      message.write(static_cast<uint16_t>(id_));
      (PN_MarshalerEx::Write(message, values), ...);
      return proxy_->send(to.list(), context, message, {}, id_);
    }

   private:
    RmiProxy* proxy_;
    RmiId id_;
    const RmiContext& usual_;
  };

  static constexpr const RmiContext& Reliable = kReliableSend;
  static constexpr const RmiContext& Secure = kSecureReliableSend;
  static constexpr const RmiContext& Zipped = kZippedSend;
};

#define RMI_SENDER(id, name, context, ...) Sender<__VA_ARGS__> name{this, id, context};
#define RMI_PROXY(Interface)                                                     \
  namespace Interface {                                                          \
  struct Proxy final : RmiProxy {                                                \
    std::span<const RmiId> idList() const override { return Common::RmiIDList; } \
    Interface##_MESSAGES(RMI_SENDER)                                             \
  };                                                                             \
  }
