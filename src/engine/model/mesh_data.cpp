/*
 * Turns mesh data into bytes and back. The bytes are a format number, a checksum and a body, and
 * pass() walks through the body in one order for both directions, with MeshWriter or MeshReader as
 * the stream. Reading first checks format and checksum, then takes the body apart, and at the end
 * isSound() checks the numbers against each other, so that later code can use indices and ranges
 * without checking again.
 */
#include "engine/model/mesh_data.h"

#include <libdeflate.h>

#include <algorithm>
#include <cstring>
#include <type_traits>

namespace engine {

namespace {

constexpr uint32_t kFormat = 0x3248534D;  // "MSH2"; behind it the checksum of all the rest
constexpr size_t kMaxBones = 128;

// One list of steps serves writing and reading: values lie one behind the other as they are in memory, lists
// and texts behind their length.
struct MeshWriter {
  std::string bytes;
  template <class T>
  bool operator()(const T& value) {
    bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
    return true;
  }
  template <class List>
  bool list(const List& list) {
    (*this)(static_cast<uint32_t>(list.size()));
    bytes.append(reinterpret_cast<const char*>(list.data()), list.size() * sizeof(list[0]));
    return true;
  }
};

// Takes values from the front of a view, which shrinks as it goes. It copies with memcpy because
// the bytes needn't be aligned for the type.
struct MeshReader {
  std::string_view bytes;
  template <class T>
  bool operator()(T& value) {
    static_assert(std::is_trivially_copyable_v<T>);
    if (bytes.size() < sizeof value) return false;
    std::memcpy(&value, bytes.data(), sizeof value);
    bytes.remove_prefix(sizeof value);
    return true;
  }
  template <class List>
  bool list(List& list) {
    uint32_t count = 0;
    // Compares the count with what is left before any memory is asked for. Dividing avoids a
    // product that could overflow: 100 bytes hold 25 indices of 4 bytes, so a count of 26 fails.
    if (!(*this)(count) || bytes.size() / sizeof(list[0]) < count) return false;
    list.resize(count);
    if (count) std::memcpy(list.data(), bytes.data(), count * sizeof(list[0]));
    bytes.remove_prefix(count * sizeof(list[0]));
    return true;
  }
};

// The order of the steps is the format, so changing it makes existing bytes unreadable. When
// writing, slots and bones bring the counts in; when reading, they are overwritten from the
// stream.
template <class Data, class Stream>
bool pass(Data& data, Stream& stream, uint32_t slots, uint32_t bones) {
  if (!stream.list(data.corners) || !stream.list(data.indices) || !stream(data.bounds)) return false;
  // The limits are checked before the resizing below, so a wild count can't ask for a huge list.
  if (!stream(slots) || !stream(bones) || slots > 256 || bones > kMaxBones) return false;
  // The writer passes const data, whose lists already have their size.
  if constexpr (!std::is_const_v<Data>) {
    data.slots.resize(slots);
    data.bones.resize(bones);
  }
  for (auto& slot : data.slots)
    if (!stream.list(slot.material) || !stream(slot.near) || !stream(slot.battle)) return false;
  for (auto& bone : data.bones)
    if (!stream.list(bone.name) || !stream(bone.fromRest)) return false;
  return true;
}

bool isFinite(const Vec3& v) { return std::isfinite(v.x) && std::isfinite(v.y) && std::isfinite(v.z); }

// Whatever the numbers say, nobody reads outside of the lists, not even the graphics card.
bool isSound(const MeshData& data) {
  const auto fits = [&](const MeshData::Range& range) {
    // The first test keeps the subtraction from wrapping below zero. With 300 indices, first 297
    // and count 3 fit, while count 6 fails against the 3 that are left. Adding first and count
    // instead could wrap around in 32 bits.
    return range.count % 3 == 0 && range.first <= data.indices.size() &&
           range.count <= data.indices.size() - range.first;
  };
  const size_t bones = std::max<size_t>(data.bones.size(), 1);  // without bones the object itself is one
  const auto isCorner = [&](const MeshData::Corner& corner) {
    // All four bone numbers must be in range, even those with weight 0. In a mesh without bones
    // they must all be 0.
    return isFinite(corner.position) &&
           std::all_of(corner.bones.begin(), corner.bones.end(), [&](uint8_t bone) { return bone < bones; });
  };
  const auto isBone = [](const MeshData::Bone& bone) {
    const Affine& a = bone.fromRest;
    return isFinite(a.x) && isFinite(a.y) && isFinite(a.z) && isFinite(a.shift);
  };
  return std::all_of(data.indices.begin(), data.indices.end(),
                     [&](uint32_t i) { return i < data.corners.size(); }) &&
         std::all_of(data.slots.begin(), data.slots.end(),
                     [&](const MeshData::Slot& slot) { return fits(slot.near) && fits(slot.battle); }) &&
         std::all_of(data.corners.begin(), data.corners.end(), isCorner) &&
         std::all_of(data.bones.begin(), data.bones.end(), isBone) && isFinite(data.bounds.min) &&
         isFinite(data.bounds.max);
}

uint32_t checksum(std::string_view bytes) { return libdeflate_crc32(0, bytes.data(), bytes.size()); }

}  // namespace

std::string MeshData::bytes() const {
  // The body is written first, because the head holds its checksum.
  MeshWriter writer;
  pass(*this, writer, static_cast<uint32_t>(slots.size()), static_cast<uint32_t>(bones.size()));
  MeshWriter head;
  head(kFormat);
  head(checksum(writer.bytes));
  return head.bytes + writer.bytes;
}

bool MeshData::read(std::string_view bytes, MeshData& into) {
  MeshReader reader{bytes};
  uint32_t format = 0, sum = 0;
  // After a failure this may be left partly filled, so the caller must drop it when the result is
  // false.
  into = {};
  // The order matters: the checksum covers what is left once format and sum have been taken off
  // the front. Bytes left over behind the last bone also make it fail.
  return reader(format) && format == kFormat && reader(sum) && sum == checksum(reader.bytes) &&
         pass(into, reader, 0, 0) && reader.bytes.empty() && isSound(into);
}

}  // namespace engine
