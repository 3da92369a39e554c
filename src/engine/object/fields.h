#pragma once
// One field list per class serves loading, copying and saving.
//
//   struct MainTabItem {
//     Ref<Button> kBtn;
//     int32_t kUnlockStage = 0;
//     FIELDS(kBtn, kUnlockStage, (Tutorial), (width_, "width"))
//   };
//
// In brackets a field takes another name in stored data: the one behind it, or else its own with an
// underscore in front, as many stored names have it where C++ can't. Fields appear in the listed order, which
// is the order of table columns and records too.

#include <string_view>

#include "engine/base/for_each.h"

// 1 for something in brackets, else 0.
#define ENGINE_IS_PAIR(x) ENGINE_IS_PAIR_SECOND(ENGINE_IS_PAIR_PROBE x, 0, 0)
#define ENGINE_IS_PAIR_PROBE(...) ~, 1
#define ENGINE_IS_PAIR_SECOND(...) ENGINE_IS_PAIR_SECOND_OF(__VA_ARGS__)
#define ENGINE_IS_PAIR_SECOND_OF(a, b, ...) b

#define ENGINE_JOIN(a, b) ENGINE_JOIN_NOW(a, b)
#define ENGINE_JOIN_NOW(a, b) a##b

#define ENGINE_FIELD(x) ENGINE_JOIN(ENGINE_FIELD_, ENGINE_IS_PAIR(x))(x)
#define ENGINE_FIELD_0(name) visitor(std::string_view(#name), objects.name...);
#define ENGINE_FIELD_1(pair) ENGINE_FIELD_NAMED pair
#define ENGINE_FIELD_NAMED(name, ...) \
  visitor(std::string_view(ENGINE_JOIN(ENGINE_STORED, __VA_OPT__(_AS))(name, __VA_ARGS__)), objects.name...);
#define ENGINE_STORED(name, ...) "_" #name
#define ENGINE_STORED_AS(name, text) text

// visitFields(visitor, a, b, ...) calls visitor("name", a.name, b.name, ...) for every field.
// Classes without a list have that of their base, and its OwnFields tells.
#define FIELDS(...)                                                 \
  struct OwnFields {};                                              \
  template <class Visitor, class... Objects>                        \
  static void visitFields(Visitor&& visitor, Objects&... objects) { \
    ENGINE_FOR_EACH(ENGINE_FIELD, __VA_ARGS__)                      \
  }

namespace engine::detail {
struct IgnoreFields {
  template <class... Fields>
  void operator()(std::string_view, Fields&...) const {}
};
}  // namespace engine::detail

namespace engine {
template <class T>
concept HasFields = requires(T& object) {
  T::visitFields(detail::IgnoreFields{}, object);
};
}  // namespace engine
