/*
 * Checks both directions of the arena's traffic. The Send_ functions run inside expectSent, which
 * compares the text of a message with the one expected, and the RecvAck functions get a filled
 * packet through answer, after which the store is read back. The two meet in the store: the powers
 * and the score that an end request reports come from teams put there first, and its key comes
 * from the answer to the start.
 */
#include "support/requests_fixture.h"

#include "requests/NetSession.h"
#include "requests/answers.h"
#include "requests/arena.h"

namespace {

class ArenaRequests : public RequestsTest {
 protected:
  UserBattleData& record() { return *store().UserBattleData; }
};

TEST_F(ArenaRequests, TellWhoFights) {
  // With these factors a team's power comes down to the HP of its characters, so the end request
  // below has to report 900 for character 7 and 800 for character 8.
  config->CharGradeStatRate = {0, 1};
  battle->CombatPowerBaseMag = battle->CombatPowerHPMag = battle->TeamPowerCharMag = 1;
  row(table->Characters, 7).HP = 900;
  row(table->Characters, 8).HP = 800;
  addChar(21, 7);
  store().TeamcharList = {21, 0, 0};
  const auto opponent = store().MatchTeam->charlist.emplace_back(std::make_shared<TeamCharData>());
  opponent->CharData = std::make_shared<CharData>();
  opponent->CharData->Init(0, 8);
  store().MatchTeam->Score = 70;
  expectSent({
      {"ReqArenaSeasonPlay", [&](auto& done) { return Send_ReqArenaSeasonPlay(done); }},
      {"ReqSetArenaTeam CUIDs=[21 22 0] cardFrmtID=4",
       [&](auto& done) {
         // Two uids are filled up with a 0, since the message has three places. The tower's
         // request further down gets four and drops the last.
         return Send_ReqSetArenaTeam({21, 22}, 4, done);
       }},
      {"ReqArenaEnemySearch", [&](auto& done) { return Send_ReqArenaEnemySearch(done); }},
      {"ReqArenaGameStart useItemUIDs=[5 6] useBattleCoinBuff=1",
       [&](auto& done) {
         return Send_ReqArenaGameStart({5, 6}, 1, done);
       }},
      {"ReqArenaGameEnd playTime_Ms=5 teamPower=900 enemyTeamPower=800 enemyScore=70 result=2",
       [&](auto& done) { return Send_ReqArenaGameEnd(2, 5, false, done); }},
      {"ReqArenaRankingList 33", [&](auto& done) { return Send_ReqArenaRankingList(33, done); }},
      {"ReqArenaRankerDetail 99", [&](auto& done) { return Send_ReqArenaRankerDetail(99, done); }},
      {"ReqSetArenaTowerTeam CUIDs=[21 22 23] cardFrmtID=4",
       [&](auto& done) {
         return Send_ReqSetArenaTowerTeam({21, 22, 23, 24}, 4, done);
       }},
      {"ReqArenaTowerGameStart useCommuUuid=99 towerID=6 upCharSKBuffFlag=1",
       [&](auto& done) { return Send_ReqArenaTowerGameStart(99, 6, true, done); }},
      {"ReqArenaTowerGameEnd playTime_Ms=5 successFlag=1",
       [&](auto& done) { return Send_PktInfoArenaTowerGameEndReq(5, true, done); }},
  });
}

TEST_F(ArenaRequests, OnlyALostFightCountsAsLost) {
  struct Case {
    uint8_t result;
    bool isFriend, isLost;
  };
  // The second case follows one that set bArenaLose, so it also shows that a lost fight against a
  // friend clears the flag and doesn't just leave it alone.
  for (const Case c : {Case{0, false, true}, {0, true, false}, {1, false, false}}) {
    SCOPED_TRACE(fillIn("{0} {1}", c.result, c.isFriend));
    Send_ReqArenaGameEnd(c.result, 5, c.isFriend, nullptr);
    EXPECT_EQ(store().bArenaLose, c.isLost);
    // No answer comes in this loop, so the waiting request is cleared before the next one is sent.
    NetSession::Instance()->ClearProtocolData();
  }
}

TEST_F(ArenaRequests, TheEndBringsTheKeyOfTheStart) {
  PktInfoArenaGameStartAck start;
  start.certifyKey_.bytes[15] = 0xAB;
  start.userGold_ = 70;
  answer(RecvAckArenaGameStart, start);
  EXPECT_EQ(store().UserData->GetGoods(eGOODSTYPE::GOLD), 70);
  // Forgets what was recorded so far, so that the key can only be found in the end request that
  // follows.
  sent.clear();
  Send_ReqArenaGameEnd(1, 5, false, nullptr);
  EXPECT_NE(sent.find(toText(start.certifyKey_)), std::string::npos);
}

TEST_F(ArenaRequests, AFightHasResults) {
  const DateTime next(2030, 6, 1, 15);
  // The answer brings a new BP count of 3, and this time has to come through it unchanged.
  store().UserData->BPRemainTime = next;
  PktInfoArenaGameEndAck end;
  end.record_.nowScore_ = 500;
  end.userGoods_.goodsValues_[toNumber(eGOODSTYPE::BP)] = 3;
  answer(RecvAckArenaGameEnd, end);
  EXPECT_EQ(record().Now_Score, 500);
  EXPECT_EQ(store().UserData->GetGoods(eGOODSTYPE::BP), 3);
  EXPECT_EQ(store().UserData->BPRemainTime, next);
  EXPECT_TRUE(store().ArenaGameEnd_Flag);
}

TEST_F(ArenaRequests, TheOpponentIsWhomTheServerFound) {
  PktInfoArenaSearchEnemyAck found;
  found.userGold_ = 70;
  found.enemyInfo_.userInfo_.uuid_ = 20000;
  found.enemyInfo_.userInfo_.nickName_ = "Ann";
  answer(RecvAckArenaEnemySearch, found);
  EXPECT_EQ(store().MatchTeam->UserNickName, "Ann");
  EXPECT_EQ(store().UserData->GetGoods(eGOODSTYPE::GOLD), 70);

  PktInfoArenaDetail ranker;
  ranker.userInfo_.nickName_ = "Bob";
  answer(RecvAckArenaRankerDetail, ranker);
  EXPECT_EQ(store().ArenaRankerDetialData->UserNickName, "Bob");
}

TEST_F(ArenaRequests, TheRankingTellsTheOwnRank) {
  store().UserData->UUID = 7;
  record().Now_Rank = 99;
  PktInfoArenaRankList ranking;
  // A list without entries leaves the rank alone, so 99 stays. Once an entry has the player's own
  // uuid 7, its rank 3 goes into the record.
  ranking.updateTM_ = 1;
  answer(RecvAckArenaRankingList, ranking);
  EXPECT_EQ(record().Now_Rank, 99);
  ranking.updateTM_ = 2;
  ranking.infos_.resize(1);
  ranking.infos_[0].userInfo_.uuid_ = 7;
  ranking.infos_[0].userInfo_.score_ = 500;
  ranking.infos_[0].userInfo_.rank_ = 3;
  answer(RecvAckArenaRankingList, ranking);
  EXPECT_EQ(record().Now_Rank, 3);
  // Spoils the stored rank, so that the 3 expected at the end can only come from the list kept
  // from the answer before, which had the same updateTM_ of 2.
  record().Now_Rank = 99;
  ranking.infos_.clear();  // unchanged since, so the server sends none
  answer(RecvAckArenaRankingList, ranking);
  EXPECT_EQ(record().Now_Rank, 3);
}

}  // namespace
