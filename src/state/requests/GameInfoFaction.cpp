/*
 * Asks about the faction event and keeps its answers in three places: InfluenceMissionData for the
 * player's own choice, missions and reward flags, InfluenceData for the factions, and
 * InfluenceRankData for the ranking. Requests go through AskConnected, which gets no offline
 * procedure. Answers store their data first and then call RecvProtocolData, whereas the notices at
 * the end only store, as they answer no request.
 */
#include "state/requests/GameInfoFaction.h"
#include "state/ask.h"

Request GameInfoFaction::Send_ReqInfluenceChoice(uint32_t InfluenceID, const OnReceiveCallBack& callback) {
  PktInfoInfluenceChoice choice;
  choice.tid_ = InfluenceID;
  return AskConnected<Requests::ReqInfluenceChoice>(choice, callback);
}

void GameInfoFaction::RecvAckInfluenceChoice(const std::shared_ptr<PktInfoInfluenceChoice>& choice) {
  // The choice is taken from the answer, so a request that fails leaves the former faction in
  // place.
  InfluenceMissionData->InfluID = choice->tid_;
  RecvProtocolData(choice);
}

Request GameInfoFaction::Send_ReqGetInfluenceInfo(const OnReceiveCallBack& callback) {
  return AskConnected<Requests::ReqGetInfluenceInfo>({}, callback);
}

void GameInfoFaction::RecvAckGetInfluenceInfo(const std::shared_ptr<PktInfoInfluence>& factions) {
  InfluenceData->SetPktData(*factions);
  RecvProtocolData(factions);
}

Request GameInfoFaction::Send_ReqGetInfluenceRankInfo(const OnReceiveCallBack& callback) {
  PktInfoInfluRankListReq known;
  // Tells the server how recent the ranking held here is.
  known.lastUpTM_ = InfluenceRankData->LaseUpdateTime;
  known.reqUuid_ = static_cast<uint64_t>(UserData->UUID);
  return AskConnected<Requests::ReqGetInfluenceRankInfo>(known, callback);
}

void GameInfoFaction::RecvAckGetInfluenceRankInfo(const std::shared_ptr<PktInfoRankInfluence>& ranking) {
  InfluenceRankData->SetPktData(*ranking);
  RecvProtocolData(ranking);
}

// --- Rewards

Request GameInfoFaction::Send_ReqInfluenceTgtRwd(const std::vector<uint8_t>& datas, uint8_t rewardType,
                                                 const OnReceiveCallBack& callback) {
  PktInfoRwdInfluenceTgtReq targets;
  targets.idxs_.vals_ = datas;
  targets.rwdTP_ = rewardType;
  return AskConnected<Requests::ReqInfluenceTgtRwd>(targets, callback);
}

void GameInfoFaction::RecvAckInfluenceTgtRwd(const std::shared_ptr<PktInfoRwdInfluenceTgtAck>& reward) {
  ApplyProduct(reward->products_, false, false);
  // The answer brings the whole flag value, so it replaces the old one; no bits are worked out
  // here from the indexes that were asked for.
  InfluenceMissionData->TgtRwdFlag = reward->retTgtRwdFlag_;
  RecvProtocolData(reward);
}

Request GameInfoFaction::Send_ReqRewardInfluMission(const std::vector<uint8_t>& datas,
                                                    const OnReceiveCallBack& callback) {
  PktInfoComRwd missions;
  missions.idxs_.vals_ = datas;
  return AskConnected<Requests::ReqRewardInfluMission>(missions, callback);
}

void GameInfoFaction::RecvAckRewardInfluMission(const std::shared_ptr<PktInfoRwdInfluMissionAck>& reward) {
  // As with targets, the flags are replaced whole, while the items of the reward are handed on to
  // be added.
  InfluenceMissionData->RwdFlag = reward->retRwdFlag_;
  AddPktItemList(reward->item_.rets_);
  RecvProtocolData(reward);
}

// --- Notices

void GameInfoFaction::RecvNotiUpdateInfluMission(const std::shared_ptr<PktInfoMission::Influ>& missions) {
  SetPktInfluenceData(*missions);
}

void GameInfoFaction::RecvNotiUserInfluMissionChange(
    const std::shared_ptr<PktInfoInfluChangeList::Piece>& change) {
  // The notice names the user it is about. One about somebody else must not overwrite this
  // player's missions. The packet's UUID is unsigned and UserData's signed, hence the cast.
  if (static_cast<int64_t>(change->uuid_) == UserData->UUID) SetPktInfluenceData(change->addInfo_);
}
