#pragma once
// fillIn("{0} of {1:#,##0}", name, count): placeholders by position, each with an optional picture.
//
// Formats come from patched tables, so nothing here can fail: a placeholder without argument, a stray brace
// or an unknown picture stays as text, and an argument's own braces are never expanded.
//
// Pictures: "D2" (at least so many digits), "F1" (so many decimals), "#,##0", "#,#", "#.##", "0.0" and the
// like for numbers, halves rounded away from zero; date pictures of y M d H h m s f and t for date-times,
// with letters that stand for themselves in 'single quotes'. Without one a float has at most 7 significant
// digits (a double 15), no exponent and no trailing zeros, and a bool is True or False.

#include <concepts>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>

#include "engine/text/enum_names.h"
#include "engine/time/date_time.h"

namespace engine {

class FormatArg {
 public:
  FormatArg(bool v);
  FormatArg(int64_t v);
  FormatArg(uint64_t v);
  FormatArg(float v);
  FormatArg(double v);
  FormatArg(DateTime v);
  FormatArg(TimeSpan v);
  FormatArg(const char* v);
  FormatArg(std::string_view v);
  FormatArg(const std::string& v) : FormatArg(std::string_view(v)) {}
  template <std::integral T>
  FormatArg(T v) : FormatArg(std::conditional_t<std::is_signed_v<T>, int64_t, uint64_t>{v}) {}
  template <NamedEnum E>
  FormatArg(E v) : FormatArg(toNumber(v)) {
    if (const std::string_view name = enumMember(v); !name.empty()) *this = FormatArg(name);
  }

  // The argument's text under a picture; an empty or unknown picture gives its plain text.
  std::string text(std::string_view picture = {}) const;

 private:
  friend std::string fillInList(std::string_view format, std::span<const FormatArg> args);
  std::optional<std::string> pictured(std::string_view picture) const;  // none for an unknown picture

  std::variant<int64_t, uint64_t, float, double, bool, DateTime, TimeSpan, std::string_view> value_;
};

std::string fillInList(std::string_view format, std::span<const FormatArg> args);

template <class... Args>
std::string fillIn(std::string_view text, const Args&... args) {
  if constexpr (sizeof...(Args) == 0) {
    return fillInList(text, {});
  } else {
    const FormatArg list[] = {FormatArg(args)...};
    return fillInList(text, list);
  }
}

// The plain text of any value that fillIn takes.
template <class T>
std::string toText(const T& value) {
  return FormatArg(value).text();
}

}  // namespace engine
