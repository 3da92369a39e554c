#pragma once
// Tables whose rows a test changes while the program runs.

#include <memory>

#include "assets/tables/sheet.h"

// The account's records name rows of the first one, which has to stay as it is.
template <class Table>
std::shared_ptr<Table> CopyOf(const Table& table) {
  auto copy = std::make_shared<Table>();
  Table::visitFields([](std::string_view, const auto& from, auto& to) { to.fill(from.rows()); }, table,
                     *copy);
  return copy;
}
