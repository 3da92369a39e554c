/*
 * Fills placeholders in a text and writes numbers, dates and time spans under pictures. fillInList
 * cuts out each placeholder and asks its argument's pictured(), which sends an empty picture to
 * plainText and any other to picturedText. A pictured number takes three steps: toDecimal gives
 * its decimal digits, layoutOf reads the picture, and layOut rounds and writes. An empty optional
 * means an unknown picture and travels up to the caller, which picks the replacement.
 * setNumberMarks changes the marks that later pictured numbers share.
 */
#include "engine/text/format.h"

#include <charconv>

#include "engine/text/number_marks.h"
#include "engine/text/text.h"

namespace engine {

namespace {

// 0.[digits] * 10 ^ point, without zeros at either end; zero has no digits.
struct Decimal {
  bool negative = false;
  std::string digits;
  // 1250 is "125" with point 4, 0.05 is "5" with point -1.
  int32_t point = 0;

  // Without a digit other than '0' the search gives npos, and npos + 1 is 0. The reset clears the
  // sign too, so -0.4 rounded to a whole number is "0", not "-0".
  void trim() {
    digits.resize(digits.find_last_not_of('0') + 1);
    if (digits.empty()) *this = {};
  }

  // Halves go away from zero.
  void round(int32_t keep) {
    // `keep` counts digits from the front, not decimals. For 0.5 and keep 0 the first digit still
    // rounds up, to "1" with point 1; a negative keep always leaves zero.
    if (keep >= static_cast<int32_t>(digits.size())) return;
    const bool up = keep >= 0 && digits[keep] >= '5';
    digits.resize(std::max(keep, 0));
    if (up) addOne();
    trim();
  }

 private:
  // Carries from the back: 9.96 kept to two digits is "99", which turns to "00" before a 1 goes in
  // front. Point rises from 1 to 2, so the result is 10.
  void addOne() {
    for (size_t i = digits.size(); i-- > 0; digits[i] = '0')
      if (++digits[i] <= '9') return;
    digits.insert(0, 1, '1');
    ++point;
  }
};

template <std::integral T>
Decimal toDecimal(T value) {
  Decimal d{value < 0, std::to_string(value)};
  if (d.negative) d.digits.erase(0, 1);
  d.point = static_cast<int32_t>(d.digits.size());
  d.trim();
  return d;
}

// A floating-point number is worth this many digits; those behind are noise of earlier arithmetic.
template <class T>
constexpr int32_t kTrustedDigits = std::is_same_v<T, float> ? 7 : 15;

template <std::floating_point T>
Decimal toDecimal(T value) {
  char text[32];  // "-d.ddde-nn"
  const char* end = std::to_chars(text, std::end(text), value, std::chars_format::scientific).ptr;
  Decimal d{std::signbit(value)};
  const char* c = text;
  for (; *c != 'e'; ++c)
    if (*c >= '0' && *c <= '9') d.digits += *c;
  // from_chars takes a minus but no plus, so a plus is skipped along with the 'e'.
  c += c[1] == '+' ? 2 : 1;
  std::from_chars(c, end, d.point);
  // 2.5e+01 has a digit before its point, 0.25 has none, so the exponent grows by one: "25" with
  // point 2.
  ++d.point;
  d.trim();
  return d;
}

// How a number is laid out, whichever way its picture was written.
struct Layout {
  int32_t leastWhole = 1;
  int32_t leastDecimals = 0;
  int32_t mostDecimals = 0;
  bool grouped = false;
};

std::optional<Layout> fixedLayout(std::string_view picture) {
  const char kind = picture[0];
  // At most two digits may follow the letter. "D" alone means one digit, "F" alone two decimals.
  // The picture must not be empty, which FormatArg::pictured sees to.
  if ((kind != 'D' && kind != 'F') || picture.size() > 3) return std::nullopt;
  int32_t count = kind == 'D' ? 1 : 2;
  const char *from = picture.data() + 1, *end = picture.data() + picture.size();
  if (from != end && (std::from_chars(from, end, count).ptr != end || count < 0)) return std::nullopt;
  return kind == 'D' ? Layout{.leastWhole = count} : Layout{.leastDecimals = count, .mostDecimals = count};
}

// '0' is a digit that always shows, '#' one that shows if there is one, ',' anywhere groups by thousands.
std::optional<Layout> drawnLayout(std::string_view picture) {
  const size_t point = picture.find('.');
  const std::string_view whole = picture.substr(0, point);
  const std::string_view decimals = point == std::string_view::npos ? "" : picture.substr(point + 1);
  if (whole.find_first_not_of("#0,") != whole.npos || decimals.find_first_not_of("#0") != whole.npos)
    return std::nullopt;
  if (picture.find_first_of("#0") == picture.npos) return std::nullopt;

  Layout layout{.leastWhole = 0, .grouped = whole.find(',') != whole.npos};
  // From the first '0' on every place must show, even a '#': "#,##0" needs one digit, "0,000" four
  // and "#,#" none, so zero under "#,#" is an empty text.
  for (const char c : whole) layout.leastWhole += c == '0' || (c == '#' && layout.leastWhole > 0);
  // The last '0' decides: "0.0#" shows at least one decimal and at most two. Without a '0', npos +
  // 1 gives 0.
  layout.leastDecimals = static_cast<int32_t>(decimals.rfind('0') + 1);
  layout.mostDecimals = static_cast<int32_t>(decimals.size());
  return layout;
}

std::optional<Layout> layoutOf(std::string_view picture) {
  const auto layout = fixedLayout(picture);
  return layout ? layout : drawnLayout(picture);
}

struct Marks {
  char group = ',';
  char point = '.';
};
Marks peoplesMarks;

std::string layOut(Decimal number, const Layout& layout, const Marks& marks = {}) {
  // Rounding comes first, since a carry can add a whole digit: 9.96 under "0.0" becomes 10.0.
  number.round(number.point + layout.mostDecimals);
  const auto digit = [&](int32_t i) {
    return i >= 0 && i < static_cast<int32_t>(number.digits.size()) ? number.digits[i] : '0';
  };
  std::string text(number.negative ? "-" : "");
  const int32_t whole = std::max(number.point, layout.leastWhole);
  // `left` counts the whole digits still to write, this one included. For 1234567 a mark follows
  // at 7 and at 4, which gives 1,234,567.
  for (int32_t left = whole; left > 0; --left) {
    text += digit(number.point - left);
    if (layout.grouped && left % 3 == 1 && left > 1) text += marks.group;
  }
  const int32_t given = static_cast<int32_t>(number.digits.size()) - number.point;
  const int32_t decimals = std::max(given, layout.leastDecimals);
  if (decimals > 0) text += marks.point;
  for (int32_t i = 0; i < decimals; ++i) text += digit(number.point + i);
  return text;
}

std::string plainText(int64_t value) { return std::to_string(value); }
std::string plainText(uint64_t value) { return std::to_string(value); }
std::string plainText(bool value) { return value ? "True" : "False"; }
std::string plainText(std::string_view value) { return std::string(value); }
std::string plainText(DateTime value) { return toText(value); }
// The sign goes in front once and the parts lose theirs, as in -1.02:03:04. Fractions of a second
// are left out.
std::string plainText(TimeSpan value) {
  const auto part = [](int32_t v) { return std::abs(v); };
  const std::string days = value.days() == 0 ? "" : fillIn("{0}.", part(value.days()));
  return fillIn("{0}{1}{2:00}:{3:00}:{4:00}", value < TimeSpan() ? "-" : "", days, part(value.hours()),
                part(value.minutes()), part(value.seconds()));
}
template <std::floating_point T>
std::string plainText(T value) {
  if (!std::isfinite(value)) return std::isnan(value) ? "NaN" : value < 0 ? "-Infinity" : "Infinity";
  Decimal number = toDecimal(value);
  // Brings 0.30000000000000004 back to 0.3. The 400 decimals below reach beyond the smallest
  // double, so layOut cuts nothing more.
  number.round(kTrustedDigits<T>);
  return layOut(number, {.mostDecimals = 400});
}

constexpr std::string_view kMonths[] = {"January",   "February", "March",    "April",
                                        "May",       "June",     "July",     "August",
                                        "September", "October",  "November", "December"};
constexpr std::string_view kWeekdays[] = {"Sunday",   "Monday", "Tuesday", "Wednesday",
                                          "Thursday", "Friday", "Saturday"};

// `count` times the same letter. Anything else than these letters stands for itself, so "M月d日" works.
std::string datePart(DateTime time, char letter, int32_t count) {
  const auto number = [count](int32_t value) { return layOut(toDecimal(value), {.leastWhole = count}); };
  const auto name = [count](std::string_view full) {
    return std::string(full.substr(0, count == 3 ? 3 : 9));
  };
  switch (letter) {
    case 'y': return number(count > 2 ? time.year() : time.year() % 100);
    case 'M': return count > 2 ? name(kMonths[time.month() - 1]) : number(time.month());
    case 'd': return count > 2 ? name(kWeekdays[time.dayOfWeek()]) : number(time.day());
    case 'H': return number(time.hour());
    // Hours 0 and 12 both give 12, and 13 gives 1.
    case 'h': return number((time.hour() + 11) % 12 + 1);
    case 'm': return number(time.minute());
    case 's': return number(time.second());
    // Padded first, then cut without rounding: 50000 ticks are 0050000, and "fff" gives 005.
    case 'f': return fillIn("{0:D7}", time.ticks() % TimeSpan::kTicksPerSecond).substr(0, count);
    case 't': return std::string(time.hour() < 12 ? "AM" : "PM").substr(0, count);
    default: return std::string(count, letter);
  }
}

std::string dateText(DateTime time, std::string_view picture) {
  std::string text;
  while (!picture.empty()) {
    // A quote without a partner goes on to datePart, which writes it as itself.
    const size_t quoteEnd = picture[0] == '\'' ? picture.find('\'', 1) : picture.npos;
    if (quoteEnd != picture.npos) {
      text += picture.substr(1, quoteEnd - 1);
      picture.remove_prefix(quoteEnd + 1);
      continue;
    }
    // Works on runs of equal bytes. Those of a character like 月 match no letter in datePart, so
    // they pass through unchanged.
    const size_t count = std::min(picture.find_first_not_of(picture[0]), picture.size());
    text += datePart(time, picture[0], static_cast<int32_t>(count));
    picture.remove_prefix(count);
  }
  return text;
}

// The text under a picture that isn't empty; none for an unknown one. Kinds without pictures ignore theirs.
template <class T>
std::optional<std::string> picturedText(const T& value, std::string_view picture) {
  if constexpr (std::is_same_v<T, DateTime>) {
    return dateText(value, picture);
  } else if constexpr (std::is_integral_v<T> && !std::is_same_v<T, bool>) {
    const auto layout = layoutOf(picture);
    return layout ? std::optional(layOut(toDecimal(value), *layout, peoplesMarks)) : std::nullopt;
  } else if constexpr (std::is_floating_point_v<T>) {
    const auto layout = layoutOf(picture);
    if (!layout) return std::nullopt;
    if (!std::isfinite(value)) return plainText(value);
    Decimal number = toDecimal(value);
    // All whole digits are kept: a float of 12345678 gives 12,345,678 under "#,##0", though its
    // plain text is 12345680. Removing the noise before layOut rounds again matters too:
    // 2.4999999999999996 becomes 2.5 and shows as 3 under "0".
    number.round(std::max(kTrustedDigits<T>, number.point));
    return layOut(std::move(number), *layout, peoplesMarks);
  } else {
    return plainText(value);
  }
}

}  // namespace

std::optional<std::string> FormatArg::pictured(std::string_view picture) const {
  return std::visit(
      [&](const auto& value) { return picture.empty() ? plainText(value) : picturedText(value, picture); },
      value_);
}

// Needs two bytes, the group mark and then the decimal point. Plain text keeps '.' whatever is set
// here.
void setNumberMarks(std::string_view marks) { peoplesMarks = {marks[0], marks[1]}; }

FormatArg::FormatArg(bool v) : value_(v) {}
FormatArg::FormatArg(int64_t v) : value_(v) {}
FormatArg::FormatArg(uint64_t v) : value_(v) {}
FormatArg::FormatArg(float v) : value_(v) {}
FormatArg::FormatArg(double v) : value_(v) {}
FormatArg::FormatArg(DateTime v) : value_(v) {}
FormatArg::FormatArg(TimeSpan v) : value_(v) {}
FormatArg::FormatArg(const char* v) : value_(std::string_view(v ? v : "")) {}
// Only views the characters, so they must outlive the argument.
FormatArg::FormatArg(std::string_view v) : value_(v) {}

// An unknown picture falls back to plain text here, while fillInList leaves the whole placeholder
// standing.
std::string FormatArg::text(std::string_view picture) const {
  const auto text = pictured(picture);
  return text ? *text : pictured({}).value_or("");
}

std::string fillInList(std::string_view format, std::span<const FormatArg> args) {
  const auto placeholder = [&](std::string_view inner) -> std::optional<std::string> {
    const size_t colon = std::min(inner.find(':'), inner.size());
    size_t index;
    const auto [end, error] = std::from_chars(inner.data(), inner.data() + colon, index);
    // The index must fill everything before the colon, so "{}" and "{ 0}" are no placeholders.
    if (error != std::errc() || end != inner.data() + colon || index >= args.size()) return std::nullopt;
    return args[index].pictured(inner.substr(std::min(colon + 1, inner.size())));
  };

  std::string text;
  for (;;) {
    const size_t open = std::min(format.find('{'), format.size());
    text += format.substr(0, open);
    format.remove_prefix(open);
    const size_t close = format.find('}');
    if (close == format.npos) return text.append(format);
    const auto value = placeholder(format.substr(1, close - 1));
    // Without a value only the brace is passed over, so a placeholder right behind it is still
    // found: "{{0}" with 5 gives "{5".
    text += value ? *value : "{";
    format.remove_prefix(value ? close + 1 : 1);
  }
}

}  // namespace engine
