#pragma once
// Some devices write an accent as a character of its own behind its letter, and Korean in single letters.

namespace engine {

// The one character that both make; 0 when there is none. Several accents join one after the other.
char32_t composed(char32_t letter, char32_t mark);

}  // namespace engine
