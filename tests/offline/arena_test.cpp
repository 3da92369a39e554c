// Seasons and matches of the arena, without a server.

#include "engine/time/clock.h"
#include "rules/arena_season.h"
#include "support/offline.h"

namespace {

using enum eGOODSTYPE;
using Uids = IOfflineServer::Uids;

// The tables hold just a few small rows, so each expected number can be worked out by hand. The
// clock is set by hand because the date decides whether a season runs, is being settled or has
// given way to the next.
class OfflineArena : public OfflineTest {
 protected:
  void SetUp() override {
    OfflineTest::SetUp();
    config->ArenaInitScore = 300;
    config->ArenaSubScore = 50;
    // Result n reads entry n - 1 of these lists: result 2 earns 30 points and 12 coins, result 1
    // earns 10 coins.
    config->ArenaBaseScore = {20, 30, 40};
    config->ArenaLoseScoreRate = {0.5f, 0.5f, 0.5f};
    config->ArenaBaseCoin = {10, 12, 15};
    config->ArenaCoinBuffRate = 1;
    config->ArenaCoinBuffPrice = 5000;
    config->ArenaUseBP = 1;
    // Grade 2 begins at 330, just what one result 2 makes of the initial 300, so the first match
    // ends exactly on the border.
    table->ArenaGrades.fill({{.GradeID = 1, .Grade = 1, .MatchPrice = 100},
                             {.GradeID = 2, .Grade = 2, .MatchPrice = 200, .ReqScore = 330}});
    store().UserData->SetGoods(BP, 2);
    clock::setManual({2026, 12, 23, 20});
  }
  ::UserBattleData& record() { return *store().UserBattleData; }
};

TEST_F(OfflineArena, ASeasonIsPlayedAndKept) {
  EXPECT_EQ(GameSupport::ArenaPlayFlag(), eArenaState::REWARD);
  ASSERT_EQ(ask(&NetLocalSvr::Proc_ReqArenaSeasonPlay), 0);
  EXPECT_EQ(GameSupport::ArenaPlayFlag(), eArenaState::PLAYING);
  EXPECT_EQ(record().Now_Score, 300);
  EXPECT_EQ(record().Now_GradeId, 1);

  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqArenaGameEnd, 2), 0);
  EXPECT_EQ(record().Now_Score, 330);
  EXPECT_EQ(record().Now_GradeId, 2) << "it follows the score";
  EXPECT_EQ(goods(BATTLECOIN), 12);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqArenaGameEnd, 0), 0);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqArenaGameEnd, 0), 0);
  // Two defeats take 10 points each, half of the base score of 20. The streak counter falls below
  // zero on defeats, while the best values keep 330 and 1.
  EXPECT_EQ(record().Now_Score, 310);
  EXPECT_EQ(record().Now_WinLoseCnt, -2);
  EXPECT_EQ(record().SR_BestScore, 330);
  EXPECT_EQ(record().SR_BestWinningStreak, 1);
  EXPECT_EQ(record().SR_TotalCnt, 3);
  EXPECT_EQ(record().SR_SecondWinCnt, 1);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqArenaGameEnd, 4), 1) << "no such result";

  const DateTime end = record().Now_RewardDate;
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqSetArenaTeam, Uids{7, 8, 9}, 3), 0);
  restart();
  EXPECT_EQ(record().Now_RewardDate, end);
  EXPECT_EQ(record().Now_Score, 310);
  EXPECT_EQ(store().TeamcharList, (Uids{7, 8, 9}));
  EXPECT_EQ(store().UserData->ArenaCardFormationID, 3);
}

TEST_F(OfflineArena, TheNextSeasonBringsTheRewardsOfTheLast) {
  table->ArenaRewards.fill({{.RewardOrder = 1, .RewardType = 2, .RewardValue = 1, .RewardGroupID = 905}});
  addProduct(905, eREWARDTYPE::GOODS, toNumber(BATTLECOIN), 50);
  ask(&NetLocalSvr::Proc_ReqArenaSeasonPlay);
  // This is late on Sunday, when the old season is over and the next hasn't begun; the later date
  // is an hour into Monday.
  clock::setManual({2026, 12, 27, 23});
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqArenaSeasonPlay), 1) << "it is settled";
  // There is gold and there are battle points enough for both requests, so it is the date that
  // refuses them.
  setGold(1000);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqArenaEnemySearch), 1) << "nobody fights then";
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqArenaGameStart, Uids{}, false), 1);
  clock::setManual({2026, 12, 28, 1});
  const size_t mails = store().MailList.size();
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqArenaSeasonPlay), 0);
  EXPECT_EQ(store().MailList.size(), mails + 1);
  // The new season starts from the old score less ArenaSubScore, 300 - 50 = 250. Asking again
  // finds it running and takes nothing more.
  EXPECT_EQ(record().Now_Score, 250);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqArenaSeasonPlay), 0);
  EXPECT_EQ(store().MailList.size(), mails + 1) << "once";
  EXPECT_EQ(record().Now_Score, 250);
}

TEST_F(OfflineArena, MatchesArePaidFirst) {
  ask(&NetLocalSvr::Proc_ReqArenaSeasonPlay);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqArenaEnemySearch), 0);
  EXPECT_EQ(gold(), 9'900);
  hold(20, 1);
  hold(21, 3);
  // One unknown uid refuses the whole request, so item 5000, the first one held, isn't used up
  // either.
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqArenaGameStart, Uids{5000, 99}, false), 1) << "not owned";
  EXPECT_EQ(store().GetItemIDCount(20), 1);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqArenaGameStart, Uids{5000, 5001}, true), 0);
  // The coin buff costs 5,000 of the 9,900 gold, and one of each item goes with it.
  EXPECT_EQ(gold(), 4'900);
  EXPECT_EQ(goods(BP), 1);
  EXPECT_EQ(store().GetItemIDCount(20), 0);
  EXPECT_EQ(store().GetItemIDCount(21), 2);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqArenaGameEnd, 1), 0);
  EXPECT_EQ(goods(BATTLECOIN), 20) << "twice as many were bought";
  // The refusal must spare the last battle point, which the next start uses up.
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqArenaGameStart, Uids{}, true), 1) << "too little gold";
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqArenaGameStart, Uids{}, false), 0);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqArenaGameStart, Uids{}, false), 1) << "no battle points";
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqArenaGameEnd, 1), 0);
  // The buff counted for one match, so this one adds the plain 10 to the 20.
  EXPECT_EQ(goods(BATTLECOIN), 30);
  setGold(99);
  EXPECT_EQ(ask(&NetLocalSvr::Proc_ReqArenaEnemySearch), 1);
}

}  // namespace
