/*
 * Fills the raw bytes of a table row from a JSON object, each cell at the offset of the column
 * with its name.
 */
#include "support/stored_table.h"

#include <gtest/gtest.h>

#include "../../tools/pack/table_maker.h"
#include "assets/tables/game_table.h"
#include "engine/object/plain_reader.h"

void readStoredRow(const Json& json, const std::vector<TableColumn>& columns, char* row) {
  PlainReader reader;
  for (const auto& [name, cell] : json.members()) {
    const auto column = std::find_if(columns.begin(), columns.end(), [&](auto& c) { return c.name == name; });
    ASSERT_TRUE(column != columns.end()) << name;
    pack::readCell(cell, column->type, row + column->offset, reader);
  }
  // The message is built only when the check fails, so front() isn't reached while the list is
  // empty.
  EXPECT_TRUE(reader.errors.empty()) << reader.errors.front().what;
}

template std::string storedTable<GameTable>(std::string_view text);
