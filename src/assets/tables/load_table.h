#pragma once
// Reads a table from the bundle "system": a file with a list of rows for each of its sheets.

#include <memory>
#include <string_view>

#include "assets/tables/sheet.h"
#include "core/prelude.h"
#include "engine/asset/assets.h"
#include "engine/object/plain_reader.h"

// Null as long as the bundle isn't open. What is wrong in the file is logged, the rest is taken.
template <class Table>
std::shared_ptr<const Table> LoadTable(std::string_view path) {
  const auto* file = assets::load<FileAsset>("system", path);
  if (!file) return nullptr;
  std::string problem;
  const Json json = Json::parse(file->bytes(), &problem);
  if (!problem.empty()) log::error("{0}: {1}", path, problem);
  PlainReader reader;
  auto table = std::make_shared<Table>();
  const auto fill = [&reader]<class Row>(const Json& from, Sheet<Row>& sheet) {
    std::vector<Row> rows;
    readValue(from, rows, reader);
    sheet.fill(std::move(rows));
  };
  Table::visitFields(
      [&](std::string_view name, auto& sheet) {
        if (json.has(name)) fill(json[name], sheet);
      },
      *table);
  for (const ContentError& error : reader.errors) log::error("{0}:{1}: {2}", path, error.line, error.what);
  return table;
}
