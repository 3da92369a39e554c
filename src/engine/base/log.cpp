/*
 * Turns a text into one line on standard error, character by character so that controls come out
 * escaped, and keeps two things for the whole run: the count of lines above Info and the texts
 * that isFirst has met.
 */
#include "engine/base/log.h"

#include <atomic>
#include <cstdio>
#include <mutex>
#include <set>

#include "engine/text/text.h"

namespace engine::log {

namespace {

std::atomic<int> warnings = 0;

// What came from outside may neither start a line of its own nor steer a terminal.
void appendEscaped(std::string& line, char32_t c) {
  const bool control = c < 0x20 || (c >= 0x7F && c < 0xA0);
  if (!control) return appendCharacter(line, c);
  constexpr char kDigits[] = "0123456789abcdef";
  // Two digits suffice, as controls end below 0xA0: a line feed becomes \x0a.
  line += {'\\', 'x', kDigits[c >> 4], kDigits[c & 15]};
}

}  // namespace

void write(Level level, std::string_view text) {
  if (level != Level::Info) ++warnings;
  std::string line = level == Level::Info ? "info: " : level == Level::Warning ? "warning: " : "error: ";
  for (size_t at = 0; at < text.size();) appendEscaped(line, nextCharacter(text, at));
  line += '\n';
  // A single call for the whole line, so that lines of several threads don't mix.
  std::fwrite(line.data(), 1, line.size(), stderr);
}

bool isFirst(std::string_view text) {
  static std::mutex mutex;
  static std::set<std::string, std::less<>> written;
  const std::lock_guard lock(mutex);
  return written.emplace(text).second;
}

int warningCount() { return warnings; }

}  // namespace engine::log
