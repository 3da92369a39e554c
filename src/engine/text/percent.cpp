/*
 * Turns text into its percent form and back, byte by byte, so a character of several UTF-8 bytes
 * becomes several codes. The two functions share no state.
 */
#include "engine/text/percent.h"

#include <charconv>

namespace engine {

std::string percentEncoded(std::string_view text, std::string_view kept) {
  constexpr std::string_view kAlways = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";
  constexpr char kDigits[] = "0123456789ABCDEF";
  std::string encoded;
  for (const char c : text) {
    if (kAlways.find(c) != kAlways.npos || kept.find(c) != kept.npos) {
      encoded += c;
      continue;
    }
    const auto byte = static_cast<unsigned char>(c);
    encoded += {'%', kDigits[byte >> 4], kDigits[byte & 15]};
  }
  return encoded;
}

std::string percentDecoded(std::string_view text) {
  std::string decoded;
  for (size_t i = 0; i < text.size(); ++i) {
    unsigned char byte = 0;
    const char* digits = text.data() + i + 1;
    // Both digits must lie inside the text and from_chars must use up both: "%41" gives "A", while
    // "%4" or "%4x" stays as written.
    const bool isCode = text[i] == '%' && i + 2 < text.size() &&
                        std::from_chars(digits, digits + 2, byte, 16).ptr == digits + 2;
    decoded += isCode ? static_cast<char>(byte) : text[i];
    if (isCode) i += 2;
  }
  return decoded;
}

}  // namespace engine
