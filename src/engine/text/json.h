#pragma once
// A JSON document as a tree that is easy to ask: whatever isn't there reads as a null value, whose text is
// empty and whose number is 0, at any depth. Members keep their order. For the bulk of table rows see
// asset/table.h.

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace engine {

class Json {
 public:
  using Array = std::vector<Json>;
  using Members = std::vector<std::pair<std::string, Json>>;

  // All in json.cpp, so that files that only pass documents on don't compile what a variant needs.
  Json();
  Json(const Json&);
  Json(Json&&) noexcept;
  Json& operator=(const Json&);
  Json& operator=(Json&&) noexcept;
  ~Json();

  Json(bool v);
  Json(int v);
  Json(int64_t v);
  Json(uint64_t v);
  Json(double v);
  Json(const char* v);
  Json(std::string v);
  Json(std::string_view v);
  Json(Array v);
  Json(Members v);
  static Json object() { return Json(Members{}); }
  static Json array() { return Json(Array{}); }

  // Null when the text is no JSON document; `error` then says what is wrong and in which line.
  static Json parse(std::string_view text, std::string* error = nullptr);
  std::string dump(bool indented = false) const;

  bool isNull() const { return value_.index() == 0; }
  bool isBool() const { return std::holds_alternative<bool>(value_); }
  bool isInteger() const { return std::holds_alternative<int64_t>(value_); }  // a whole number in int64
  bool isNumber() const { return value_.index() >= 2 && value_.index() <= 4; }
  bool isText() const { return std::holds_alternative<std::string>(value_); }
  bool isArray() const { return std::holds_alternative<Array>(value_); }
  bool isObject() const { return std::holds_alternative<Members>(value_); }

  // --- Values. Numbers and bools have their text, texts their number where they hold one.
  const std::string& string() const;  // a text's own characters; empty for any other kind
  std::string text() const;
  bool boolean() const;  // true, a number other than 0, or a text other than "" and, in any case, "false"
  int32_t int32() const { return static_cast<int32_t>(int64()); }
  int64_t int64() const;    // saturates
  uint64_t uint64() const;  // exact for ids beyond int64 too; 0 for negative numbers
  double number() const;

  // --- Parts
  size_t size() const;  // of an array or object, else 0
  const Json& operator[](size_t index) const;
  const Json& operator[](std::string_view key) const;
  bool has(std::string_view key) const { return find(key) != nullptr; }
  const Json* find(std::string_view key) const;
  const Array& items() const;      // empty unless an array
  const Members& members() const;  // empty unless an object

  // --- Building. Both give *this.
  Json& set(std::string_view key, Json value);  // adds or replaces; what is no object becomes one
  Json& add(Json value);                        // appends; what is no array becomes one
  Json& at(std::string_view key);               // to change it in place; added as null when it isn't there
  Json& at(size_t index);                       // must be there

  // The line, from 1, where the value stood in the parsed text; 0 for built ones.
  int32_t line() const { return line_; }

 private:
  friend class JsonBuilder;
  void dumpTo(std::string& text, int32_t indent) const;

  // A uint64_t only holds what int64_t cannot.
  std::variant<std::monostate, bool, int64_t, uint64_t, double, std::string, Array, Members> value_;
  int32_t line_ = 0;
};

}  // namespace engine
