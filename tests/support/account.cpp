/*
 * Builds the world that account tests share: a fixed clock, a table with generated rows and a
 * store that counts as online. The static helpers make the server's answers to go with it.
 */
#include "support/account.h"

#include "engine/time/clock.h"

namespace {

template <class Row>
void fillRows(Sheet<Row>& sheet) {
  std::vector<Row> rows(250);
  int32_t id = 0;
  // IDs run from 1 to 250. This needs an int32_t ID as the first member of Row.
  for (Row& row : rows) reinterpret_cast<int32_t&>(row) = ++id;  // the first column, as sheets find it
  sheet.fill(std::move(rows));
}

}  // namespace

void AccountTest::SetUp() {
  ProgramTest::SetUp();
  clock::setManual(DateTime(2030, 6, 1, 12), {TimeSpan::fromHours(1), {}});
  // A new table for each test keeps changed rows out of the next.
  table = std::make_shared<::GameTable>();
  ::GameTable::visitFields([](std::string_view, auto& sheet) { fillRows(sheet); }, *table);
  store().GameTable = table;
  store().netFlag = true;
}

void AccountTest::TearDown() { ProgramTest::TearDown(); }

PktInfoDetailUser AccountTest::filledAccount(const Filling& how) {
  PktInfoDetailUser account;
  for (const RecordKind& kind : recordKinds())
    if (kind.name == "PktInfoDetailUser") kind.fill(account, how);
  return account;
}

PktInfoLoginCommon AccountTest::serverInformation() {
  PktInfoLoginCommon common;
  common.verNum_ = 1;
  // Seconds, with the sign turned: -9 hours for a server nine hours ahead.
  common.gmTimeGap_ = -9 * 3600;
  common.svrTime_.time_ = 20300601'210000'000;
  return common;
}
