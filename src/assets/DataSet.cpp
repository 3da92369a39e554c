/*
 * Collects rows of texts into tables and writes them as JSON by hand. AddRow() finds or makes the
 * table, then its columns, then adds the row; Convert() walks tables, rows and columns in the
 * order they were added, so the output follows the calls and not the sorted map of a row.
 */
#include "assets/DataSet.h"

#include <algorithm>

#include "engine/text/json.h"

using engine::Json;

void DataTable::AddColumn(std::string_view name) {
  if (std::none_of(Columns.begin(), Columns.end(),
                   [name](const DataColumn& c) { return c.ColumnName == name; }))
    Columns.push_back({std::string(name)});
}

void ConvertDataSetToJson::AddRow(DataSet& set, std::string_view table,
                                  const std::vector<std::string>& namesAndValues) {
  auto found = std::find_if(set.Tables.begin(), set.Tables.end(),
                            [table](const DataTable& t) { return t.TableName == table; });
  if (found == set.Tables.end())
    found = set.Tables.insert(found, {.TableName = std::string(table), .bSingle = true});
  DataRow row = DataTable::NewRow();
  // Names stand at even places with their values behind them; a last name without a value would be
  // left out.
  for (size_t i = 0; i + 1 < namesAndValues.size(); i += 2) {
    found->AddColumn(namesAndValues[i]);
    row.Datas[namesAndValues[i]] = namesAndValues[i + 1];
  }
  found->Rows.push_back(std::move(row));
}

// A cell that a row lacks is an empty text.
static std::string rowText(const DataTable& table, const DataRow& row) {
  std::string text;
  for (const DataColumn& column : table.Columns) {
    const auto cell = row.Datas.find(column.ColumnName);
    // The text is empty just before the first column, so the commas stand between cells.
    if (!text.empty()) text += ',';
    text += Json(column.ColumnName).dump() + ":";
    text += Json(cell == row.Datas.end() ? std::string() : cell->second).dump();
  }
  return text;
}

std::string ConvertDataSetToJson::Convert(const DataSet& set) {
  const bool hasNames = set.Tables.size() != 1;
  std::string text = "{ ";
  for (const DataTable& table : set.Tables) {
    if (&table != set.Tables.data()) text += ',';
    // Two tables give { "A":{"x":"1"},"B":{"y":"2"}}. A table on its own has no name, and its row
    // uses the outer braces as its own.
    if (hasNames) text += Json(table.TableName).dump() + ":";
    if (!table.bSingle) text += '[';
    for (const DataRow& row : table.Rows) {
      if (&row != table.Rows.data()) text += ',';
      text += hasNames ? "{" + rowText(table, row) + "}" : rowText(table, row);
    }
    if (!table.bSingle) text += ']';
    if (table.Rows.empty()) text += "{ }";
  }
  return text + "}";
}
