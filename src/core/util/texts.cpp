/*
 * Cuts up texts and paths, and reads numbers from text and JSON. The cutters return the whole text
 * when the mark they look for isn't there. The parsers report bad input and leave the choice to
 * the caller; the readers of JSON numbers choose through `needed`, which warns and takes 0.
 */
#include "core/util/texts.h"

#include <cmath>

namespace Utility {

namespace {

template <class T>
T needed(const std::optional<T>& value, std::string_view key, std::string_view text) {
  if (!value) log::warn("{0} should be a number, not \"{1}\"", key, text);
  return value.value_or(T{});
}

}  // namespace

std::vector<int32_t> SplitToInts(std::string_view str) {
  std::vector<int32_t> numbers;
  // "3,x,5" gives 3 and 5: numbers behind a bad part move up, so an index needn't match the
  // column's.
  for (const std::string& part : split(str, ','))
    if (const auto number = parseInt32(part)) numbers.push_back(*number);
  return numbers;
}

// Without a slash, npos + 1 wraps to 0 and the whole path comes back; a slash at the end gives an
// empty name.
std::string GetNameFromPath(std::string_view path) { return std::string(path.substr(path.rfind('/') + 1)); }
std::string GetFolderFromPath(std::string_view path) { return std::string(path.substr(0, path.find('/'))); }
std::string GetStringFirstIndexOf(std::string_view str, char value) {
  return std::string(str.substr(0, str.rfind(value)));
}
std::string GetStringLastIndexOf(std::string_view str, char value) {
  return std::string(str.substr(str.rfind(value) + 1));
}
// Without a dot, rfind gives npos and the smaller size leaves the text unchanged.
void DeleteExt(std::string& str) { str.resize(std::min(str.rfind('.'), str.size())); }

std::string GetFullName(const SceneObject* go) {
  if (!go) return {};
  return go->parent() ? GetFullName(go->parent()) + "/" + go->name : go->name;
}

std::optional<float> SafeParse(std::string_view text) {
  const auto number = parseNumber(text);
  return number ? std::optional(static_cast<float>(*number)) : std::nullopt;
}

bool SafeTryParse(std::string_view text, float& value) {
  const auto number = SafeParse(text);
  if (number) value = *number;
  return number.has_value();
}

std::optional<int32_t> SafeIntParse(std::string_view text) { return parseInt32(text); }

bool SafeTryIntParse(std::string_view text, int32_t& value) {
  const auto number = parseNumber(text);
  // 5.5 fails the test for fractions; a number too large for int32_t differs from its converted
  // self. `value` is written only on success.
  if (!number || std::trunc(*number) != *number || toInt(*number) != *number) return false;
  value = toInt(*number);
  return true;
}

std::string GetJsonValue(const Json& data, std::string_view key, const char* defaultValue) {
  const Json& value = data[key];
  return value.isNull() ? defaultValue : value.text();
}
int32_t GetJsonValue(const Json& data, std::string_view key, int32_t defaultValue) {
  const Json& value = data[key];
  // The default replaces a missing value, not a bad one: "abc" with a default of 5 gives 0.
  return value.isNull() ? defaultValue : needed(SafeIntParse(value.text()), key, value.text());
}
float GetJsonValue(const Json& data, std::string_view key, float defaultValue) {
  const Json& value = data[key];
  return value.isNull() ? defaultValue : needed(SafeParse(value.text()), key, value.text());
}

}  // namespace Utility
