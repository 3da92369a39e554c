/*
 * Makes small random changes to a message, drawn from a generator with a fixed seed, and records
 * the largest allocation where the address sanitizer is built in.
 */
#include "support/mutator.h"

#include <algorithm>

Mutator::Bytes Mutator::operator()(Bytes bytes) {
  // i starts at 0 to 2, which gives one to three changes. An erase may empty the bytes, and the
  // loop then stops before below(0) would divide by zero.
  for (int i = below(3); i >= 0 && !bytes.empty(); --i) {
    const size_t at = below(bytes.size());
    const size_t count = std::min<size_t>(1 + below(8), bytes.size() - at);
    const auto from = bytes.begin() + static_cast<std::ptrdiff_t>(at);
    // A copy, because a vector can't insert a range of its own elements.
    const Bytes piece(from, from + static_cast<std::ptrdiff_t>(count));
    switch (below(5)) {
      case 0: bytes[at] ^= static_cast<uint8_t>(1 << below(8)); break;
      case 1: bytes[at] = below(2) ? 0xFF : 0; break;
      case 2: bytes.erase(from, from + static_cast<std::ptrdiff_t>(count)); break;
      case 3: bytes.insert(from, piece.begin(), piece.end()); break;
      // Aims at the first eight bytes, which a random place in a long message would seldom hit.
      case 4: bytes[below(std::min<size_t>(8, bytes.size()))] = static_cast<uint8_t>(below(256)); break;
    }
  }
  return bytes;
}

size_t largestAllocation = 0;
#ifdef __SANITIZE_ADDRESS__  // its header doesn't come with every compiler
extern "C" int __sanitizer_install_malloc_and_free_hooks(void (*allocated)(const volatile void*, size_t),
                                                         void (*freed)(const volatile void*));
// Initialised before main, so the hooks are in place before the first test.
static const int watching = __sanitizer_install_malloc_and_free_hooks(
    [](const volatile void*, size_t size) { largestAllocation = std::max(largestAllocation, size); },
    [](const volatile void*) {});
#endif
