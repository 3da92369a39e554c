#pragma once
// An account to log in with: a table in which every id from 1 to 250 has a row, and the server's answer.

#include <gtest/gtest.h>

#include <memory>

#include "assets/tables/game_table.h"
#include "net/records/account.h"
#include "state/GameInfo.h"
#include "support/program_fixture.h"
#include "support/record_kinds.h"

class AccountTest : public ProgramTest {
 protected:
  // It is 2030-06-01 12:00 UTC. The device is an hour ahead of it, the server nine.
  void SetUp() override;
  void TearDown() override;

  GameInfo& store() { return *GameInfo::Instance(); }
  template <class Row>
  static Row& row(const Sheet<Row>& sheet, int32_t id) {
    return const_cast<Row&>(*sheet.find(id));
  }

  // Every field of the account is set. As it stands every list has two entries, and their ids are in the
  // table.
  static PktInfoDetailUser filledAccount(const Filling& how = {});
  static PktInfoLoginCommon serverInformation();

  std::shared_ptr<::GameTable> table;
};
