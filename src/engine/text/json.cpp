/*
 * Reads JSON text into a tree of Json values, answers questions about it and writes it back. parse
 * hands the text to a JsonBuilder, which walks it once from front to back with simdjson, copies
 * what it meets into the tree and turns an error into a message with its line. The const accessors
 * convert between kinds, and what is missing or of another kind reads as a shared empty value, so
 * calls can be chained. Setting by key or adding changes the value's kind first where needed.
 */
#include "engine/text/json.h"

#include <simdjson.h>

#include <charconv>
#include <limits>
#include <utility>

#include "engine/text/format.h"
#include "engine/text/text.h"

namespace engine {

namespace {

// content, list and object call each other once per level, so this bounds the stack. The document
// itself is level 1.
constexpr int32_t kDeepest = 256;

// One constant per type, so accessors can return a reference even where there is nothing to refer
// to.
template <class T>
const T& nothing() {
  static const T value;
  return value;
}

void dumpText(const std::string& text, std::string& to) {
  to += '"';
  for (size_t at = 0; at < text.size();) {
    const char32_t c = nextCharacter(text, at);
    if (c == '"' || c == '\\')
      to += {'\\', static_cast<char>(c)};
    else if (c == '\n')
      to += "\\n";
    else if (c < 0x20)
      to += {'\\', 'u', '0', '0', static_cast<char>('0' + (c >> 4)), "0123456789abcdef"[c & 15]};
    else
      appendCharacter(to, c);
  }
  to += '"';
}

// Shortest digits that read back as the same number, and as a number with decimals.
void dumpNumber(double value, std::string& to) {
  if (!std::isfinite(value)) {
    to += "null";
    return;
  }
  char text[32];
  const std::string_view digits(text, std::to_chars(text, std::end(text), value).ptr - text);
  to += digits;
  // A bare 1 would be read back as an integer, so it becomes 1.0.
  if (digits.find_first_of(".e") == digits.npos) to += ".0";
}

// The nearest whole number that `To` holds; 0 for what holds no number.
template <class To, class T>
To wholeNumber(const T& value) {
  constexpr To kLow = std::numeric_limits<To>::min(), kHigh = std::numeric_limits<To>::max();
  if constexpr (std::is_same_v<T, bool>) {
    return value;
  } else if constexpr (std::is_integral_v<T>) {
    if (std::in_range<To>(value)) return static_cast<To>(value);
    return value < 0 ? kLow : kHigh;
  } else if constexpr (std::is_same_v<T, double>) {
    if (std::isnan(value)) return 0;
    // As a double the highest int64_t becomes 2^63, one more than the type holds, so this has to
    // be >=; casting a value out of range is undefined. What fits is cut towards zero: 2.7 gives
    // 2.
    if (value >= static_cast<double>(kHigh)) return kHigh;
    return value > static_cast<double>(kLow) ? static_cast<To>(value) : kLow;
  } else if constexpr (std::is_same_v<T, std::string>) {
    // Whole numbers are tried first, since a double is exact only up to 2^53 and would change
    // longer ids.
    if (const auto number = parseInt64(value)) return wholeNumber<To>(*number);
    if (const auto number = parseUint64(value)) return wholeNumber<To>(*number);
    return wholeNumber<To>(parseNumber(value).value_or(0));
  } else {
    return 0;
  }
}

}  // namespace

// Turns what simdjson walks over into a tree and counts the lines on the way.
class JsonBuilder {
 public:
  // The document stands inside one more array: so it may be a plain number or text as well, and whatever
  // follows it shows as a second item or behind the array.
  explicit JsonBuilder(std::string_view document) {
    if (document.starts_with("\xEF\xBB\xBF")) document.remove_prefix(3);
    // simdjson may read past the end of its input, so room for that is reserved. place_ points
    // into this text, which must not change afterwards. The brackets add no line break, so lines
    // count as in the document.
    text_.reserve(document.size() + 2 + simdjson::SIMDJSON_PADDING);
    text_.append("[").append(document).append("]");
    place_ = text_.data();
  }

  Json build(std::string* error) {
    try {
      walk_ = parser_.iterate(text_.data(), text_.size(), text_.capacity());
      Json whole = list(walk_.get_array(), 0);
      // An empty text leaves no item, "1, 2" gives two, and "1] 2" closes the array early, which
      // atEnd notices.
      if (whole.size() == 0) fail(simdjson::EMPTY);
      if (whole.size() > 1 || !atEnd()) fail(simdjson::TRAILING_CONTENT);
      return std::move(std::get<Json::Array>(whole.value_)[0]);
    } catch (const simdjson::simdjson_error& e) {
      moveTo(placeOf(e.error()));
      const char* what = e.error() == simdjson::INCORRECT_TYPE ? "This is no JSON value." : e.what();
      if (error) *error = fillIn("line {0}: {1}", line_, what);
      return {};
    }
  }

 private:
  using Value = simdjson::ondemand::value;
  using Array = simdjson::ondemand::array;

  [[noreturn]] static void fail(simdjson::error_code error) { throw simdjson::simdjson_error(error); }

  bool atEnd() { return walk_.current_location().error() == simdjson::OUT_OF_BOUNDS; }

  // `place` must not lie before place_. So each line break is counted once, however many values
  // there are.
  void moveTo(const char* place) {
    line_ += static_cast<int32_t>(std::count(place_, place, '\n'));
    place_ = place;
  }

  Json value(Value from, int32_t depth) {
    // The place is taken before content uses the value up, and the line is kept aside because
    // nested values move line_ on.
    moveTo(from.raw_json_token().data());
    const int32_t line = line_;
    Json json = content(from, depth);
    json.line_ = line;
    return json;
  }

  Json content(Value& from, int32_t depth) {
    using Type = simdjson::ondemand::json_type;
    const Type type = from.type();
    if (depth > kDeepest && (type == Type::object || type == Type::array)) fail(simdjson::DEPTH_ERROR);
    switch (type) {
      case Type::object: return object(from, depth);
      case Type::array: return list(from.get_array(), depth);
      case Type::string: return Json(std::string_view(from.get_string()));
      case Type::boolean: return Json(bool(from.get_bool()));
      case Type::number: return number(from);
      default:
        if (!from.is_null()) fail(simdjson::INCORRECT_TYPE);
        return {};
    }
  }

  Json list(Array from, int32_t depth) {
    Json::Array items;
    for (auto item : from) items.push_back(value(item.value(), depth + 1));
    return Json(std::move(items));
  }

  Json object(Value& from, int32_t depth) {
    Json::Members members;
    for (auto field : from.get_object()) {
      // Moving to the key first gives an error in its escapes the right line. A repeated name is
      // stored twice, and find chooses between them.
      moveTo(field.key().raw());
      std::string key(std::string_view(field.unescaped_key()));
      members.emplace_back(std::move(key), value(field.value(), depth + 1));
    }
    return Json(std::move(members));
  }

  static Json number(Value& from) {
    // True without fraction and exponent: 7 becomes int64_t, 9223372036854775808 uint64_t, and a
    // whole number too large for both is read as a double.
    if (from.is_integer()) {
      int64_t whole;
      if (!from.get_int64().get(whole)) return Json(whole);
      uint64_t id;
      if (!from.get_uint64().get(id)) return Json(id);
    }
    return Json(double(from.get_double()));
  }

  const char* placeOf(simdjson::error_code error) {
    using namespace simdjson;
    if (error == UTF8_ERROR || error == UNESCAPED_CHARS || error == UNCLOSED_STRING) return brokenText();
    // Escapes are decoded right after place_ has moved to their key or text.
    if (error == STRING_ERROR) return place_;
    const char* place;
    // moveTo only goes forward, so a location before place_ isn't used.
    return walk_.current_location().get(place) ? place_ : std::max(place, place_);
  }

  // simdjson finds broken characters and quotes before the walk begins and doesn't tell where.
  const char* brokenText() const {
    // Where the open quote stands; 0 means none, as the added bracket is there.
    size_t quote = 0;
    bool escaped = false;
    for (size_t at = 1; at < text_.size() - 1;) {
      const size_t start = at;
      const char32_t c = nextCharacter(text_, at);
      // A genuine U+FFFD takes three bytes, so a single byte that reads as one is broken.
      const bool broken = c == 0xFFFD && at - start == 1;
      // A text left open at the end of its line stops at the line break. moveTo counts only the
      // breaks before that, so the error names the text's own line.
      if (broken || (quote && c < 0x20)) return &text_[start];
      if (c == '"' && !escaped) quote = quote ? 0 : start;
      // A backslash that is itself escaped doesn't escape the quote behind it.
      escaped = c == '\\' && !escaped;
    }
    return &text_[quote];
  }

  std::string text_;
  simdjson::ondemand::parser parser_;
  simdjson::ondemand::document walk_;
  const char* place_;
  int32_t line_ = 1;
};

Json::Json() = default;
Json::Json(const Json&) = default;
Json::Json(Json&&) noexcept = default;
Json& Json::operator=(const Json&) = default;
Json& Json::operator=(Json&&) noexcept = default;
Json::~Json() = default;

Json::Json(bool v) : value_(v) {}
Json::Json(int v) : value_(int64_t{v}) {}
Json::Json(int64_t v) : value_(v) {}
Json::Json(double v) : value_(v) {}
Json::Json(const char* v) : value_(std::string(v)) {}
Json::Json(std::string v) : value_(std::move(v)) {}
Json::Json(std::string_view v) : value_(std::string(v)) {}
Json::Json(Array v) : value_(std::move(v)) {}
Json::Json(Members v) : value_(std::move(v)) {}
// Keeps one form per number: 5 is stored as int64_t whichever constructor took it, so isInteger
// holds.
Json::Json(uint64_t v) {
  if (std::in_range<int64_t>(v))
    value_ = static_cast<int64_t>(v);
  else
    value_ = v;
}

Json Json::parse(std::string_view text, std::string* error) { return JsonBuilder(text).build(error); }

std::string Json::dump(bool indented) const {
  std::string text;
  dumpTo(text, indented ? 0 : -1);
  return text;
}

// A negative indent stands for a single line.
void Json::dumpTo(std::string& text, int32_t indent) const {
  // A negative indent is passed down as it is, so nested values stay on the same line.
  const int32_t inner = indent < 0 ? indent : indent + 2;
  const auto newLine = [&](int32_t blanks) {
    if (indent >= 0) text.append("\n").append(blanks, ' ');
  };
  const auto list = [&](const auto& parts, char open, char close, auto dumpPart) {
    text += open;
    for (const auto& part : parts) {
      if (&part != parts.data()) text += ',';
      newLine(inner);
      dumpPart(part);
    }
    if (!parts.empty()) newLine(indent);
    text += close;
  };
  // Doubles go to dumpNumber, since text() rounds them to 15 digits and drops the ".0". Only
  // integers are left for text().
  if (isNull())
    text += "null";
  else if (isBool())
    text += boolean() ? "true" : "false";
  else if (isText())
    dumpText(string(), text);
  else if (isArray())
    list(items(), '[', ']', [&](const Json& item) { item.dumpTo(text, inner); });
  else if (isObject())
    list(members(), '{', '}', [&](const auto& member) {
      dumpText(member.first, text);
      text += indent < 0 ? ":" : ": ";
      member.second.dumpTo(text, inner);
    });
  else if (const auto* value = std::get_if<double>(&value_))
    dumpNumber(*value, text);
  else
    text += this->text();
}

const std::string& Json::string() const {
  return isText() ? std::get<std::string>(value_) : nothing<std::string>();
}
const Json::Array& Json::items() const { return isArray() ? std::get<Array>(value_) : nothing<Array>(); }
const Json::Members& Json::members() const {
  return isObject() ? std::get<Members>(value_) : nothing<Members>();
}

// Bools give True and False here, unlike in dump. boolean() ignores case and so reads both
// spellings.
std::string Json::text() const {
  return std::visit(
      []<class T>(const T& value) -> std::string {
        if constexpr (std::is_arithmetic_v<T> || std::is_same_v<T, std::string>)
          return toText(value);
        else
          return {};
      },
      value_);
}

// The text "0" is true, since only "false" and the empty text are not. Null, arrays and objects
// have the number 0 and so are false.
bool Json::boolean() const {
  if (isText()) return !string().empty() && !equalIgnoringCase(string(), "false");
  return number() != 0;
}

// Converts straight from the stored kind, so integers lose no digits by way of a double.
int64_t Json::int64() const {
  return std::visit([](const auto& value) { return wholeNumber<int64_t>(value); }, value_);
}
uint64_t Json::uint64() const {
  return std::visit([](const auto& value) { return wholeNumber<uint64_t>(value); }, value_);
}

double Json::number() const {
  return std::visit(
      []<class T>(const T& value) -> double {
        if constexpr (std::is_arithmetic_v<T>)
          return static_cast<double>(value);
        else if constexpr (std::is_same_v<T, std::string>)
          return parseNumber(value).value_or(0);
        else
          return 0;
      },
      value_);
}

size_t Json::size() const { return isArray() ? items().size() : members().size(); }

// Gives a part of this tree or the shared null, so a chain like json["a"][3]["b"] needs no checks
// between.
const Json& Json::operator[](size_t index) const {
  return index < items().size() ? items()[index] : nothing<Json>();
}

const Json& Json::operator[](std::string_view key) const {
  const Json* value = find(key);
  return value ? *value : nothing<Json>();
}

// The pointer holds until the members change. For what is no object, each members() call gives the
// same shared empty list, so the iterators belong together.
const Json* Json::find(std::string_view key) const {
  // From the back: where a name stands twice, the later one counts.
  const auto found =
      std::find_if(members().rbegin(), members().rend(), [&](const auto& m) { return m.first == key; });
  return found == members().rend() ? nullptr : &found->second;
}

// `value` is separate from the tree, so it may be copied from this very object, although at() can
// move the members.
Json& Json::set(std::string_view key, Json value) {
  at(key) = std::move(value);
  return *this;
}

// Any other kind is dropped with its content. Adding a member can move the others, which ends
// references to them.
Json& Json::at(std::string_view key) {
  if (!isObject()) value_ = Members{};
  if (const Json* known = find(key)) return *const_cast<Json*>(known);
  return std::get<Members>(value_).emplace_back(key, Json()).second;
}

// Throws when this is no array or the index is past its end.
Json& Json::at(size_t index) { return std::get<Array>(value_).at(index); }

// As with at(key), content of another kind is lost, and growing can move the earlier items.
Json& Json::add(Json value) {
  if (!isArray()) value_ = Array{};
  std::get<Array>(value_).push_back(std::move(value));
  return *this;
}

}  // namespace engine
