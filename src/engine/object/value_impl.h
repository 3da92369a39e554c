/*
 * Turns content into typed values and describes field types for callers that don't know them.
 * readValue picks its branch from the type at compile time and calls itself for list items, while
 * readFields and readValue call each other for nested records. valueType wraps readValue and
 * copyValue behind untyped pointers, so that any field can be handled alike. Failures go to the
 * ContentReader, and reading goes on with the next field or entry.
 */
#pragma once
// The templates behind value.h.

#include "engine/object/value.h"
#include "engine/text/format.h"

namespace engine {

// The kind word of an asset class is its member kAssetKind; a component class has staticClass().
namespace detail {
template <class T>
concept AssetClass = requires {
  T::kAssetKind;
};
template <class T>
concept NumberVector =
    std::is_same_v<T, Vec2> || std::is_same_v<T, Vec3> || std::is_same_v<T, Vec4> || std::is_same_v<T, Rect>;
}  // namespace detail

template <HasFields T>
void readFields(const Json& json, T& to, ContentReader& reader) {
  if (!json.isObject()) return reader.fail(json, "should be an object of named fields");
  for (const auto& [key, value] : json.members()) {
    bool known = false;
    T::visitFields(
        [&, &key = key, &value = value](std::string_view name, auto& field) {
          if (name != key || known) return;
          known = true;
          readValue(value, field, reader);
        },
        to);
    if (!known) reader.fail(value, fillIn("unknown field \"{0}\"", key));
  }
}

template <class T>
void readValue(const Json& json, T& to, ContentReader& reader) {
  // bool must come before the integer branch, as is_integral holds for it as well.
  if constexpr (std::is_same_v<T, bool>) {
    if (!json.isBool()) return reader.fail(json, "should be true or false");
    to = json.boolean();
  } else if constexpr (NamedEnum<T>) {
    const auto value = enumValue<T>(json.string());
    if (!json.isText() || !value) return reader.fail(json, fillIn("unknown name \"{0}\"", json.text()));
    to = *value;
  } else if constexpr (std::is_integral_v<T>) {
    // The range test comes before the cast, so 300 for an 8-bit unsigned field is refused and not
    // wrapped to 44.
    if (!json.isInteger() || !std::in_range<T>(json.int64()))
      return reader.fail(json, "should be a whole number in range");
    to = static_cast<T>(json.int64());
  } else if constexpr (std::is_floating_point_v<T>) {
    if (!json.isNumber()) return reader.fail(json, "should be a number");
    to = static_cast<T>(json.number());
  } else if constexpr (std::is_same_v<T, std::string>) {
    if (!json.isText()) return reader.fail(json, "should be a text");
    to = json.string();
  } else if constexpr (std::is_same_v<T, Color>) {
    if (!readColor(json, to)) reader.fail(json, "should be a colour such as \"#FF8800\" or \"#FF880080\"");
  } else if constexpr (detail::NumberVector<T>) {
    // The floats must lie side by side from x on: a Vec3 has 12 / 4 = 3 of them, so three numbers
    // are wanted.
    if (!readNumbers(json, &to.x, sizeof(T) / sizeof(float)))
      reader.fail(json, "should be a list of numbers");
  } else if constexpr (detail::IsRef<T>::value) {
    using Target = typename detail::IsRef<T>::Target;
    if (json.isNull()) {
      to = nullptr;
    } else if constexpr (detail::AssetClass<Target>) {
      // The cast isn't checked, so the reader must return an asset of the kind asked for, or null.
      to = static_cast<Target*>(reader.asset(json, Target::kAssetKind));
    } else if constexpr (std::is_same_v<Target, SceneObject>) {
      to = reader.object(json);
    } else {
      to = static_cast<Target*>(reader.component(json, Target::staticClass()));
    }
  } else if constexpr (detail::IsEvent<T>::value) {
    // Content binds handlers without arguments, so they are read into an Event<> first and then
    // added to one that may pass some.
    Event<> handlers;
    readHandlers(json, handlers, reader);
    for (const auto& handler : handlers.handlers()) to.add(handler);
  } else if constexpr (detail::IsList<T>::value) {
    if (!json.isArray()) return reader.fail(json, "should be a list");
    // A vector takes the length of the content, and records already in it keep the fields that
    // their entries leave out. An array of 4 given 2 entries keeps its last two.
    if constexpr (detail::IsList<T>::kGrows)
      to.resize(json.size());
    else if (json.size() > to.size())
      return reader.fail(json, "has too many entries");
    for (size_t i = 0; i < json.size(); ++i) readValue(json[i], to[i], reader);
  } else if constexpr (HasFields<T>) {
    readFields(json, to, reader);
  } else {
    static_assert(sizeof(T) == 0,
                  "content has no form for this type: give it FIELDS, or ENUM for an enumeration");
  }
}

template <class T>
const ValueType& valueType() {
  // Made once at the first call and kept, so that pointers to it, as in `element` and `fields`,
  // stay good. A type must not contain itself through lists or records, because its own
  // initialisation would be entered again.
  static const ValueType type = [] {
    using Kind = ValueType::Kind;
    ValueType t;
    t.read = [](const Json& json, void* value, ContentReader& reader) {
      readValue(json, *static_cast<T*>(value), reader);
    };
    t.copy = [](const void* from, void* to, const TreeCopy& copy) {
      copyValue(*static_cast<const T*>(from), *static_cast<T*>(to), copy);
    };
    if constexpr (std::is_same_v<T, bool>)
      t.kind = Kind::Bool;
    else if constexpr (std::is_enum_v<T>)
      t.kind = Kind::Enum;
    else if constexpr (std::is_integral_v<T>)
      t.kind = Kind::Integer;
    else if constexpr (std::is_floating_point_v<T>)
      t.kind = Kind::Number;
    else if constexpr (std::is_same_v<T, std::string>)
      t.kind = Kind::Text;
    else if constexpr (std::is_same_v<T, Color>)
      t.kind = Kind::Color;
    else if constexpr (detail::NumberVector<T>)
      t.kind = Kind::Vector;
    else if constexpr (detail::IsEvent<T>::value) {
      t.kind = Kind::Handlers;
      t.handlers = [](const void* event) {
        std::vector<BoundOperation> bound;
        // Empty callbacks are left out, so the result can be shorter than the event's list.
        for (const auto& handler : static_cast<const T*>(event)->handlers())
          if (handler) bound.push_back({handler.owner(), handler.key()});
        return bound;
      };
    } else if constexpr (detail::IsRef<T>::value) {
      using Target = typename detail::IsRef<T>::Target;
      t.referenced = [](const void* value) -> Object* { return static_cast<const T*>(value)->get(); };
      if constexpr (detail::AssetClass<Target>) {
        t.kind = Kind::Asset;
        t.assetKind = Target::kAssetKind;
      } else if constexpr (std::is_same_v<Target, SceneObject>) {
        t.kind = Kind::Object;
      } else {
        t.kind = Kind::Component;
        t.componentClass = &Target::staticClass;
      }
    } else if constexpr (detail::IsList<T>::value) {
      t.kind = Kind::List;
      t.element = &valueType<typename detail::IsList<T>::Item>();
      t.listSize = [](const void* list) { return static_cast<const T*>(list)->size(); };
      // The index must be below listSize(), as it isn't checked.
      t.listItem = [](const void* list, size_t i) -> const void* {
        return &(*static_cast<const T*>(list))[i];
      };
    } else if constexpr (HasFields<T>) {
      t.kind = Kind::Record;
      // The sample exists only to walk the fields by name and type, which is why a record must
      // have a default constructor.
      T sample;
      T::visitFields(
          [&t](std::string_view name, auto& field) {
            t.fields.emplace_back(name, &valueType<std::remove_reference_t<decltype(field)>>());
          },
          sample);
    }
    return t;
  }();
  return type;
}

}  // namespace engine
