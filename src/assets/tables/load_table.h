#pragma once
// Loads a table or a configuration from the bundle "system".
//
// All who load a table share one object. When its bundle is replaced, the next call gives the new table, and
// the old one lives on as long as anybody holds it: whoever keeps rows keeps their table, too.

#include <memory>
#include <string_view>

#include "assets/ResourceMgr.h"
#include "assets/tables/sheet.h"
#include "engine/asset/table.h"
#include "engine/object/plain_reader.h"

template <class Table>
std::shared_ptr<const Table> ReadTable(const TableAsset& stored) {
  auto table = std::make_shared<Table>();
  Table::visitFields(
      [&stored]<class Row, class Key>(std::string_view name, Sheet<Row, Key>& sheet) {
        sheet.fill(stored.rows<Row>(name));
      },
      *table);
  return table;
}

// Null as long as the bundle isn't open.
template <class Table>
std::shared_ptr<const Table> LoadTable(std::string_view path) {
  auto* stored = ResourceMgr::LoadFromAssetBundle<TableAsset>("system", path);
  if (!stored) return nullptr;
  auto table = std::static_pointer_cast<const Table>(stored->made.lock());
  if (!table) stored->made = table = ReadTable<Table>(*stored);
  return table;
}

// The two large ones are compiled once, beside their rows.
struct GameTable;
struct GameClientTable;
extern template std::shared_ptr<const GameTable> LoadTable<GameTable>(std::string_view path);
extern template std::shared_ptr<const GameClientTable> LoadTable<GameClientTable>(std::string_view path);

// The same for the two configurations, whose files hold named values; what they leave out keeps its default.
template <class Configuration>
std::shared_ptr<const Configuration> LoadConfiguration(std::string_view path) {
  const auto* file = ResourceMgr::LoadFromAssetBundle<FileAsset>("system", path);
  if (!file) return nullptr;
  auto configuration = std::make_shared<Configuration>();
  PlainReader reader;
  readFields(Json::parse(file->bytes()), *configuration, reader);
  for (const ContentError& error : reader.errors) log::error("{0}:{1}: {2}", path, error.line, error.what);
  return configuration;
}
