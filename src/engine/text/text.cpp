/*
 * Walks UTF-8 text character by character and builds lengths, cuts, trimming and the way to UTF-16
 * on that walk. nextCharacter() does the reading and appendCharacter() the writing; both turn what
 * is no valid character into U+FFFD, so broken input does not stop a caller. Number parsing trims
 * first and then demands that the whole rest be used up. Base64 works on plain bytes. The
 * functions keep no state between calls.
 */
#include "engine/text/text.h"

#include <charconv>

namespace engine {

namespace {

constexpr char32_t kBroken = 0xFFFD;

bool isCharacter(char32_t c) { return c <= 0x10FFFF && (c < 0xD800 || c > 0xDFFF); }
int32_t unitsOf(char32_t c) { return c > 0xFFFF ? 2 : 1; }
bool isContinuation(char c) { return (c & 0xC0) == 0x80; }

template <class T>
std::optional<T> parseWhole(std::string_view text) {
  text = trimmed(text);
  // from_chars accepts no leading plus, so one is dropped here. "+-5" keeps its plus and fails;
  // otherwise it would read as -5.
  if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
  T value;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  return value;
}

template <class Change>
std::string changed(std::string_view text, Change change) {
  std::string result(text);
  for (char& c : result) c = change(c);
  return result;
}
char lower(char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; }
char upper(char c) { return c >= 'a' && c <= 'z' ? static_cast<char>(c - 32) : c; }

constexpr std::string_view kBase64 = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

}  // namespace

// Needs `at` < text.size(). Until the character has proved valid, `at` moves by one byte only, so
// the bytes behind a broken lead are read again on their own. The mask keeps the lead's payload:
// for E2 82 AC `more` is 2, the lead gives 2, and the two steps give 0x82 and then 0x20AC.
char32_t nextCharacter(std::string_view text, size_t& at) {
  const auto lead = static_cast<uint8_t>(text[at++]);
  if (lead < 0x80) return lead;
  const size_t more = lead >= 0xF0 ? 3 : lead >= 0xE0 ? 2 : 1;
  if (lead < 0xC2 || lead > 0xF4 || text.size() - at < more) return kBroken;
  char32_t c = lead & (0x3F >> more);
  for (size_t i = 0; i < more; ++i) {
    if (!isContinuation(text[at + i])) return kBroken;
    c = c << 6 | (text[at + i] & 0x3F);
  }
  // The least value that needs this many further bytes. E0 80 80 would give 0, below 0x800, and is
  // refused as an overlong form.
  constexpr char32_t kLeast[] = {0, 0x80, 0x800, 0x10000};
  if (c < kLeast[more] || !isCharacter(c)) return kBroken;
  at += more;
  return c;
}

void appendCharacter(std::string& text, char32_t c) {
  if (!isCharacter(c)) c = kBroken;
  const auto rest = [c](int shift) { return static_cast<char>(0x80 | ((c >> shift) & 0x3F)); };
  if (c < 0x80)
    text += static_cast<char>(c);
  else if (c < 0x800)
    text += {static_cast<char>(0xC0 | c >> 6), rest(0)};
  else if (c < 0x10000)
    text += {static_cast<char>(0xE0 | c >> 12), rest(6), rest(0)};
  else
    text += {static_cast<char>(0xF0 | c >> 18), rest(12), rest(6), rest(0)};
}

int32_t textLength(std::string_view text) {
  int32_t length = 0;
  for (size_t at = 0; at < text.size();) length += unitsOf(nextCharacter(text, at));
  return length;
}

// A character is kept if it starts at or behind `from` and ends within from + count. In "a",
// U+1F600, "b" the middle one takes units 1 and 2: from 1, a count of 2 returns it and a count of
// 1 returns nothing. A negative `from` uses up part of `count`; 64 bits keep the sum from
// overflowing.
std::string cutText(std::string_view text, int32_t from, int32_t count) {
  const int64_t first = std::max(from, 0), end = int64_t{from} + count;
  size_t begin = text.size(), stop = text.size();
  int64_t unit = 0;
  for (size_t at = 0; at < text.size();) {
    const size_t start = at;
    const int32_t units = unitsOf(nextCharacter(text, at));
    if (unit >= first) begin = std::min(begin, start);
    unit += units;
    if (unit <= end) continue;
    stop = start;
    break;
  }
  return begin < stop ? std::string(text.substr(begin, stop - begin)) : std::string();
}

std::string textBefore(std::string_view text, int32_t count) { return cutText(text, 0, count); }

std::u16string toUtf16(std::string_view text) {
  std::u16string result;
  result.reserve(text.size());
  for (size_t at = 0; at < text.size();) {
    const char32_t c = nextCharacter(text, at);
    // 0xD7C0 is 0xD800 less 0x10000 >> 10, which takes the offset off in one step: U+1F600 gives
    // 0xD83D and 0xDE00.
    if (c <= 0xFFFF)
      result += static_cast<char16_t>(c);
    else
      result += {static_cast<char16_t>(0xD7C0 + (c >> 10)), static_cast<char16_t>(0xDC00 | (c & 0x3FF))};
  }
  return result;
}

std::string fromUtf16(std::u16string_view text) {
  std::string result;
  result.reserve(text.size());
  for (size_t i = 0; i < text.size(); ++i) {
    // A high surrogate needs a low one right behind it to form a pair; a lone half goes to
    // appendCharacter() and becomes U+FFFD.
    const bool pair = (text[i] & 0xFC00) == 0xD800 && i + 1 < text.size() && (text[i + 1] & 0xFC00) == 0xDC00;
    if (!pair) {
      appendCharacter(result, text[i]);
      continue;
    }
    appendCharacter(result, 0x10000 + ((text[i] & 0x3FF) << 10 | (text[i + 1] & 0x3FF)));
    ++i;
  }
  return result;
}

bool isBlank(char32_t c) {
  return c == ' ' || (c >= 9 && c <= 13) || c == 0x85 || c == 0xA0 || c == 0x1680 ||
         (c >= 0x2000 && c <= 0x200A) || c == 0x2028 || c == 0x2029 || c == 0x202F || c == 0x205F ||
         c == 0x3000;
}

std::vector<std::string> split(std::string_view text, char32_t separator) {
  std::string mark;
  appendCharacter(mark, separator);
  std::vector<std::string> pieces;
  for (;;) {
    const size_t end = text.find(mark);
    pieces.emplace_back(text.substr(0, end));
    if (end == std::string_view::npos) return pieces;
    text.remove_prefix(end + mark.size());
  }
}

std::string_view trimmed(std::string_view text) {
  // These start values give an empty result when nothing but blanks is found. `end` moves behind
  // each character that is not blank, so blanks inside stay.
  size_t begin = text.size(), end = 0;
  for (size_t at = 0; at < text.size();) {
    const size_t start = at;
    if (isBlank(nextCharacter(text, at))) continue;
    begin = std::min(begin, start);
    end = at;
  }
  return begin < end ? text.substr(begin, end - begin) : std::string_view();
}

std::string lowerCase(std::string_view text) { return changed(text, lower); }
std::string upperCase(std::string_view text) { return changed(text, upper); }

bool equalIgnoringCase(std::string_view a, std::string_view b) {
  return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                    [](char x, char y) { return lower(x) == lower(y); });
}

std::string replaceAll(std::string_view text, std::string_view what, std::string_view with) {
  // An empty `what` would be found at 0 for ever without shortening the text. Inserted text is not
  // searched again: "aa" to "a" makes "aaa" into "aa".
  if (what.empty()) return std::string(text);
  std::string result;
  for (size_t at; (at = text.find(what)) != std::string_view::npos; text.remove_prefix(at + what.size()))
    result.append(text.substr(0, at)).append(with);
  return result.append(text);
}

std::optional<int32_t> parseInt32(std::string_view text) { return parseWhole<int32_t>(text); }
std::optional<int64_t> parseInt64(std::string_view text) { return parseWhole<int64_t>(text); }
std::optional<uint64_t> parseUint64(std::string_view text) { return parseWhole<uint64_t>(text); }

std::optional<double> parseNumber(std::string_view text) {
  const auto value = parseWhole<double>(text);
  return value && std::isfinite(*value) ? value : std::nullopt;  // the words "inf" and "nan" are no numbers
}

std::string base64Encode(std::string_view bytes) {
  std::string text;
  text.reserve((bytes.size() + 2) / 3 * 4);
  for (size_t i = 0; i < bytes.size(); i += 3) {
    const auto byte = [&](size_t k) {
      return i + k < bytes.size() ? static_cast<uint8_t>(bytes[i + k]) : 0u;
    };
    const uint32_t group = byte(0) << 16 | byte(1) << 8 | byte(2);
    // With one byte left, k up to 1 gives letters and the rest is filled up: "M" becomes "TQ==".
    for (size_t k = 0; k < 4; ++k) text += k <= bytes.size() - i ? kBase64[group >> (18 - 6 * k) & 63] : '=';
  }
  return text;
}

std::optional<std::string> base64Decode(std::string_view text) {
  std::string letters;
  for (const char c : text)
    if (std::string_view(" \t\r\n").find(c) == std::string_view::npos) letters += c;
  if (letters.size() % 4 != 0) return std::nullopt;
  for (int i = 0; i < 2 && letters.ends_with('='); ++i) letters.pop_back();

  std::string bytes;
  uint32_t bits = 0;
  int count = 0;
  for (const char c : letters) {
    const size_t value = kBase64.find(c);
    if (value == std::string_view::npos) return std::nullopt;
    bits = bits << 6 | static_cast<uint32_t>(value);
    count += 6;
    // `count` says how many low bits are still unwritten; older bits above them are dropped by the
    // cast to char. Bits left at the end are ignored: "TQ" holds 12, gives the 8 of "M" and leaves
    // 4.
    if (count < 8) continue;
    count -= 8;
    bytes += static_cast<char>(bits >> count);
  }
  return bytes;
}

}  // namespace engine
