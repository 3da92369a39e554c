/*
 * Adds the faction requests on top of those for friends. Answers finish a request that was sent
 * from here, while the two notices can come at any time and finish none.
 */
#pragma once
// Requests on the faction event; only over a living connection.

#include "state/requests/GameInfoFriends.h"

class GameInfoFaction : public GameInfoFriends {
 public:
  Request Send_ReqInfluenceChoice(uint32_t InfluenceID, const OnReceiveCallBack& callback);
  Request Send_ReqGetInfluenceInfo(const OnReceiveCallBack& callback);
  Request Send_ReqGetInfluenceRankInfo(const OnReceiveCallBack& callback);
  // The entries of datas are indexes of targets, sent as they are together with rewardType. The
  // reward and the new flags come with the answer.
  Request Send_ReqInfluenceTgtRwd(const std::vector<uint8_t>& datas, uint8_t rewardType,
                                  const OnReceiveCallBack& callback);
  Request Send_ReqRewardInfluMission(const std::vector<uint8_t>& datas, const OnReceiveCallBack& callback);

  // --- Answers and notices
  void RecvAckInfluenceChoice(const std::shared_ptr<PktInfoInfluenceChoice>& choice);
  void RecvAckGetInfluenceInfo(const std::shared_ptr<PktInfoInfluence>& factions);
  void RecvAckGetInfluenceRankInfo(const std::shared_ptr<PktInfoRankInfluence>& ranking);
  void RecvAckInfluenceTgtRwd(const std::shared_ptr<PktInfoRwdInfluenceTgtAck>& reward);
  void RecvAckRewardInfluMission(const std::shared_ptr<PktInfoRwdInfluMissionAck>& reward);
  void RecvNotiUpdateInfluMission(const std::shared_ptr<PktInfoMission::Influ>& missions);
  // Takes effect only if the change is about this account's own UUID.
  void RecvNotiUserInfluMissionChange(const std::shared_ptr<PktInfoInfluChangeList::Piece>& change);
};
