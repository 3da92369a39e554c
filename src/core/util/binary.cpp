/*
 * Reads pieces of a byte span through Take, which moves the caller's position on or leaves it at
 * kPastEnd.
 */
#include "core/util/binary.h"

#include "engine/text/text.h"

namespace Utility {

Bytes Take(Bytes bytes, size_t& offset, size_t length) {
  // Comparing with what is left can't wrap, as offset + length could. At kPastEnd even a length of
  // 0 fails.
  if (offset > bytes.size() || length > bytes.size() - offset) {
    offset = kPastEnd;
    return {};
  }
  const Bytes part = bytes.subspan(offset, length);
  offset += length;
  return part;
}

std::string ToString(Bytes bytes, size_t& offset, int32_t length) {
  // A negative length becomes one that no span can hold, so Take fails.
  const Bytes part = Take(bytes, offset, length < 0 ? kPastEnd : static_cast<size_t>(length));
  return std::string(part.begin(), part.end());
}

std::string ReadString(Bytes bytes, size_t& offset, Encoding encoding) {
  const uint16_t length = ToUInt16(bytes, offset);
  if (encoding == Encoding::Utf8) return ToString(bytes, offset, length);
  const Bytes part = Take(bytes, offset, length);
  std::u16string text;
  // An odd last byte is dropped: 5 bytes give 2 units.
  for (size_t at = 0; at + 1 < part.size();) text += static_cast<char16_t>(ToUInt16(part, at));
  return engine::fromUtf16(text);
}

}  // namespace Utility
