#pragma once
// A table as bundles hold it, from rows that a test writes as {"Weapons": [{"ID": 1}]}.

#include <gtest/gtest.h>

#include "assets/tables/sheet.h"
#include "engine/asset/table.h"
#include "engine/object/plain_reader.h"

template <class Table>
std::string storedTable(std::string_view text) {
  const engine::Json json = engine::Json::parse(text);
  engine::TableWriter writer;
  engine::PlainReader reader;
  Table sample;
  Table::visitFields(
      [&]<class Row, class Key>(std::string_view name, const Sheet<Row, Key>&) {
        std::vector<Row> rows;
        if (json.has(name)) readValue(json[name], rows, reader);
        writer.add(name, rows);
      },
      sample);
  EXPECT_TRUE(reader.errors.empty()) << reader.errors.front().what;
  return writer.bytes();
}
