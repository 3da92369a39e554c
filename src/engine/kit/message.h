#pragma once
// The bytes of one message between the program and a server: values appended one behind the other, read back
// in the same order. No tags and no filler; both sides know what comes next.
//
// Numbers are little-endian. A text is its length in bytes and then UTF-16LE. Reading trusts nothing: a value
// that isn't there in full fails, reads as zero and leaves the position, and memory is taken only for bytes
// that have arrived.

#include <algorithm>
#include <array>
#include <bit>
#include <compare>
#include <concepts>
#include <cstdint>
#include <cstring>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace engine {

static_assert(std::endian::native == std::endian::little, "messages are copied as they lie in memory");

// A 16-byte identifier as it travels: its first three groups (4, 2 and 2 bytes) are little-endian.
struct Guid {
  std::array<uint8_t, 16> bytes{};

  friend auto operator<=>(const Guid&, const Guid&) = default;
};
std::string toText(const Guid& guid);  // "00112233-4455-6677-8899-aabbccddeeff"

template <class T>
concept PlainValue = std::integral<T> || std::floating_point<T>;

class Message {
 public:
  static constexpr int64_t kTextLimit = 1'048'576;  // characters written, bytes read

  Message() = default;
  explicit Message(std::vector<uint8_t> bytes) : bytes_(std::move(bytes)), size_(bytes_.size()) {}

  // Moving copies, too: a moved-from message would think that it still has its bytes.
  Message(const Message&) = default;
  Message& operator=(const Message&) = default;

  std::span<const uint8_t> bytes() const { return {bytes_.data(), size_}; }
  size_t size() const { return size_; }

  // In simple mode the length of a text is a plain 64-bit number, else a compact one. Both sides must agree.
  void setSimpleMode(bool on) { simpleMode_ = on; }

  // --- Writing
  template <PlainValue T>
  void write(T value) {
    append(&value, sizeof value);
  }
  void write(const Guid& guid) { append(guid.bytes.data(), guid.bytes.size()); }
  void write(std::string_view text);
  void writeBytes(std::span<const uint8_t> bytes) { append(bytes.data(), bytes.size()); }
  void writeCompact(int64_t number);  // 1 byte for -64 to 63, up to 10

  // A value that the format has no room for was written: the other side would misread the rest. Whoever sends
  // asks first and sends nothing.
  void markUnsendable() { sendable_ = false; }
  bool isSendable() const { return sendable_; }

  // --- Reading
  template <PlainValue T>
  bool read(T& value) {
    if constexpr (std::is_same_v<T, bool>) {
      uint8_t byte;
      const bool done = take(&byte, 1);
      value = byte != 0;
      return done;
    } else {
      return take(&value, sizeof value);
    }
  }
  bool read(Guid& guid) { return take(guid.bytes.data(), guid.bytes.size()); }
  bool read(std::string& text);
  bool readBytes(std::span<uint8_t> bytes) { return take(bytes.data(), bytes.size()); }
  bool readCompact(int64_t& number);

  size_t left() const { return size_ - position_; }
  size_t position() const { return position_; }
  void setPosition(size_t position) { position_ = std::min(position, size_); }

 private:
  void append(const void* from, size_t count) {
    if (count > bytes_.size() - size_) bytes_.resize(std::max(2 * bytes_.size(), size_ + count));
    if (count) std::memcpy(bytes_.data() + size_, from, count);
    size_ += count;
  }
  bool take(void* to, size_t count) {
    if (count == 0) return true;
    if (count > left()) {
      std::memset(to, 0, count);
      return false;
    }
    std::memcpy(to, bytes_.data() + position_, count);
    position_ += count;
    return true;
  }
  bool readTextLength(int64_t& length) { return simpleMode_ ? read(length) : readCompact(length); }

  std::vector<uint8_t> bytes_;  // with room to grow behind size_
  size_t size_ = 0;
  size_t position_ = 0;
  bool simpleMode_ = false;
  bool sendable_ = true;
};

}  // namespace engine
