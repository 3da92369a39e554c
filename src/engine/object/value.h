#pragma once
// How a field's value is read from content and copied with the tree that it lies in.
//
// Works for numbers, texts, named enums, vectors, colours, lists, arrays, records with FIELDS, references to
// objects, components and assets, and bound operations. Content names a reference by its path from the object
// that holds it ("Root/Title", "../Back", "." for itself, "/Root" from the top of the file), an asset or a
// template by "bundle:Name", and an operation by its name, see readHandlers.

#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <tuple>
#include <vector>

#include "engine/math/math.h"
#include "engine/object/callback.h"
#include "engine/object/fields.h"
#include "engine/object/ref.h"
#include "engine/text/enum_names.h"
#include "engine/text/json.h"

namespace engine {

class Asset;
class ClassInfo;
class Component;
class SceneObject;
class ContentReader;

// The copying of one tree: every reference into it is pointed at the copy.
class TreeCopy {
 public:
  static Object* of(Object* original) { return original && original->twin_ ? original->twin_ : original; }

 private:
  friend class Lifecycle;
  static void pair(Object& original, Object* copy) { original.twin_ = copy; }
};

// Whom a handler calls; functions without a name have no key.
struct BoundOperation {
  Object* owner;
  OperationKey key;
};

// What kind of value a field holds, for those who must treat any field alike: the loader, the packer, the
// scripted player.
struct ValueType {
  enum class Kind {
    Bool,
    Integer,
    Number,
    Text,
    Enum,
    Vector,
    Color,
    Object,
    Component,
    Asset,
    List,
    Record,
    Handlers,
    Other
  };
  Kind kind = Kind::Other;
  const ClassInfo& (*componentClass)() = nullptr;  // of a Component
  std::string_view assetKind;                      // of an Asset
  const ValueType* element = nullptr;              // of a List
  void (*read)(const Json&, void* value, ContentReader&) = nullptr;
  void (*copy)(const void* from, void* to, const TreeCopy&) = nullptr;
  size_t (*listSize)(const void* list) = nullptr;
  const void* (*listItem)(const void* list, size_t index) = nullptr;
  Object* (*referenced)(const void* value) = nullptr;                    // of an Object, Component or Asset
  std::vector<BoundOperation> (*handlers)(const void* event) = nullptr;  // of Handlers
  // The named values of a Record.
  std::vector<std::pair<std::string_view, const ValueType*>> fields;
};

namespace detail {
template <class T>
struct IsRef : std::false_type {};
template <class T>
struct IsRef<Ref<T>> : std::true_type {
  using Target = T;
};
template <class T>
struct IsList : std::false_type {};
template <class T>
struct IsList<std::vector<T>> : std::true_type {
  using Item = T;
  static constexpr bool kGrows = true;
};
template <class T, size_t N>
struct IsList<std::array<T, N>> : std::true_type {
  using Item = T;
  static constexpr bool kGrows = false;
};
template <class T>
struct IsCallback : std::false_type {};
template <class S>
struct IsCallback<Callback<S>> : std::true_type {};
template <class T>
struct IsEvent : std::false_type {};
template <class... A>
struct IsEvent<Event<A...>> : std::true_type {};
template <class T>
struct IsTuple : std::false_type {};
template <class... A>
struct IsTuple<std::tuple<A...>> : std::true_type {};
}  // namespace detail

template <class T>
void copyValue(const T& from, T& to, const TreeCopy& copy) {
  if constexpr (detail::IsRef<T>::value) {
    using Target = typename detail::IsRef<T>::Target;
    if constexpr (std::is_same_v<Target, Object>)
      to = TreeCopy::of(from.get());
    else
      to = static_cast<Target*>(TreeCopy::of(from.get()));
  } else if constexpr (detail::IsList<T>::value) {
    if constexpr (detail::IsList<T>::kGrows) to.resize(from.size());
    for (size_t i = 0; i < from.size(); ++i) copyValue(from[i], to[i], copy);
  } else if constexpr (detail::IsCallback<T>::value) {
    to = from.copiedWith(copy);
  } else if constexpr (detail::IsEvent<T>::value) {
    to.clear();
    for (const auto& handler : from.handlers()) to.add(handler.copiedWith(copy));
  } else if constexpr (detail::IsTuple<T>::value) {
    [&]<size_t... I>(std::index_sequence<I...>) {
      (copyValue(std::get<I>(from), std::get<I>(to), copy), ...);
    }
    (std::make_index_sequence<std::tuple_size_v<T>>{});
  } else if constexpr (HasFields<T>) {
    T::visitFields([&](std::string_view, const auto& a, auto& b) { copyValue(a, b, copy); }, from, to);
  } else {
    to = from;
  }
}

// The constant argument that content binds to an operation.
using OperationArgument = std::variant<std::monostate, int64_t, double, std::string, Ref<SceneObject>>;

// Reads the fields of one content file. Errors are collected with their line; reading goes on with what is
// sound.
class ContentReader {
 public:
  virtual ~ContentReader() = default;
  virtual SceneObject* object(const Json& path) = 0;
  virtual Component* component(const Json& path, const ClassInfo& wanted) = 0;
  virtual Asset* asset(const Json& name, std::string_view kind) = 0;
  // "OnClick_Start" | {"operation": "OnClickTab", "argument": 2, "target": "../Tabs"}. Without a target the
  // operation is that of the nearest component, from the object upward, that has one of that name.
  virtual Callback<void()> handler(const Json& binding) = 0;
  virtual void fail(const Json& where, const std::string& what) = 0;
};

// The named fields of a record or component; unknown names fail, missing ones keep their value.
template <HasFields T>
void readFields(const Json& json, T& to, ContentReader& reader);

template <class T>
void readValue(const Json& json, T& to, ContentReader& reader);

void readHandlers(const Json& json, Event<>& to, ContentReader& reader);
bool readColor(const Json& json, Color& to);                  // "#RRGGBB", "#RRGGBBAA"
bool readNumbers(const Json& json, float* to, size_t count);  // [x, y, ...]

template <class T>
const ValueType& valueType();

}  // namespace engine

#include "engine/object/value_impl.h"
