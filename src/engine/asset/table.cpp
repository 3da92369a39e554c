/*
 * Reads and writes sheets of named, typed columns, stored column by column. Opening splits the
 * bytes into sheets and checks that each column is long enough for its rows; reading then fills
 * the program's row structs from the columns it knows, a block of rows at a time. Numbers lie in
 * planes: the lowest bytes of all rows, then the next higher bytes, and so on. The writer puts out
 * a sheet in the order in which opening takes it, so the two must change together.
 */
#include "engine/asset/table.h"

#include <algorithm>
#include <bit>
#include <cstring>

#include "engine/base/log.h"

namespace engine {

static_assert(std::endian::native == std::endian::little, "stored numbers are read as they are");

REGISTER_ASSET(TableAsset, TableAsset::open)

namespace {

using Type = TableColumn::Type;

// Planes that a column has; a text has those of its length.
size_t planesOf(Type type) { return type == Type::Bool ? 1 : type == Type::Int64 ? 8 : 4; }

// Reads what stands in a file; what reaches over its end reads as nothing and ends all reading.
class Cursor {
 public:
  explicit Cursor(std::string_view bytes) : left_(bytes) {}

  bool atEnd() const { return left_.empty(); }
  // Copied out because a number may stand at any address; zero once reading has failed.
  uint32_t number() {
    uint32_t value = 0;
    const std::string_view bytes = take(sizeof value);
    if (!bytes.empty()) std::memcpy(&value, bytes.data(), sizeof value);
    return value;
  }
  std::string_view text() { return take(number()); }
  // A failure empties left_, so atEnd() becomes true and loops over the cursor stop; failed_ tells
  // this from a proper end.
  std::string_view take(size_t size) {
    if (left_.size() < size) failed_ = true;
    const std::string_view taken = failed_ ? std::string_view() : left_.substr(0, size);
    left_.remove_prefix(failed_ ? left_.size() : size);
    return taken;
  }
  bool failed() const { return failed_; }

 private:
  std::string_view left_;
  bool failed_ = false;
};

// So many rows are read at once that all their columns stay in the processor's cache.
constexpr size_t kBlock = 64;

// A column that the program knows, as far as it was read.
struct Reading {
  Type type;
  size_t offset;  // in the row
  const char* planes;
  // What is left of the texts. Each block takes its share from the front, so blocks must be read
  // in order and once.
  std::string_view texts;
};

// Puts numbers of that many bytes together.
template <class Number>
void join(const char* planes, size_t rows, size_t first, size_t count, Number* to) {
  // With 3 rows holding 1, 258 and 3, the first plane is 1, 2, 3 and the second 0, 1, 0; the
  // middle row gives 2 + (1 << 8) = 258. The cast to uint8_t keeps bytes from 128 up from turning
  // negative and filling the higher bits.
  for (size_t i = 0; i < count; ++i) to[i] = static_cast<uint8_t>(planes[first + i]);
  for (size_t plane = 1; plane < sizeof(Number); ++plane) {
    const char* const bytes = planes + plane * rows + first;
    for (size_t i = 0; i < count; ++i)
      to[i] |= static_cast<Number>(static_cast<uint8_t>(bytes[i])) << (8 * plane);
  }
}

template <class Number>
void readNumbers(const Reading& column, size_t rows, size_t first, size_t count, char* to, size_t rowSize) {
  // Room for one block, so count must not exceed kBlock.
  Number numbers[kBlock];
  join(column.planes, rows, first, count, numbers);
  for (size_t i = 0; i < count; ++i) std::memcpy(to + i * rowSize, &numbers[i], sizeof(Number));
}

void readTexts(Reading& column, size_t rows, size_t first, size_t count, char* to, size_t rowSize) {
  uint32_t sizes[kBlock];
  join(column.planes, rows, first, count, sizes);
  for (size_t i = 0; i < count; ++i) {
    // substr stops at the end, so a length that claims too much gets what is left, and later rows
    // get empty texts.
    const std::string_view text = column.texts.substr(0, sizes[i]);
    column.texts.remove_prefix(text.size());
    // The row must already hold a constructed string here, as it is assigned to.
    std::string& cell = *reinterpret_cast<std::string*>(to + i * rowSize);
    if (cell.size() + text.size() > 0) cell.assign(text);
  }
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
  const std::string_view head = "GTABLE2\n";
  if (!data.bytes.starts_with(head)) return nullptr;
  auto table = std::make_unique<TableAsset>();
  table->data_ = data;
  Cursor cursor(data.bytes.substr(head.size()));
  while (!cursor.atEnd()) {
    // Braces evaluate from left to right, which the file's order needs: name, then row count. The
    // column count follows.
    Sheet sheet{cursor.text(), {}, cursor.number()};
    for (uint32_t i = cursor.number(); i > 0 && !cursor.failed(); --i) {
      const std::string_view name = cursor.text(), type = cursor.take(1);
      // Compared as unsigned, so that bytes from 128 up are refused as well.
      if (type.empty() || static_cast<uint8_t>(type[0]) > static_cast<uint8_t>(Type::Text)) return nullptr;
      const Column column{name, static_cast<Type>(type[0]), cursor.text()};
      // Multiplied in 64 bits, as the row count may be anything up to 32 bits. A text column of 10
      // rows needs at least 40 bytes for its lengths.
      if (column.cells.size() < uint64_t{sheet.count} * planesOf(column.type)) return nullptr;
      sheet.columns.push_back(column);
    }
    if (cursor.failed()) return nullptr;
    // Without columns no stored bytes back the row count, so it is dropped.
    if (sheet.columns.empty()) sheet.count = 0;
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
  // Dividing avoids an overflow: rows of 64 bytes may number 4194304. rowSize must not be zero.
  if (sheet.count <= kMostMemory / rowSize) return true;
  log::error("The sheet {0} is left out: it claims {1} rows", sheet.name, sheet.count);
  return false;
}

// `rows` must have room for sheet.count rows. A column is matched by name and type together;
// fields without a match keep what they held.
void TableAsset::read(const Sheet& sheet, const std::vector<TableColumn>& columns, char* rows,
                      size_t rowSize) {
  std::vector<Reading> readings;
  for (const Column& stored : sheet.columns) {
    const auto same = [&](const TableColumn& c) { return c.name == stored.name && c.type == stored.type; };
    const auto known = std::find_if(columns.begin(), columns.end(), same);
    if (known != columns.end())
      readings.push_back({stored.type, known->offset, stored.cells.data(),
                          stored.cells.substr(sheet.count * planesOf(stored.type))});
  }
  // 130 rows are read as 64, 64 and 2.
  for (size_t first = 0; first < sheet.count; first += kBlock) {
    const size_t count = std::min<size_t>(kBlock, sheet.count - first);
    // By reference, since readTexts moves the column's texts forward.
    for (Reading& column : readings) {
      char* const to = rows + first * rowSize + column.offset;
      if (column.type == Type::Text)
        readTexts(column, sheet.count, first, count, to, rowSize);
      else if (column.type == Type::Int64)
        readNumbers<uint64_t>(column, sheet.count, first, count, to, rowSize);
      else if (column.type == Type::Bool)  // any byte may stand there, but not in a bool
        for (size_t i = 0; i < count; ++i) to[i * rowSize] = column.planes[first + i] != 0;
      else
        readNumbers<uint32_t>(column, sheet.count, first, count, to, rowSize);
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
  append(bytes_, static_cast<uint32_t>(count));
  append(bytes_, static_cast<uint32_t>(columns.size()));
  for (const TableColumn& column : columns) {
    const size_t planes = planesOf(column.type);
    // The planes come first and are filled by index, while the texts are appended behind them.
    std::string cells(count * planes, '\0');
    for (size_t i = 0; i < count; ++i) {
      const char* cell = rows + i * rowSize + column.offset;
      uint32_t size = 0;
      if (column.type == Type::Text) {
        const auto& text = *reinterpret_cast<const std::string*>(cell);
        cells += text;
        size = static_cast<uint32_t>(text.size());
        // From here the length stands in for the text, so it goes into planes like any 32-bit
        // number.
        cell = reinterpret_cast<const char*>(&size);
      }
      // With 3 rows, the second byte of the middle row lands at 1 * 3 + 1 = 4.
      for (size_t plane = 0; plane < planes; ++plane) cells[plane * count + i] = cell[plane];
    }
    appendText(bytes_, column.name);
    // Opening takes a single byte for it, so Type must stay one byte wide.
    append(bytes_, column.type);
    appendText(bytes_, cells);
  }
}

}  // namespace engine
