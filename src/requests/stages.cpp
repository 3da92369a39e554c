/*
 * Carries a stage from its start to its end or failure, and fetches the time attack rankings.
 * Starting records the player's choices in the account, and the start answer resets what the last
 * stage left there; the end answer then brings in results and products and notes the cleared
 * stage. The start, end and failure requests first ask IsProtocolData, and when it is true they
 * return an empty Request before they change the account.
 */
#include "requests/stages.h"

#include "core/FSaveData.h"
#include "core/enums/stages.h"
#include "core/platform/Analytics.h"
#include "requests/ask.h"
#include "requests/offline/stages.h"
#include "rules/user_buffs.h"

using StartOption = PktInfoStageGameStartReq::OPT;

namespace {

// The first stages bring the tutorial on, to the state that follows each.
const std::map<int32_t, int32_t> kTutorialAfter = {{1, 1}, {2, 5}, {3, 9}};

}  // namespace

// --- A stage

Request Send_ReqStageStart(int32_t stageid, int64_t charuid, int32_t multipleindex, bool bFastQuestTicket,
                           bool bMultiGCFlag, const OnReceiveCallBack& callback) {
  if (IsProtocolData()) return {};
  account().SelectMultipleIndex = multipleindex;
  // True when the account has no clear record of this stage. It is read at the start, before the
  // result of this run can add one.
  account().bFastStageClear = !account().GetStageClearData(stageid);
  FSaveData::Instance()->SaveStageData(charuid, stageid, multipleindex, bMultiGCFlag);
  StartsStage(stageid);
  account().SeleteCharUID = charuid;
  account().SelecteStageTableId = stageid;
  account().MultibleGCFlag = bMultiGCFlag;

  PktInfoStageGameStartReq start;
  start.stageTID_ = static_cast<uint32_t>(stageid);
  start.cuid_ = static_cast<uint64_t>(charuid);
  start.ticketMultipleIdx_ = static_cast<uint8_t>(multipleindex);
  // The skill slot buff is looked up here, while the other two options are the caller's choice.
  if (GameSupport::IsActiveUserBuff(eBuffEffectType::Buff_SkillSlot)) start.DoOnOpt(StartOption::SK_BUF);
  if (bFastQuestTicket) start.DoOnOpt(StartOption::FAST_QUEST);
  if (bMultiGCFlag) start.DoOnOpt(StartOption::MULTI_AP);
  return Ask<Requests::ReqStageStart>(start, callback, &IStagesOffline::Proc_ReqStageStart, stageid, charuid,
                                      bFastQuestTicket);
}

void RecvAckStageStart(const std::shared_ptr<PktInfoStageGameStartAck>& start) {
  account().PktStageGameStart = start;
  // With -1 no stage counts as cleared until RecvAckStageEnd puts the id in.
  account().StageClearID = -1;
  account().bStageFailure = false;
  account().GameResultData->Init();
  account().MaxNormalBoxCount = start->nBoxMaxCnt_;
  RecvProtocolData(start);
}

Request Send_ReqStageEnd(int32_t stageid, int64_t charuid, int32_t clearTimeMs, int32_t goldCnt, int32_t box1,
                         bool mission1, bool mission2, bool mission3, const OnReceiveCallBack& callback) {
  if (IsProtocolData()) return {};
  // Ending stage 2 during the tutorial finds 5 and calls SetTutorial(5, 1); stage 4 isn't in the
  // map and changes nothing. This has to precede the reading of TutorialStep below, so that the
  // packet tells the step after the move.
  const auto next = kTutorialAfter.find(stageid);
  if (account().IsTutorial() && next != kTutorialAfter.end())
    account().UserData->SetTutorial(next->second, 1);
  PktInfoStageGameResultReq end;
  end.tutoVal_ = account().TutorialStep();
  end.clearTime_Ms = static_cast<uint32_t>(clearTimeMs);
  // Gold has 16 bits in the packet, so up to 65535 fits; boxes have 8, up to 255.
  end.dropGoldItemCnt_ = static_cast<uint16_t>(goldCnt);
  end.nTakeBoxCnt_ = static_cast<uint8_t>(box1);
  // The packet counts missions from 0, the parameters from 1.
  end.mission0_ = mission1;
  end.mission1_ = mission2;
  end.mission2_ = mission3;
  return Ask<Requests::ReqStageEnd>(end, callback, &IStagesOffline::Proc_ReqStageEnd, stageid, charuid,
                                    clearTimeMs, goldCnt, box1, mission1, mission2, mission3);
}

void RecvAckStageEnd(const std::shared_ptr<PktInfoStageGameResultAck>& result,
                     const std::shared_ptr<PktInfoProductPack>& product) {
  account().PktStageGameStartResult = result;
  account().PktProduct = product;
  account().ApplyStageGameResult(*result);
  account().ApplyProduct(*product, true, true);
  // Levels 9 before and 10 after log RankUp with Rank 10; an equal level logs nothing.
  if (account().GameResultData->UserAfterLevel > account().GameResultData->UserBeforeLevel)
    Analytics::Instance().LogEvent("RankUp", {{"Rank", account().GameResultData->UserAfterLevel}});
  account().bStageFailure = false;
  account().StageClearID = static_cast<int32_t>(result->clearStageTID_);
  RecvProtocolData(result);
}

Request Send_ReqStageEndFail(int32_t clearTimeMs, const OnReceiveCallBack& callback) {
  if (IsProtocolData()) return {};
  // Set at once, so the stage counts as failed without waiting for an answer.
  account().bStageFailure = true;
  PktInfoStageGameEndFail fail;
  fail.playTime_Ms_ = static_cast<uint32_t>(clearTimeMs);
  return Ask<Requests::ReqStageEndFail>(fail, callback, &IStagesOffline::Proc_ReqStageEndFail, clearTimeMs);
}

// Its request has left the queue long ago.
void RecvAckStageEndFail() { account().bStageFailure = true; }
void RecvAckStageContinue(const std::shared_ptr<PktInfoConsumeItemAndGoods>&) {}

// --- Time attack

// With the stamps of the rankings at hand, so that only newer ones come.
Request Send_ReqTimeAtkRankingList(const OnReceiveCallBack& callback) {
  PktInfoTimeAtkRankingHeader known;
  const auto add = [&known](int32_t stage, int64_t updateTM) {
    PktInfoTimeAtkRankingHeader::Piece& piece = known.infos_.emplace_back();
    piece.stageID_ = static_cast<uint32_t>(stage);
    piece.updateTM_ = static_cast<uint64_t>(updateTM);
  };
  // A ranking held for stage 301 with stamp 5000 goes out as that pair.
  for (const Shared<TimeAttackRankData>& ranking : account().TimeAttackRankList)
    add(ranking->TableID, ranking->UpdateTM);
  // With no rankings at hand, each time attack stage whose TypeValue is above 0 is listed with
  // stamp 0, so that nothing is claimed as known. Once the account holds a ranking, the stages
  // come from its list alone.
  if (account().TimeAttackRankList.empty())
    for (const auto& stage : Rows().Stages)
      if (stage.StageType == toNumber(eSTAGETYPE::STAGE_TIMEATTACK) && stage.TypeValue > 0) add(stage.ID, 0);
  return Ask<Requests::ReqTimeAtkRankingList>(known, callback, &IStagesOffline::Proc_ReqTimeAtkRankingList);
}

void RecvAckTimeAtkRankingList(const std::shared_ptr<PktInfoTimeAtkRankStageList>& rankings) {
  account().ApplyPktInfoTimeAtkRankStageList(*rankings);
  RecvProtocolData(rankings);
}

Request Send_ReqTimeAtkRankerDetail(int32_t stageid, int64_t uuid, const OnReceiveCallBack& callback) {
  PktInfoTimeAtkRankerDetailReq ranker;
  ranker.stageID_ = static_cast<uint32_t>(stageid);
  ranker.uuid_ = static_cast<uint64_t>(uuid);
  // The offline procedure gets neither stage nor ranker; these go in the packet alone.
  return Ask<Requests::ReqTimeAtkRankerDetail>(ranker, callback,
                                               &IStagesOffline::Proc_ReqTimeAtkRankerDetail);
}

void RecvAckTimeAtkRankerDetail(const std::shared_ptr<PktInfoTimeAtkRankerDetailAck>& ranker) {
  account().ApplyPktInfoTimeAtkRankerDetailAck(*ranker);
  RecvProtocolData(ranker);
}
