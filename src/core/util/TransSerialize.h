#pragma once
// TransSerialize: a list of records as bytes or Base64 text, for saves on the device.
//
//   struct LocalSaveInfo {
//     static constexpr std::string_view kStoredName = "UIFigureRoomSaveLoadPanel+LocalSaveInfo";
//     int32_t figureTableId = 0;
//     std::vector<uint8_t> detailArray;
//     FIELDS(figureTableId, detailArray)
//   };
//
// The bytes follow MS-NRBF, which describes classes, fields and values of any object graph. Only this one
// shape of it is written and read: a list of records whose fields are 32-bit numbers and byte arrays. Reading
// builds nothing that the text names; a text of another shape, or a damaged one, gives none.

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/object/fields.h"

namespace TransSerialize {

using ByteArray = std::vector<uint8_t>;

namespace detail {
using Value = std::variant<int32_t, ByteArray>;
using Record = std::vector<Value>;
struct Shape {
  std::string_view recordName;
  std::vector<std::string_view> fieldNames;
  Record empty;  // tells the fields' types
};

std::string write(const Shape& shape, const std::vector<Record>& records);
std::optional<std::vector<Record>> read(const Shape& shape, std::string_view bytes);
std::string toBase64(std::string_view bytes);
std::optional<std::string> fromBase64(std::string_view text);

template <engine::HasFields T>
Record toRecord(const T& object) {
  Record record;
  T::visitFields([&](std::string_view, const auto& field) { record.emplace_back(field); }, object);
  return record;
}

template <engine::HasFields T>
Shape shapeOf() {
  const T sample{};
  Shape shape{T::kStoredName, {}, toRecord(sample)};
  T::visitFields([&](std::string_view name, const auto&) { shape.fieldNames.push_back(name); }, sample);
  return shape;
}
}  // namespace detail

template <engine::HasFields T>
std::string ObjectToByteArraySerialize(const std::vector<T>& list) {
  std::vector<detail::Record> records;
  for (const T& object : list) records.push_back(detail::toRecord(object));
  return detail::write(detail::shapeOf<T>(), records);
}

template <engine::HasFields T>
std::string ObjectToStringSerialize(const std::vector<T>& list) {
  return detail::toBase64(ObjectToByteArraySerialize(list));
}

// No bytes are an empty list.
template <engine::HasFields T>
std::optional<std::vector<T>> DeserializeBytes(std::string_view bytes) {
  if (bytes.empty()) return std::vector<T>();
  const auto records = detail::read(detail::shapeOf<T>(), bytes);
  if (!records) return std::nullopt;
  std::vector<T> list(records->size());
  for (size_t i = 0; i < list.size(); ++i) {
    auto value = (*records)[i].begin();
    T::visitFields(
        [&](std::string_view, auto& field) { field = std::get<std::decay_t<decltype(field)>>(*value++); },
        list[i]);
  }
  return list;
}

template <engine::HasFields T>
std::optional<std::vector<T>> Deserialize(std::string_view text) {
  const auto bytes = detail::fromBase64(text);
  return bytes ? DeserializeBytes<T>(*bytes) : std::nullopt;
}

}  // namespace TransSerialize
