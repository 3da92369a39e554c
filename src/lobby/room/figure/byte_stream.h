#pragma once
// Numbers one behind the other, little-endian, in small blocks of bytes that friends and older versions may
// have written.
//
// Whatever lies beyond the end reads as 0 and makes the whole unsound; so does a number that isn't finite.

#include <cmath>
#include <cstdint>
#include <cstring>
#include <span>
#include <vector>

#include "engine/math/math.h"

class ByteWriter {
 public:
  std::vector<uint8_t> bytes;

  template <class T>
  void put(const T& number) {
    const auto* first = reinterpret_cast<const uint8_t*>(&number);
    bytes.insert(bytes.end(), first, first + sizeof number);
  }
  // Cut, but with room for what a rotation loses on its way: 123.39999 degrees are 123.4, or a pose would
  // sink a little each time it is stored.
  void putTenths(float number) {
    put(static_cast<int16_t>(engine::toInt(number * 10 + std::copysign(0.05f, number))));
  }
  void putTenths(const engine::Vec3& v) { putTenths(v.x), putTenths(v.y), putTenths(v.z); }
};

class ByteReader {
 public:
  explicit ByteReader(std::span<const uint8_t> bytes) : left_(bytes) {}
  bool isSound() const { return isSound_; }
  void fail() { isSound_ = false, left_ = {}; }

  template <class T>
  T get() {
    T number{};
    if (left_.size() < sizeof number) return fail(), number;
    std::memcpy(&number, left_.data(), sizeof number);
    left_ = left_.subspan(sizeof number);
    if constexpr (std::is_same_v<T, float>)
      if (!std::isfinite(number)) return fail(), 0.0f;
    return number;
  }
  engine::Vec3 getVec3() {
    const auto x = get<float>(), y = get<float>(), z = get<float>();
    return {x, y, z};
  }
  float getTenths() { return get<int16_t>() / 10.0f; }
  engine::Vec3 getVec3Tenths() {
    const float x = getTenths(), y = getTenths(), z = getTenths();
    return {x, y, z};
  }
  // How many things of that size follow.
  size_t getCount(size_t size) {
    const auto count = get<int32_t>();
    if (count <= 0) return 0;
    if (static_cast<size_t>(count) > left_.size() / size) return fail(), 0;
    return static_cast<size_t>(count);
  }

 private:
  std::span<const uint8_t> left_;
  bool isSound_ = true;
};
