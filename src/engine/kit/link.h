#pragma once
// How bytes travel between the two sides: one connection, from its opening to its end. It knows nothing of
// messages and never calls out; whoever holds it steps it and looks.
//
// Memory is taken for bytes that arrived, and reading pauses when a step has brought kLongestStep bytes, so a
// peer that floods fills neither the memory nor the frame.

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/kit/rmi.h"

namespace engine {

// Bytes that are taken from the front while others arrive at the end.
class ByteQueue {
 public:
  std::span<const uint8_t> bytes() const { return std::span(bytes_).subspan(taken_); }
  size_t size() const { return bytes_.size() - taken_; }
  void append(std::span<const uint8_t> bytes) { bytes_.insert(bytes_.end(), bytes.begin(), bytes.end()); }
  void drop(size_t count);

 private:
  std::vector<uint8_t> bytes_;
  size_t taken_ = 0;
};

class Link {
 public:
  static constexpr size_t kLongestStep = 1 << 20;

  virtual ~Link() = default;  // ends it; what the system took before still arrives
  virtual void step() = 0;
  virtual void send(std::span<const uint8_t> bytes) = 0;  // also before it is open
  virtual bool encrypted() const = 0;

  ByteQueue received;  // stays readable after the end

  bool hasEnded() const { return end_.type != ErrorType::None; }
  const ErrorInfo& end() const { return end_; }
  void endWith(ErrorType type, std::string text) {
    if (!hasEnded()) end_ = {type, std::move(text)};
  }

 private:
  ErrorInfo end_;
};

class EndedLink final : public Link {  // in place of one that can't be made
 public:
  EndedLink(ErrorType type, std::string reason) { endWith(type, std::move(reason)); }
  void step() override {}
  void send(std::span<const uint8_t>) override {}
  bool encrypted() const override { return true; }  // nothing leaves on it in the clear
};

class Listener {
 public:
  virtual ~Listener() = default;
  virtual uint16_t port() const = 0;
  virtual std::unique_ptr<Link> accept() = 0;  // null when nobody is waiting
};

// TCP with TLS 1.3.
std::unique_ptr<Link> openTlsLink(const std::string& address, uint16_t port, const std::string& authority);
// Null with a reason in `error`.
std::unique_ptr<Listener> listenForTls(const std::string& address, uint16_t port,
                                       const std::string& certificate, const std::string& privateKey,
                                       std::string& error);

// Inside the process.
std::unique_ptr<Link> openLocalLink(uint16_t port);
std::unique_ptr<Listener> listenLocally(uint16_t port, bool countsAsEncrypted, std::string& error);

}  // namespace engine
