#pragma once
// A table as bundles hold it, from rows that a test writes as {"Weapons": [{"ID": 1}]}.

#include "assets/tables/sheet.h"
#include "engine/asset/table.h"
#include "engine/text/json.h"

// Every column must be known and hold a value of its type.
void readStoredRow(const engine::Json& json, const std::vector<engine::TableColumn>& columns, char* row);

template <class Table>
std::string storedTable(std::string_view text) {
  const engine::Json json = engine::Json::parse(text);
  engine::TableWriter writer;
  Table sample;
  Table::visitFields(
      [&]<class Row, class Key>(std::string_view name, const Sheet<Row, Key>&) {
        std::vector<Row> rows(json[name].size());
        for (size_t i = 0; i < rows.size(); ++i)
          readStoredRow(json[name][i], engine::tableColumns<Row>(), reinterpret_cast<char*>(&rows[i]));
        writer.add(name, rows);
      },
      sample);
  return writer.bytes();
}

struct GameTable;  // the largest by far, compiled once
extern template std::string storedTable<GameTable>(std::string_view text);
