/*
 * Carries bytes over TLS 1.3 on TCP, for clients and for a listening server, without blocking the
 * caller. A client's link goes through name lookup, connecting and handshake; an accepted one
 * begins at the handshake. After that, reading and writing run as chains of asio handlers, and
 * these run only inside step(), so a link that isn't stepped makes no progress. Bytes given to
 * send() earlier wait in a buffer until the handshake is done. Asio's macros have to stand before
 * its first include.
 */
#define ASIO_STANDALONE
#define ASIO_NO_DEPRECATED
#include <netinet/tcp.h>

#include <array>
#include <asio/connect.hpp>
#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <asio/ssl.hpp>
#include <asio/write.hpp>
#include <optional>

#include "engine/kit/host_lookup.h"
#include "engine/kit/link.h"
#include "engine/text/format.h"

namespace engine {

namespace {

namespace ssl = asio::ssl;
using asio::ip::tcp;

constexpr size_t kLeastPiece =
    1024;                           // what reading one piece counts for: a flood of tiny ones costs time too
constexpr int kDeadAfter = 10'000;  // ms without any sign of the other side's system for what was sent

// Each link has a loop of its own: what is still to be done dies with it.
class TlsLink final : public Link {
 public:
  // A client's.
  TlsLink(const std::string& address, uint16_t port, const std::string& authority)
      : context_(std::make_shared<ssl::context>(ssl::context::tlsv13_client)), port_(port) {
    open(address, authority);
  }

  // A server's, which takes over the socket.
  TlsLink(std::shared_ptr<ssl::context> context, const tcp& protocol, tcp::socket& accepted)
      : context_(std::move(context)) {
    stream_.emplace(io_, *context_);
    asio::error_code error;
    // The accepted socket belongs to the listener's loop. Releasing its handle and assigning it
    // here binds it to this link's own loop.
    stream_->next_layer().assign(protocol, accepted.release(), error);
    error ? endWith(ErrorType::ConnectionLost, error.message()) : greet(ssl::stream_base::server);
  }

  // Does what is ready and returns. The order matters: the reading budget is reset first, then a
  // chain of reads that stopped at the budget is taken up again, then the handlers run.
  void step() override {
    if (hasEnded()) return;
    if (lookup_) {
      lookup_->step();
      // The lookup is moved out of the member, so the next step doesn't connect again; the
      // temporary lives until connect() has returned.
      if (lookup_->done()) connect(std::exchange(lookup_, nullptr)->addresses());
    }
    readInStep_ = 0;
    if (isOpen_ && !isReading_) read();
    // A loop that ran out of work counts as stopped, and poll() would return at once without this.
    io_.restart();
    io_.poll();
  }

  // Asio allows one write at a time on a stream, and its buffer must not change meanwhile. So new
  // bytes gather in waiting_ while sending_ is under way.
  void send(std::span<const uint8_t> bytes) override {
    waiting_.insert(waiting_.end(), bytes.begin(), bytes.end());
    if (isOpen_ && sending_.empty()) write();
  }

  bool encrypted() const override { return true; }

 private:
  void open(const std::string& address, const std::string& authority) {
    asio::error_code error;
    context_->load_verify_file(authority, error);
    if (error)
      return endWith(ErrorType::BadParameters, fillIn("There is no certificate in \"{0}\"", authority));

    stream_.emplace(io_, *context_);
    stream_->set_verify_mode(ssl::verify_peer);
    // Called for the certificates of the chain in turn. The name is compared at the server's own
    // certificate; for the others the result of the chain check stands. A refusal is remembered,
    // so that the handshake's handler can tell it from other failures.
    stream_->set_verify_callback(
        [this, isFor = ssl::host_name_verification(address)](bool isValid, ssl::verify_context& certificate) {
          isTrusted_ = isFor(isValid, certificate);
          return isTrusted_;
        });
    // Only a test whether the address is numeric. If so, there is nothing to look up, and no
    // server name is sent, since that extension is for names and not for addresses.
    asio::ip::make_address(address, error);
    if (!error) return connect({address});
    SSL_set_tlsext_host_name(stream_->native_handle(), address.c_str());
    lookup_ = std::make_unique<HostLookup>(address);
  }

  void connect(const std::vector<std::string>& addresses) {
    std::vector<tcp::endpoint> places;
    for (const std::string& address : addresses) places.emplace_back(asio::ip::make_address(address), port_);
    if (places.empty()) return endWith(ErrorType::NotReached, "There is no host of this name");
    asio::async_connect(stream_->next_layer(), places, [this](asio::error_code error, const tcp::endpoint&) {
      error ? endWith(ErrorType::NotReached, error.message()) : greet(ssl::stream_base::client);
    });
  }

  // Both sides come here once TCP is connected. The socket options only improve the link, so their
  // failure doesn't end it.
  void greet(ssl::stream_base::handshake_type side) {
    asio::error_code ignored;
    tcp::socket& socket = stream_->next_layer();
    socket.set_option(tcp::no_delay(true), ignored);
    socket.set_option(asio::socket_base::keep_alive(true), ignored);
#ifdef TCP_USER_TIMEOUT
    // A phone that changed its network is noticed, one that only stands still isn't: its system answers.
    setsockopt(socket.native_handle(), IPPROTO_TCP, TCP_USER_TIMEOUT, &kDeadAfter, sizeof kDeadAfter);
#endif
    stream_->async_handshake(side, [this](asio::error_code error) {
      // Asked before the error: a refused certificate makes the handshake fail as well and would
      // otherwise be reported as NotReached. On a server's link no callback is set, so the flag
      // keeps its initial true.
      if (!isTrusted_) return endWith(ErrorType::NotTrusted, "The server's certificate can't be trusted");
      if (error) return endWith(ErrorType::NotReached, error.message());
      isOpen_ = true;
      read();
      if (!waiting_.empty()) write();
    });
  }

  // Each read starts the next until the step's budget is used up; step() then begins anew. This
  // keeps a busy peer from holding the caller in one poll. A piece of 10 bytes counts as 1024, a
  // full one as 16384.
  void read() {
    isReading_ = true;
    stream_->async_read_some(asio::buffer(piece_), [this](asio::error_code error, size_t count) {
      isReading_ = false;
      // Before the error is looked at, so that bytes that came along with it are kept.
      received.append(std::span(piece_).first(count));
      readInStep_ += std::max(count, kLeastPiece);
      if (error) return endWith(ErrorType::ConnectionLost, error.message());
      if (readInStep_ < kLongestStep) read();
    });
  }

  // Called only while sending_ is empty, so the swap leaves waiting_ empty for new bytes. A filled
  // sending_ is also the sign that a write is under way, which is why it is cleared before the
  // next one.
  void write() {
    sending_.swap(waiting_);
    asio::async_write(*stream_, asio::buffer(sending_), [this](asio::error_code error, size_t) {
      if (error) return;  // reading finds the end too, after all that came before it
      sending_.clear();
      if (!waiting_.empty()) write();
    });
  }

  // Declared before the stream, which uses it and so has to be destroyed first.
  asio::io_context io_{1};
  std::shared_ptr<ssl::context> context_;
  std::optional<ssl::stream<tcp::socket>> stream_;
  std::unique_ptr<HostLookup> lookup_;
  const uint16_t port_ = 0;
  bool isTrusted_ = true;
  bool isOpen_ = false;
  bool isReading_ = false;
  size_t readInStep_ = 0;
  std::array<uint8_t, 16384> piece_;
  std::vector<uint8_t> sending_;
  std::vector<uint8_t> waiting_;
};

// Waits for clients on one port. Its context is shared with the links it makes, so they may
// outlive it.
class TlsListener final : public Listener {
 public:
  TlsListener(const std::string& address, uint16_t port, const std::string& certificate,
              const std::string& privateKey) {
    // The calls here that take no error code throw asio::system_error, which listenForTls() turns
    // into a message.
    context_->use_certificate_chain_file(certificate);
    context_->use_private_key_file(privateKey, ssl::context::pem);
    SSL_CTX_set_num_tickets(context_->native_handle(), 0);  // no session is taken up again by TLS itself
    const tcp::endpoint place(asio::ip::make_address(address), port);
    acceptor_.open(place.protocol());
    // Has to come between open and bind. It lets a restarted server take its port while old
    // connections still linger in the system.
    acceptor_.set_option(tcp::acceptor::reuse_address(true));
    acceptor_.bind(place);
    acceptor_.listen();
    // Makes accept() return an error at once when nobody is waiting.
    acceptor_.non_blocking(true);
  }

  // Asked of the system, so it is the real port even when 0 was given to let the system choose.
  uint16_t port() const override { return acceptor_.local_endpoint().port(); }

  std::unique_ptr<Link> accept() override {
    asio::error_code error;
    tcp::socket socket = acceptor_.accept(error);
    if (error) return nullptr;
    try {
      return std::make_unique<TlsLink>(context_, acceptor_.local_endpoint().protocol(), socket);
    } catch (const asio::system_error&) {
      return nullptr;  // the system has no room for it
    }
  }

 private:
  asio::io_context io_{1};
  tcp::acceptor acceptor_{io_};
  std::shared_ptr<ssl::context> context_ = std::make_shared<ssl::context>(ssl::context::tlsv13_server);
};

}  // namespace

// The caller gets a link in any case: when building one throws asio::system_error, it is one that
// has already ended and carries the reason.
std::unique_ptr<Link> openTlsLink(const std::string& address, uint16_t port, const std::string& authority) {
  try {
    return std::make_unique<TlsLink>(address, port, authority);
  } catch (const asio::system_error& failure) {
    return std::make_unique<EndedLink>(ErrorType::NotReached, failure.what());
  }
}

std::unique_ptr<Listener> listenForTls(const std::string& address, uint16_t port,
                                       const std::string& certificate, const std::string& privateKey,
                                       std::string& error) {
  try {
    return std::make_unique<TlsListener>(address, port, certificate, privateKey);
  } catch (const asio::system_error& failure) {
    error = failure.what();
    return nullptr;
  }
}

}  // namespace engine
