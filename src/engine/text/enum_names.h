#pragma once
// One table per enumeration gives the names of its members both ways.
//
//   ENUM(eLANGUAGE, int32_t, KOR = 0, JPN, ENG)               at namespace scope
//   NESTED_ENUM(TYPE, int32_t, Fixed, Panel, Popup)           inside a class
//
// Content, settings keys and tables hold member names, never their numbers, so spelling counts. A member that
// C++ cannot call by its stored name gets that name with ENUM_SPELLING, at namespace scope behind the ENUM:
//
//   ENUM(eContentsPosKind, uint8_t, NONE_ = 0, CHAR, MAX_)
//   ENUM_SPELLING(eContentsPosKind, {eContentsPosKind::NONE_, "_NONE_"}, {eContentsPosKind::MAX_, "_MAX_"})
//
// Where members share a number, its name is that of the first.

#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/base/for_each.h"

namespace engine {

template <class E>
struct EnumEntry {
  E value;
  std::string_view name;
};

// A plain array, since std::array would cost every file that includes an enum some functions for each.
template <class E, size_t N>
struct EnumTable {
  EnumEntry<E> entries[N];
};
template <class E, size_t N>
EnumTable(const EnumEntry<E> (&)[N]) -> EnumTable<E, N>;  // which clang doesn't find by itself

namespace detail {

// Takes the "= 3" out of "(IgnoreAssign<E>)E::Member = 3", which leaves the member's real value.
template <class E>
struct IgnoreAssign {
  E value;
  constexpr explicit IgnoreAssign(E v) : value(v) {}
  template <class T>
  constexpr const IgnoreAssign& operator=(T) const {
    return *this;
  }
};

constexpr std::string_view memberName(std::string_view declaration) {
  return declaration.substr(0, declaration.find_first_of(" ="));
}

}  // namespace detail

template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E* e) {
  engineEnumTable(e);
};

// All members in the order of their declaration.
template <NamedEnum E>
std::span<const EnumEntry<E>> enumEntries() {
  static constexpr auto table = [] {
    auto t = engineEnumTable(static_cast<E*>(nullptr));
    if constexpr (requires(E * e) { engineEnumSpellings(e); })
      for (const EnumEntry<E>& spelling : engineEnumSpellings(static_cast<E*>(nullptr)))
        for (EnumEntry<E>& entry : t.entries)
          if (entry.value == spelling.value) entry.name = spelling.name;
    return t;
  }();
  return table.entries;
}

// The member's name; empty when no member has that value.
template <NamedEnum E>
std::string_view enumMember(E value) {
  for (const EnumEntry<E>& entry : enumEntries<E>())
    if (entry.value == value) return entry.name;
  return {};
}

// The member's name; its decimal number when no member has that value.
template <NamedEnum E>
std::string enumName(E value) {
  const std::string_view name = enumMember(value);
  return name.empty() ? std::to_string(static_cast<std::underlying_type_t<E>>(value)) : std::string(name);
}

// The first member of exactly that name.
template <NamedEnum E>
std::optional<E> enumValue(std::string_view name) {
  for (const EnumEntry<E>& entry : enumEntries<E>())
    if (entry.name == name) return entry.value;
  return std::nullopt;
}

template <NamedEnum E>
E enumValue(std::string_view name, E fallback) {
  return enumValue<E>(name).value_or(fallback);
}

template <class E>
constexpr std::underlying_type_t<E> toNumber(E value) {
  return static_cast<std::underlying_type_t<E>>(value);
}

}  // namespace engine

#define ENGINE_ENUM_ENTRY(Enum, member)                                                       \
  ::engine::EnumEntry<Enum>{((const ::engine::detail::IgnoreAssign<Enum>)Enum::member).value, \
                            ::engine::detail::memberName(#member)},
#define ENGINE_ENUM_TABLE(specifier, Enum, ...)                                               \
  specifier auto engineEnumTable(Enum*) {                                                     \
    return ::engine::EnumTable{{ENGINE_FOR_EACH_WITH(ENGINE_ENUM_ENTRY, Enum, __VA_ARGS__)}}; \
  }

#define ENUM(Enum, Number, ...)             \
  enum class Enum : Number { __VA_ARGS__ }; \
  ENGINE_ENUM_TABLE(constexpr, Enum, __VA_ARGS__)

#define NESTED_ENUM(Enum, Number, ...)      \
  enum class Enum : Number { __VA_ARGS__ }; \
  ENGINE_ENUM_TABLE(friend constexpr, Enum, __VA_ARGS__)

#define ENUM_SPELLING(Enum, ...)                                    \
  constexpr auto engineEnumSpellings(Enum*) {                       \
    return std::to_array<::engine::EnumEntry<Enum>>({__VA_ARGS__}); \
  }
