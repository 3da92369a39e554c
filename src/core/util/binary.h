#pragma once
// Utility: numbers, texts and plain records as little-endian bytes.
//
// Readers take a position and move it on. Reading past the end gives 0 or an empty value and sets the
// position to kPastEnd, where it stays: a caller reads all it wants and asks once, at the end.

#include <concepts>
#include <cstdint>
#include <cstring>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "engine/object/fields.h"

namespace Utility {

using Bytes = std::span<const uint8_t>;
using ByteArray = std::vector<uint8_t>;
constexpr size_t kPastEnd = SIZE_MAX;

// --- Numbers
// Says how many bytes were written: none when there is no room.
template <std::integral T>
int32_t BytesCopy(T value, std::span<uint8_t> dest, size_t destOffset) {
  if (destOffset > dest.size() || dest.size() - destOffset < sizeof value) return 0;
  std::memcpy(dest.data() + destOffset, &value, sizeof value);
  return sizeof value;
}

Bytes Take(Bytes bytes, size_t& offset, size_t length);  // the next bytes themselves
template <class T>
T ToNumber(Bytes bytes, size_t& offset) {
  T value{};
  const Bytes part = Take(bytes, offset, sizeof value);
  if (!part.empty()) std::memcpy(&value, part.data(), sizeof value);
  return value;
}
inline int16_t ToInt16(Bytes bytes, size_t& offset) { return ToNumber<int16_t>(bytes, offset); }
inline int32_t ToInt32(Bytes bytes, size_t& offset) { return ToNumber<int32_t>(bytes, offset); }
inline int64_t ToInt64(Bytes bytes, size_t& offset) { return ToNumber<int64_t>(bytes, offset); }
inline uint16_t ToUInt16(Bytes bytes, size_t& offset) { return ToNumber<uint16_t>(bytes, offset); }
inline uint32_t ToUInt32(Bytes bytes, size_t& offset) { return ToNumber<uint32_t>(bytes, offset); }
inline uint64_t ToUInt64(Bytes bytes, size_t& offset) { return ToNumber<uint64_t>(bytes, offset); }
inline float ToFloat(Bytes bytes, size_t& offset) { return ToNumber<float>(bytes, offset); }
inline bool ToBool(Bytes bytes, size_t& offset) { return ToNumber<uint8_t>(bytes, offset) != 0; }
inline uint8_t ToByte(Bytes bytes, size_t& offset) { return ToNumber<uint8_t>(bytes, offset); }
inline int8_t ToSByte(Bytes bytes, size_t& offset) { return ToNumber<int8_t>(bytes, offset); }

// --- Texts
enum class Encoding { Utf8, Utf16 };
std::string ToString(Bytes bytes, size_t& offset, int32_t length);       // UTF-8
std::string ReadString(Bytes bytes, size_t& offset, Encoding encoding);  // behind its length, two bytes

// --- Plain records: FIELDS of numbers, each at a multiple of its own size, the whole at one of the largest
namespace detail {
struct RecordLayout {
  size_t end = 0;
  size_t alignment = 1;
  size_t place(size_t size) {
    alignment = std::max(alignment, size);
    const size_t start = (end + size - 1) / size * size;
    end = start + size;
    return start;
  }
  size_t size() const { return (end + alignment - 1) / alignment * alignment; }
};
}  // namespace detail

template <engine::HasFields T>
size_t RecordSize() {
  detail::RecordLayout layout;
  T sample{};
  T::visitFields([&](std::string_view, auto& field) { layout.place(sizeof field); }, sample);
  return layout.size();
}

template <engine::HasFields T>
ByteArray StructureToPtr(const T& data) {
  ByteArray bytes(RecordSize<T>());
  detail::RecordLayout layout;
  T::visitFields(
      [&](std::string_view, const auto& field) {
        static_assert(std::is_arithmetic_v<std::decay_t<decltype(field)>>, "a plain record holds numbers");
        std::memcpy(bytes.data() + layout.place(sizeof field), &field, sizeof field);
      },
      data);
  return bytes;
}

// None when the bytes are too few.
template <engine::HasFields T>
std::optional<T> PtrToStructure(Bytes bytes) {
  if (bytes.size() < RecordSize<T>()) return std::nullopt;
  T data{};
  detail::RecordLayout layout;
  T::visitFields(
      [&](std::string_view, auto& field) {
        using Field = std::decay_t<decltype(field)>;
        size_t at = layout.place(sizeof field);
        if constexpr (std::is_same_v<Field, bool>)
          field = ToBool(bytes, at);
        else
          field = ToNumber<Field>(bytes, at);
      },
      data);
  return data;
}

// The bytes of the next record.
template <engine::HasFields T>
ByteArray BlockCopy(Bytes src, size_t& srcOffset) {
  const Bytes part = Take(src, srcOffset, RecordSize<T>());
  return ByteArray(part.begin(), part.end());
}

}  // namespace Utility
