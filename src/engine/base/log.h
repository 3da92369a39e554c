#pragma once
// One line of diagnosis each, to standard error. Never pass passwords, transfer codes, keys or tokens.

#include <string>
#include <string_view>

#include "engine/text/format.h"

namespace engine::log {

enum class Level { Info, Warning, Error };
void write(Level level, std::string_view line);

template <class... Args>
void info(std::string_view text, const Args&... args) {
  write(Level::Info, fillIn(text, args...));
}
template <class... Args>
void warn(std::string_view text, const Args&... args) {
  write(Level::Warning, fillIn(text, args...));
}
template <class... Args>
void error(std::string_view text, const Args&... args) {
  write(Level::Error, fillIn(text, args...));
}

// For what would come again and again, such as a bad row of a table: only the first line of each text is
// written, whatever its arguments.
bool isFirst(std::string_view text);
template <class... Args>
void warnOnce(std::string_view text, const Args&... args) {
  if (isFirst(text)) warn(text, args...);
}

// For tests: how many warnings and errors were written so far.
int warningCount();

}  // namespace engine::log
