// The arena's tower, without a server.

#include "rules/arena_teams.h"
#include "support/offline.h"

namespace {

using Uids = IOfflineServer::Uids;

// Two floors that pay 100 and 200 gold, and a logged-in player whose gold starts at 0.
class OfflineTower : public OfflineTest {
 protected:
  // The config and tables are filled before the login, and the gold is emptied after it, so the
  // tests can compare exact totals.
  void SetUp() override {
    OfflineTest::SetUp();
    config->FriendCharUseItemCnt = 2;
    const auto floor = [](int32_t id, int32_t gold) {
      return GameTable::ArenaTower::Param{.ID = id,
                                          .RewardType = toNumber(eREWARDTYPE::GOODS),
                                          .RewardIndex = toNumber(eGOODSTYPE::GOLD),
                                          .RewardValue = gold};
    };
    table->ArenaTowers.fill({floor(1, 100), floor(2, 200)});
    ask(&NetLocalSvr::Proc_Login);
    setGold(0);
  }
  // Starts a fight and ends it at once. A refusal of the start comes back as it is and the end is
  // then not asked, so a 1 can come from either request.
  int32_t climb(int32_t floor, bool isWon) {
    const int32_t refusal = ask(&NetLocalSvr::Proc_ReqArenaTowerGameStart, int64_t{0}, floor);
    return refusal != 0 ? refusal : ask(&NetLocalSvr::Proc_ReqArenaTowerGameEnd, isWon);
  }
};

TEST_F(OfflineTower, EachFloorOpensTheNextAndPaysOnce) {
  EXPECT_EQ(store().TowerClearID, 0);
  EXPECT_EQ(climb(2, true), 1) << "it is locked";
  EXPECT_EQ(climb(1, false), 0);
  EXPECT_EQ(gold(), 0);
  EXPECT_EQ(climb(1, true), 0);
  EXPECT_EQ(gold(), 100);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqArenaTowerGameEnd, true), 1) << "there is no fight";
  // Winning a floor again is accepted, but the gold stays at 100.
  EXPECT_EQ(climb(1, true), 0);
  EXPECT_EQ(gold(), 100);

  // The 0 in the middle has to keep its place through the restart.
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqSetArenaTowerTeam, Uids{7, 0, 9}, 3), 0);
  restart();
  EXPECT_EQ(store().TowerClearID, 1);
  EXPECT_EQ(store().TowercharList, (Uids{7, 0, 9}));
  EXPECT_EQ(store().UserData->ArenaTowerCardFormationID, 3);
  EXPECT_EQ(climb(2, true), 0);
  // 100 from floor 1 and 200 from floor 2.
  EXPECT_EQ(gold(), 300);
}

TEST_F(OfflineTower, AFriendsCharacterCostsBells) {
  constexpr int64_t kFriend = 9;
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqArenaTowerGameStart, kFriend, 1), 1);
  table->Items.fill({GameTable::Item::Param{.ID = GameSupport::kFriendsBell}});
  hold(GameSupport::kFriendsBell, 3);
  // With a count of 2 set in the config, 3 bells become 1. The next start is accepted with that
  // single bell and leaves 0; only then is a start refused.
  for (const int32_t left : {1, 0}) {
    EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqArenaTowerGameStart, kFriend, 1), 0);
    EXPECT_EQ(store().GetItemIDCount(GameSupport::kFriendsBell), left);
  }
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqArenaTowerGameStart, kFriend, 1), 1);
}

}  // namespace
