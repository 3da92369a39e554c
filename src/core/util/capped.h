#pragma once
// Sums and differences that end at the limits of their type: a server may send any number.

#include <concepts>
#include <limits>
#include <type_traits>

template <std::signed_integral T>
constexpr T cappedSum(T a, std::type_identity_t<T> b) {
  T sum;
  if (!__builtin_add_overflow(a, b, &sum)) return sum;
  return b < 0 ? std::numeric_limits<T>::min() : std::numeric_limits<T>::max();
}

template <std::signed_integral T>
constexpr T cappedDifference(T a, std::type_identity_t<T> b) {
  T difference;
  if (!__builtin_sub_overflow(a, b, &difference)) return difference;
  return b < 0 ? std::numeric_limits<T>::max() : std::numeric_limits<T>::min();
}
