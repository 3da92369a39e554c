#include "engine/kit/message.h"

#include "engine/text/text.h"

namespace engine {

namespace {
constexpr int32_t kLongestCompact = 10;  // bytes
}

std::string toText(const Guid& guid) {
  constexpr std::string_view kDigits = "0123456789abcdef";
  constexpr int32_t kOrder[] = {3, 2, 1, 0, -1, 5, 4, -1, 7, 6, -1, 8, 9, -1, 10, 11, 12, 13, 14, 15};
  std::string text;
  for (const int32_t at : kOrder) {
    if (at < 0)
      text += '-';
    else
      text += {kDigits[guid.bytes[at] >> 4], kDigits[guid.bytes[at] & 15]};
  }
  return text;
}

void Message::write(std::string_view text) {
  const std::u16string units = toUtf16(text);
  if (units.size() > kTextLimit) return markUnsendable();
  const auto length = static_cast<int64_t>(2 * units.size());
  if (simpleMode_)
    write(length);
  else
    writeCompact(length);
  append(units.data(), 2 * units.size());
}

// A bad length, or fewer bytes than it says, puts the position back before the length.
bool Message::read(std::string& text) {
  text.clear();
  const size_t start = position_;
  int64_t length;
  if (!readTextLength(length)) return false;
  if (length < 0 || length > kTextLimit || length % 2 != 0 || static_cast<size_t>(length) > left()) {
    position_ = start;
    return false;
  }
  std::u16string units(length / 2, u'\0');
  take(units.data(), length);
  text = fromUtf16(units);
  return true;
}

// Seven bits a byte, lowest first, while bit 7 is set. The last byte has room for six: its bit 6 is the sign.
void Message::writeCompact(int64_t number) {
  auto rest = static_cast<uint64_t>(number < 0 ? ~number : number);
  for (; rest >= 64; rest >>= 7) write(static_cast<uint8_t>(rest | 0x80));
  write(static_cast<uint8_t>(rest | (number < 0 ? 0x40 : 0)));
}

bool Message::readCompact(int64_t& number) {
  const size_t start = position_;
  uint64_t value = 0;
  uint8_t byte;
  for (int32_t i = 0; i < kLongestCompact && read(byte); ++i) {
    const bool last = byte < 0x80;
    const uint64_t group = byte & (last ? 0x3F : 0x7F);
    if (i == kLongestCompact - 1 && group != 0) break;  // more than 63 bits
    value |= group << (7 * i);
    if (!last) continue;
    number = static_cast<int64_t>(byte & 0x40 ? ~value : value);
    return true;
  }
  position_ = start;
  number = 0;
  return false;
}

}  // namespace engine
