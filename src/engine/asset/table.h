#pragma once
// Tables: thousands of rows of plain values, stored so that they load faster than any text.
//
// A row class is a struct with FIELDS of bool, int32_t, int64_t, float and std::string. A stored sheet names
// its columns, so a program whose class has others than the packer's reads what both know and keeps the rest
// of its rows as they are made.
//
// File: the 8 bytes "GTABLE2\n"; then every sheet: name, number of rows, number of columns, and of each its
// name, its type and its cells. Names and cells stand behind their 32-bit length; numbers are little-endian.
// Most cells are small numbers, so that those of a column lie in planes: the first bytes of all its numbers,
// then the second ones. That packs to two thirds and unpacks twice as fast. Texts are their lengths and then
// their characters.

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/asset/asset.h"
#include "engine/object/fields.h"

namespace engine {

struct TableColumn {
  enum class Type : uint8_t { Bool, Int32, Int64, Float, Text };
  std::string_view name;
  Type type;
  size_t offset;  // in the row
};

template <class T>
constexpr TableColumn::Type tableColumnType() {
  using enum TableColumn::Type;
  if constexpr (std::is_same_v<T, bool>) return Bool;
  if constexpr (std::is_same_v<T, int32_t>) return Int32;
  if constexpr (std::is_same_v<T, int64_t>) return Int64;
  if constexpr (std::is_same_v<T, float>) return Float;
  if constexpr (std::is_same_v<T, std::string>) return Text;
}

// No inlining: there are thousands of columns.
void addColumn(std::vector<TableColumn>& columns, std::string_view name, TableColumn::Type type,
               size_t offset);

template <class Row>
const std::vector<TableColumn>& tableColumns() {
  static const std::vector<TableColumn> columns = [] {
    std::vector<TableColumn> all;
    const Row row;
    Row::visitFields(
        [&]<class T>(std::string_view name, const T& field) {
          const auto offset = reinterpret_cast<const char*>(&field) - reinterpret_cast<const char*>(&row);
          addColumn(all, name, tableColumnType<T>(), static_cast<size_t>(offset));
        },
        row);
    return all;
  }();
  return columns;
}

class TableAsset final : public Asset {
 public:
  static constexpr std::string_view kAssetKind = "table";
  static std::unique_ptr<Asset> open(const AssetData& data);  // null when its sheets can't be told apart

  template <class Row>
  std::vector<Row> rows(
      std::string_view sheet) const {  // none when there is no such sheet, or none that fits into memory
    const Sheet* stored = find(sheet);
    if (stored && !fits(*stored, sizeof(Row))) stored = nullptr;
    std::vector<Row> all(stored ? stored->count : 0);
    if (stored) read(*stored, tableColumns<Row>(), reinterpret_cast<char*>(all.data()), sizeof(Row));
    return all;
  }

  // What a reader made of all the sheets, for the next one who wants the same as long as it is in use.
  std::weak_ptr<const void> made;

 private:
  struct Column {
    std::string_view name;
    TableColumn::Type type;
    std::string_view cells;
  };
  struct Sheet {
    std::string_view name;
    std::vector<Column> columns;
    uint32_t count = 0;  // of its rows
  };
  const Sheet* find(std::string_view sheet) const;
  static bool fits(const Sheet& sheet, size_t rowSize);  // else with a line in the log
  static void read(const Sheet& sheet, const std::vector<TableColumn>& columns, char* rows, size_t rowSize);

  AssetData data_;
  std::vector<Sheet> sheets_;
};

class TableWriter {
 public:
  template <class Row>
  void add(std::string_view sheet, const std::vector<Row>& rows) {
    add(sheet, tableColumns<Row>(), reinterpret_cast<const char*>(rows.data()), sizeof(Row), rows.size());
  }
  const std::string& bytes() const { return bytes_; }

 private:
  void add(std::string_view sheet, const std::vector<TableColumn>& columns, const char* rows, size_t rowSize,
           size_t count);

  std::string bytes_ = "GTABLE2\n";
};

}  // namespace engine
