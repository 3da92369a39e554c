#pragma once
// Utility: texts, paths, the parsing of numbers and names, and values of JSON files.
//
// Table columns hold numbers and member names as text. What can't be parsed gives none: a caller that needs a
// value in any case logs it and takes 0.

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/enums/animation.h"
#include "core/enums/battle.h"
#include "core/prelude.h"
#include "engine/text/json.h"

// The battle's own. Their readers below are complete wherever these are.
class Unit;
enum class eActionCommand : int32_t;
enum class eStageClearCondition : int32_t;

namespace Utility {

// --- Texts and paths
template <class... Texts>
std::string AppendString(const Texts&... texts) {
  std::string all;
  (all.append(std::string_view(texts)), ...);
  return all;
}
inline std::vector<std::string> Split(std::string_view str, char32_t token) { return split(str, token); }

std::vector<int32_t> SplitToInts(std::string_view str);  // between commas; what is no number is left out

std::string GetNameFromPath(std::string_view path);                   // "a/b/c" gives "c"
std::string GetFolderFromPath(std::string_view path);                 // "a/b/c" gives "a"
std::string GetStringFirstIndexOf(std::string_view str, char value);  // all before the last one
std::string GetStringLastIndexOf(std::string_view str, char value);   // all behind the last one
void DeleteExt(std::string& str);
std::string GetFullName(const SceneObject* go);  // with its parents: "Root/Panel/Title"

// --- Numbers. A point is the decimal mark everywhere.
std::optional<float> SafeParse(std::string_view text);
bool SafeTryParse(std::string_view text, float& value);
std::optional<int32_t> SafeIntParse(std::string_view text);
bool SafeTryIntParse(std::string_view text, int32_t& value);  // "5.0" and "1e3" are whole numbers too

// --- Enumerations
// The member of exactly that name, else the one of number 0.
template <NamedEnum E>
E GetEnumByString(std::string_view str) {
  return enumValue<E>(str, E{});
}
// A member's name or a decimal number.
template <class E>
std::optional<E> ParseEnum(std::string_view str) {
  if (const auto member = enumValue<E>(str)) return member;
  if (const auto number = parseInt32(str)) return static_cast<E>(*number);
  return std::nullopt;
}
inline std::optional<eAnimation> GetAnimationByString(std::string_view str) {
  return ParseEnum<eAnimation>(str);
}
inline std::optional<eFaceAnimation> GetFaceAnimationByString(std::string_view str) {
  return ParseEnum<eFaceAnimation>(str);
}
inline std::optional<eCompareType> GetCompareTypeByString(std::string_view str) {
  return ParseEnum<eCompareType>(str);
}
template <class E = eActionCommand>
std::optional<E> GetActionCommandByString(std::string_view str) {
  return ParseEnum<E>(str);
}
template <class E = eStageClearCondition>
std::optional<E> GetStageClearConditionByString(std::string_view str) {
  return ParseEnum<E>(str);
}
template <class U = Unit>
auto GetBipedIKByString(std::string_view str) {
  return ParseEnum<typename U::eBipedIK>(str);
}

// --- JSON. A value that isn't there reads as null, or as the default.
inline const Json& GetJsonDataOrNull(const Json& data, std::string_view key) { return data[key]; }
std::string GetJsonValue(const Json& data, std::string_view key, const char* defaultValue);
int32_t GetJsonValue(const Json& data, std::string_view key, int32_t defaultValue);
float GetJsonValue(const Json& data, std::string_view key, float defaultValue);

}  // namespace Utility
