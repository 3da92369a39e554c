/*
 * Sends the player's choice, questions about standings and claims for rewards, and copies what
 * comes back into the account. No offline method is passed along, unlike with facilities. Answers
 * change the account and then go to RecvProtocolData, while the two notices at the end stop at the
 * account, since they aren't replies to a request.
 */
#include "requests/faction.h"

#include "requests/ask.h"

Request Send_ReqInfluenceChoice(uint32_t InfluenceID, const OnReceiveCallBack& callback) {
  PktInfoInfluenceChoice choice;
  choice.tid_ = InfluenceID;
  return AskConnected<Requests::ReqInfluenceChoice>(choice, callback);
}

void RecvAckInfluenceChoice(const std::shared_ptr<PktInfoInfluenceChoice>& choice) {
  account().InfluenceMissionData->InfluID = choice->tid_;
  RecvProtocolData(choice);
}

Request Send_ReqGetInfluenceInfo(const OnReceiveCallBack& callback) {
  return AskConnected<Requests::ReqGetInfluenceInfo>({}, callback);
}

void RecvAckGetInfluenceInfo(const std::shared_ptr<PktInfoInfluence>& factions) {
  account().InfluenceData->SetPktData(*factions);
  RecvProtocolData(factions);
}

// Sends along the time of the ranking that the account already holds, so the server can tell how
// old it is.
Request Send_ReqGetInfluenceRankInfo(const OnReceiveCallBack& callback) {
  PktInfoInfluRankListReq known;
  known.lastUpTM_ = account().InfluenceRankData->LaseUpdateTime;
  known.reqUuid_ = static_cast<uint64_t>(account().UserData->UUID);
  return AskConnected<Requests::ReqGetInfluenceRankInfo>(known, callback);
}

void RecvAckGetInfluenceRankInfo(const std::shared_ptr<PktInfoRankInfluence>& ranking) {
  account().InfluenceRankData->SetPktData(*ranking);
  RecvProtocolData(ranking);
}

// --- Rewards

Request Send_ReqInfluenceTgtRwd(const std::vector<uint8_t>& datas, uint8_t rewardType,
                                const OnReceiveCallBack& callback) {
  PktInfoRwdInfluenceTgtReq targets;
  targets.idxs_.vals_ = datas;
  targets.rwdTP_ = rewardType;
  return AskConnected<Requests::ReqInfluenceTgtRwd>(targets, callback);
}

void RecvAckInfluenceTgtRwd(const std::shared_ptr<PktInfoRwdInfluenceTgtAck>& reward) {
  account().ApplyProduct(reward->products_, false, false);
  // The flags come back complete and replace the old ones; they aren't merged with what was there.
  account().InfluenceMissionData->TgtRwdFlag = reward->retTgtRwdFlag_;
  RecvProtocolData(reward);
}

Request Send_ReqRewardInfluMission(const std::vector<uint8_t>& datas, const OnReceiveCallBack& callback) {
  PktInfoComRwd missions;
  missions.idxs_.vals_ = datas;
  return AskConnected<Requests::ReqRewardInfluMission>(missions, callback);
}

// Here too the flags are replaced as a whole. The rewards arrive as an item list, not as products,
// and so take another way into the account than those for targets.
void RecvAckRewardInfluMission(const std::shared_ptr<PktInfoRwdInfluMissionAck>& reward) {
  account().InfluenceMissionData->RwdFlag = reward->retRwdFlag_;
  account().AddPktItemList(reward->item_.rets_);
  RecvProtocolData(reward);
}

// --- Notices

void RecvNotiUpdateInfluMission(const std::shared_ptr<PktInfoMission::Influ>& missions) {
  account().SetPktInfluenceData(*missions);
}

// The change names the user it is meant for, and one for somebody else is ignored. The packet's id
// is unsigned and the account's signed, hence the cast before comparing.
void RecvNotiUserInfluMissionChange(const std::shared_ptr<PktInfoInfluChangeList::Piece>& change) {
  if (static_cast<int64_t>(change->uuid_) == account().UserData->UUID)
    account().SetPktInfluenceData(change->addInfo_);
}
