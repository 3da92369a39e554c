// Whom lists of characters leave out, and how teams are made from them.

#include "lobby/characters/list/UICharMainPanel.h"
#include "rules/arena_power.h"
#include "support/lobby_fixture.h"

namespace {

// Tries out the character filter and the arena team change on a small table held in memory. SetUp
// fills five rows and gives the account heroes 2, 4 and 5, whose uids are ten times their table
// ids. One test passes the rows through filters and joins the ids that remain. The other gives a
// uid and a place to the team rules and compares the team that comes back.
class CharacterLists : public LobbyTest {
 protected:
  void SetUp() override {
    LobbyTest::SetUp();
    account().GameTable = table;
    table->Characters.fill({{.ID = 1, .Type = 1, .MonType = 1},
                            {.ID = 2, .Type = 2, .MonType = 1},
                            {.ID = 3, .Type = 3, .MonType = 2},
                            {.ID = 4, .Type = 1, .MonType = 1},
                            {.ID = 5, .Type = 2, .MonType = 2}});
    for (const int32_t id : {2, 4, 5}) {
      auto& hero = account().CharList.emplace_back(std::make_shared<CharData>());
      hero->Init(id * 10, id);
    }
  }
  std::shared_ptr<::GameTable> table = std::make_shared<::GameTable>();
};

TEST_F(CharacterLists, LeaveOutWhatTheFilterSays) {
  const auto passing = [&](const CharacterFilter& filter) {
    std::string ids;
    for (const auto& row : table->Characters.rows())
      if (filter.Passes(row)) ids += fillIn("{0}", row.ID);
    return ids;
  };
  EXPECT_EQ(passing({}), "12345");
  // Bit n - 1 stands for type n, so bits 0 and 2 let types 1 and 3 through, which are rows 1, 3
  // and 4.
  EXPECT_EQ(passing({.types = 1 << 0 | 1 << 2}), "134");
  // Both masks must agree: type 2 leaves rows 2 and 5, and the second tribe bit, matched against
  // MonType 2, leaves 5. A mask that isn't set, as above, holds nobody back.
  EXPECT_EQ(passing({.types = 1 << 1, .tribes = 1 << 1}), "5");
}

TEST_F(CharacterLists, ChangeTeamsPlaceByPlace) {
  account().TeamcharList = {20, 40, 0};
  const std::tuple<int64_t, int32_t, std::vector<int64_t>> cases[] = {
      {50, 0, {50, 40, 0}},   // instead of somebody
      {20, 0, {0, 40, 0}},    // goes
      {20, 1, {40, 20, 0}},   // change places
      {20, 2, {0, 40, 20}}};  // moves
  // Each case starts from {20, 40, 0}, because the change is returned and not written to
  // TeamcharList.
  for (const auto& [uid, place, team] : cases)
    EXPECT_EQ(GameSupport::ArenaCharChange(uid, place), team) << uid;
  // 20 is one of the account's own heroes; 99 belongs to nobody in CharList, and that makes it a
  // friend's.
  EXPECT_FALSE(GameSupport::IsFriend(20));
  EXPECT_TRUE(GameSupport::IsFriend(99));
}

}  // namespace
