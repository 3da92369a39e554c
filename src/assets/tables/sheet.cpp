/*
 * Finds a key's first row by hashing with linear probing; build and find share one probe, which
 * reads keys from the caller's rows rather than from copies.
 */
#include "assets/tables/sheet.h"

template <class KeyValue>
static size_t hashOf(KeyValue key) {
  // The shift moves the product's better-mixed upper half into the low bits that the slot mask
  // keeps.
  if constexpr (std::is_integral_v<KeyValue>)
    return static_cast<size_t>(static_cast<uint64_t>(key) * 0x9E3779B97F4A7C15u >> 32);
  else
    return std::hash<KeyValue>()(key);
}

template <class Key>
const Key& SheetIndex<Key>::keyOf(size_t row) const {
  return *reinterpret_cast<const Key*>(rows_ + row * rowSize_);
}

// The slot that notes the first row of that key, or would. At least half of the slots are free.
template <class Key>
size_t SheetIndex<Key>::slotOf(KeyValue key) const {
  size_t slot = hashOf(key) & (places_.size() - 1);
  while (places_[slot] && keyOf(places_[slot] - 1) != key) slot = (slot + 1) & (places_.size() - 1);
  return slot;
}

template <class Key>
void SheetIndex<Key>::build(const void* rows, size_t count, size_t rowSize) {
  rows_ = static_cast<const char*>(rows);
  rowSize_ = rowSize;
  // A power of two, as the mask needs: 5 rows get 16 slots, no rows get 2 free ones.
  size_t slots = 2;
  while (slots < count * 2) slots *= 2;
  places_.assign(slots, 0);
  // A repeated key reaches its first row's slot, finds it taken and is skipped.
  for (uint32_t i = 0; i < count; ++i)
    if (uint32_t& place = places_[slotOf(keyOf(i))]; !place) place = i + 1;
}

template <class Key>
const void* SheetIndex<Key>::find(KeyValue key) const {
  // Before build there is no slot to probe.
  const uint32_t place = places_.empty() ? 0 : places_[slotOf(key)];
  return place ? &keyOf(place - 1) : nullptr;
}

template class SheetIndex<int32_t>;
template class SheetIndex<int64_t>;
template class SheetIndex<std::string>;
