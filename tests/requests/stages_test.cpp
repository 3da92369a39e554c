/*
 * Checks what the stage requests write into their messages and what the store holds after sends
 * and answers. The tests start from a store with character 21 and TutorialNum 11, and compare
 * messages as text that leaves out zero and false fields. Only one request can wait at a time, and
 * a send made while another waits changes nothing in the store. Answers are handed straight to the
 * RecvAck functions, without a server.
 */
#include "core/enums/stages.h"
#include "requests/NetSession.h"
#include "requests/account.h"
#include "requests/answers.h"
#include "requests/stages.h"
#include "support/requests_fixture.h"

namespace {

class StageRequests : public RequestsTest {
 protected:
  void SetUp() override {
    RequestsTest::SetUp();
    addChar(21, 1);
    store().UserData->TutorialNum = 11;  // it is over
  }
};

TEST_F(StageRequests, TellWhatIsPlayed) {
  // The limit decides whether a stage is asked about: 7 and 9 have 60 and 90 and are listed, 8 has
  // 0 and is left out.
  const auto addStage = [&](int32_t id, int32_t limit) {
    row(table->Stages, id).StageType = toNumber(eSTAGETYPE::STAGE_TIMEATTACK);
    row(table->Stages, id).TypeValue = limit;
  };
  addStage(7, 60);
  addStage(8, 0);
  addStage(9, 90);
  GameInfo& s = store();
  // The returned lambda runs after end() is over, so it keeps its own copy of the stage number.
  const auto end = [&](int32_t stage) {
    return
        [&s, stage](auto& done) { return Send_ReqStageEnd(stage, 21, 60000, 7, 2, true, false, true, done); };
  };
  expectSent({
      {"ReqStageStart cuid=21 stageTID=5 ticketMultipleIdx=2 optFlag=6",
       [&](auto& done) { return Send_ReqStageStart(5, 21, 2, true, true, done); }},
      {"ReqStageEnd clearTime_Ms=60000 dropGoldItemCnt=7 nTakeBoxCnt=2 mission0=1 mission2=1", end(1)},
      {"ReqTimeAtkRankingList infos=[{stageID=7} {stageID=9}]",
       [&](auto& done) { return Send_ReqTimeAtkRankingList(done); }},
      {"ReqTimeAtkRankerDetail uuid=99 stageID=7",
       [&](auto& done) { return Send_ReqTimeAtkRankerDetail(7, 99, done); }},
  });

  // The two bools that made optFlag 6 are false in the next start, so the 1 that is left comes
  // from this buff.
  addBuff(1, eBuffEffectType::Buff_SkillSlot, 0, 60);
  // Once the rank list has an entry, the request names what is in it: stage 8 is asked about in
  // spite of its limit of 0, and 7 and 9 are not.
  s.TimeAttackRankList.push_back(std::make_shared<TimeAttackRankData>(8));
  s.TimeAttackRankList[0]->UpdateTM = 33;
  // 257 is 256 + 1 for stage 1 and 265 is 256 + 9 for stage 3; stage 4 sends 265 again.
  s.UserData->TutorialNum = 0;
  expectSent({
      {"ReqStageStart cuid=21 stageTID=5 optFlag=1",
       [&](auto& done) { return Send_ReqStageStart(5, 21, 0, false, false, done); }},
      {"ReqTimeAtkRankingList infos=[{updateTM=33 stageID=8}]",
       [&](auto& done) { return Send_ReqTimeAtkRankingList(done); }},
      {"ReqStageEnd tutoVal=257 clearTime_Ms=60000 dropGoldItemCnt=7 nTakeBoxCnt=2 mission0=1 mission2=1",
       end(1)},
      {"ReqStageEnd tutoVal=265 clearTime_Ms=60000 dropGoldItemCnt=7 nTakeBoxCnt=2 mission0=1 mission2=1",
       end(3)},
      {"ReqStageEnd tutoVal=265 clearTime_Ms=60000 dropGoldItemCnt=7 nTakeBoxCnt=2 mission0=1 mission2=1",
       end(4)},
  });
}

TEST_F(StageRequests, TheChoiceIsKeptForTheBattle) {
  store().UserData->TutorialNum = 0;
  // This takes the only waiting place, so the three sends after it must leave the store as it is.
  Send_ReqUserMarkList(nullptr);
  Send_ReqStageStart(5, 21, 2, false, true, nullptr);
  Send_ReqStageEnd(1, 21, 0, 0, 0, false, false, false, nullptr);
  Send_ReqStageEndFail(1);
  EXPECT_EQ(store().SelecteStageTableId, 0) << "another request waits";
  EXPECT_EQ(store().UserData->TutorialNum, 0);
  EXPECT_FALSE(store().bStageFailure);
  NetSession::Instance()->ClearProtocolData();

  Send_ReqStageStart(5, 21, 2, false, true, nullptr);
  EXPECT_EQ(store().SelecteStageTableId, 5);
  EXPECT_EQ(store().SeleteCharUID, 21);
  EXPECT_EQ(store().SelectMultipleIndex, 2);
  EXPECT_TRUE(store().MultibleGCFlag);
  EXPECT_TRUE(store().bFastStageClear);
  NetSession::Instance()->ClearProtocolData();
  store().StageClearList.push_back(std::make_shared<StageClearData>(5));
  Send_ReqStageStart(5, 21, 0, false, false, nullptr);
  EXPECT_FALSE(store().bFastStageClear);
}

TEST_F(StageRequests, FromStartToResult) {
  store().bStageFailure = true;
  PktInfoStageGameStartAck start;
  start.nBoxMaxCnt_ = 3;
  answer(RecvAckStageStart, start);
  EXPECT_EQ(store().StageClearID, -1);
  EXPECT_FALSE(store().bStageFailure);
  EXPECT_EQ(store().MaxNormalBoxCount, 3);

  store().UserData->Level = 4;
  const auto result = std::make_shared<PktInfoStageGameResultAck>();
  result->clearStageTID_ = 5;
  result->isChangeUser_ = true;
  result->userExpLv_.lv_ = 5;
  const auto product = std::make_shared<PktInfoProductPack>();
  product->goodsInfos_.resize(1);
  product->goodsInfos_[0].type_ = eGOODSTYPE::GOLD;
  product->goodsInfos_[0].value_ = 70;
  product->items_.infos_.resize(1);
  product->items_.infos_[0].tableID_ = 1;
  // The same result comes twice. The first raises the level from 4 to 5 and tells of it; the
  // second finds 5 already there and stays silent.
  for (const char* expected : {"RankUp ", ""}) {
    events.clear();
    RecvAckStageEnd(result, product);
    EXPECT_EQ(events, expected);
  }
  EXPECT_EQ(store().StageClearID, 5);
  EXPECT_EQ(store().GameResultData->Goods[toNumber(eGOODSTYPE::GOLD)], 70);
  EXPECT_EQ(store().PktProduct, product);
  EXPECT_EQ(store().ItemList.size(), 1u);
}

TEST_F(StageRequests, AFailedStageNeedsNoAnswer) {
  EXPECT_EQ(Send_ReqStageEndFail(4000).State(), RequestState::Answered);
  EXPECT_EQ(sent, "ReqStageEndFail playTime_Ms=4000");
  EXPECT_TRUE(store().bStageFailure);
  // The failure counts as answered once it is sent, so another request can be waiting when its
  // answer comes. That late answer must not complete the other one.
  const Request next = Send_ReqUserMarkList(nullptr);
  RecvAckStageEndFail();
  EXPECT_TRUE(next.IsPending()) << "the answer isn't for it";
}

}  // namespace
