#include "engine/asset/table.h"

#include <algorithm>
#include <bit>
#include <cstring>
#include <optional>

#include "engine/base/log.h"

namespace engine {

static_assert(std::endian::native == std::endian::little, "stored numbers are read as they are");

REGISTER_ASSET(TableAsset, TableAsset::open)

namespace {

using Type = TableColumn::Type;

// Bytes that a cell takes at least.
size_t sizeOf(Type type) { return type == Type::Bool ? 1 : type == Type::Int64 ? 8 : 4; }

// Reads what stands in a file; what reaches over its end reads as nothing and ends all reading.
class Cursor {
 public:
  explicit Cursor(std::string_view bytes) : at_(bytes.data()), end_(at_ + bytes.size()) {}

  bool atEnd() const { return at_ == end_; }
  size_t left() const { return static_cast<size_t>(end_ - at_); }

  void copy(void* to, size_t size) {
    if (left() < size) return fail();
    std::memcpy(to, at_, size);
    at_ += size;
  }
  uint32_t number() {
    uint32_t value = 0;
    copy(&value, sizeof value);
    return value;
  }
  std::string_view text() { return take(number()); }
  std::string_view take(size_t size) {
    if (left() < size) fail();
    const std::string_view taken(at_, std::min(size, left()));
    at_ += taken.size();
    return taken;
  }
  void fail() {
    at_ = end_;
    failed_ = true;
  }
  bool failed() const { return failed_; }

 private:
  const char* at_;
  const char* end_;
  bool failed_ = false;
};

// A cell, or several numbers that lie side by side both in the file and in the row.
struct Step {
  Type type;
  size_t size;
  size_t offset;  // in the row
};
constexpr size_t kNowhere = ~size_t{0};  // of what the program doesn't know

std::vector<Step> stepsFor(const std::vector<TableColumn>& stored, const std::vector<TableColumn>& known) {
  std::vector<Step> steps;
  for (const TableColumn& column : stored) {
    const auto same = [&](const TableColumn& c) { return c.name == column.name && c.type == column.type; };
    const auto found = std::find_if(known.begin(), known.end(), same);
    const Step step{column.type, sizeOf(column.type), found == known.end() ? kNowhere : found->offset};
    const auto isNumber = [](const Step& s) {
      return s.offset != kNowhere && s.type != Type::Text && s.type != Type::Bool;
    };
    if (!steps.empty() && isNumber(step) && isNumber(steps.back()) &&
        steps.back().offset + steps.back().size == step.offset)
      steps.back().size += step.size;
    else
      steps.push_back(step);
  }
  return steps;
}

template <class T>
void append(std::string& to, const T& value) {
  to.append(reinterpret_cast<const char*>(&value), sizeof value);
}

void appendText(std::string& to, std::string_view text) {
  append(to, static_cast<uint32_t>(text.size()));
  to += text;
}

}  // namespace

std::unique_ptr<Asset> TableAsset::open(const AssetData& data) {
  const std::string_view head = "GTABLE1\n";
  if (!data.bytes.starts_with(head)) return nullptr;
  auto table = std::make_unique<TableAsset>();
  table->data_ = data;
  Cursor cursor(data.bytes.substr(head.size()));
  while (!cursor.atEnd()) {
    Sheet sheet{cursor.text()};
    size_t rowSize = 0;
    for (uint32_t i = cursor.number(); i > 0 && !cursor.failed(); --i) {
      const std::string_view name = cursor.text();
      uint8_t type = 0;
      cursor.copy(&type, 1);
      if (type > static_cast<uint8_t>(Type::Text)) return nullptr;
      sheet.columns.push_back({name, static_cast<Type>(type), 0});
      rowSize += sizeOf(sheet.columns.back().type);
    }
    sheet.count = cursor.number();
    sheet.rows = cursor.take(cursor.number());
    if (cursor.failed() || sheet.count * uint64_t{rowSize} > sheet.rows.size()) return nullptr;
    if (rowSize == 0) sheet.count = 0;
    table->sheets_.push_back(std::move(sheet));
  }
  return table;
}

const TableAsset::Sheet* TableAsset::find(std::string_view sheet) const {
  const auto found =
      std::find_if(sheets_.begin(), sheets_.end(), [&](const Sheet& s) { return s.name == sheet; });
  return found == sheets_.end() ? nullptr : &*found;
}

// Rows that name one small column take hundreds of times as much memory as in the file.
bool TableAsset::fits(const Sheet& sheet, size_t rowSize) {
  constexpr size_t kMostMemory = size_t{256} << 20;
  if (sheet.count <= kMostMemory / rowSize) return true;
  log::error("The sheet {0} is left out: it claims {1} rows", sheet.name, sheet.count);
  return false;
}

void TableAsset::read(const Sheet& sheet, const std::vector<TableColumn>& columns, char* rows,
                      size_t rowSize) {
  const std::vector<Step> steps = stepsFor(sheet.columns, columns);
  Cursor cursor(sheet.rows);
  for (uint32_t i = 0; i < sheet.count; ++i, rows += rowSize)
    for (const Step& step : steps) {
      char* const cell = rows + step.offset;
      const bool isKnown = step.offset != kNowhere;
      if (step.type == Type::Text) {
        const std::string_view text = cursor.text();
        if (isKnown) reinterpret_cast<std::string*>(cell)->assign(text);
      } else if (!isKnown) {
        cursor.take(step.size);
      } else if (step.type == Type::Bool) {
        uint8_t value = 0;  // any byte may stand there, but not in a bool
        cursor.copy(&value, 1);
        *cell = value != 0;
      } else {
        cursor.copy(cell, step.size);
      }
    }
}

void addColumn(std::vector<TableColumn>& columns, std::string_view name, TableColumn::Type type,
               size_t offset) {
  columns.push_back({name, type, offset});
}

void TableWriter::add(std::string_view sheet, const std::vector<TableColumn>& columns, const char* rows,
                      size_t rowSize, size_t count) {
  appendText(bytes_, sheet);
  append(bytes_, static_cast<uint32_t>(columns.size()));
  for (const TableColumn& column : columns) {
    appendText(bytes_, column.name);
    append(bytes_, column.type);
  }
  append(bytes_, static_cast<uint32_t>(count));
  std::string cells;
  for (size_t i = 0; i < count; ++i, rows += rowSize)
    for (const TableColumn& column : columns)
      if (column.type == Type::Text)
        appendText(cells, *reinterpret_cast<const std::string*>(rows + column.offset));
      else
        cells.append(rows + column.offset, sizeOf(column.type));
  appendText(bytes_, cells);
}

}  // namespace engine
