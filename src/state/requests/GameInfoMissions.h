/*
 * Declares how rewards of missions, passes, events and login bonuses are asked for, and what takes
 * in the answers and notices. A Send_ method returns a Request and takes a callback; the answer
 * arrives at the RecvAck method of the same name. Notices use the same PktInfoMission records as
 * some of the answers, so both can bring the same kind of data into the account.
 */
#pragma once
// Requests on missions, passes, events and login bonuses.

#include "state/requests/GameInfoMails.h"

// Has no fields of its own: what its methods keep lives in state reached from elsewhere, such as
// the bases. Through GameInfoMails the mail requests can be called on the same object.
class GameInfoMissions : public GameInfoMails {
 public:
  Request Send_ReqReflashLoginBonus(const OnReceiveCallBack& callback);

  // --- Rewards of missions
  Request Send_ReqRewardTakeAchieve(const Ids& groups, const OnReceiveCallBack& callback);
  // Indexes alone don't name a daily mission; the group and the day are needed too. Weekly
  // missions go by index only.
  Request Send_ReqRewardDailyMission(const Ids& indexlist, int32_t groupID, int32_t day,
                                     const OnReceiveCallBack& callback);
  Request Send_ReqRewardWeekMission(const Ids& indexlist, const OnReceiveCallBack& callback);
  Request Send_ReqRewardGllaMission(int32_t groupId, const OnReceiveCallBack& callback);
  Request Send_ReqRewardPassMission(const Ids& passMissions, const OnReceiveCallBack& callback);
  // Three numbers of the same type stand in a row, so the compiler won't notice when they are
  // swapped.
  Request Send_ReqRewardPass(int32_t passid, int32_t rewardCnt, int32_t rewardSPCnt,
                             const OnReceiveCallBack& callback);
  // Reports what the player does for missions of campaigns; nothing to report is done at once.
  Request Send_ReqUpdateGllaMission(const OnReceiveCallBack& callback = nullptr);

  // --- Rewards of events
  Request Send_ReqEventRewardReset(int32_t eventid, const OnReceiveCallBack& callback);
  // As with the pass, the order of the four int32_t has to be watched by the caller.
  Request Send_ReqEventRewardTake(int32_t eventid, int32_t cnt, int32_t eventresetstep, int32_t idx,
                                  const OnReceiveCallBack& callback);

  // --- Answers
  void RecvAckReflashLoginBonus(const std::shared_ptr<PktInfoLoginBonus>& bonus);
  void RecvAckRewardTakeAchieve(const std::shared_ptr<PktInfoAchieveReward>& reward);
  void RecvAckRewardDailyMission(const std::shared_ptr<PktInfoRwdDailyMissionAck>& reward);
  // Gets the flags as a plain number, not as a shared packet like the other answers.
  void RecvAckRewardWeekMission(uint32_t rewardFlag);
  void RecvAckUpdateGllaMission(const std::shared_ptr<PktInfoUpdateGllaMission>& reported);
  // Takes the same record as RecvNotiUpdateGllaMission.
  void RecvAckRewardGllaMission(const std::shared_ptr<PktInfoMission::Guerrilla>& missions);
  void RecvAckRewardPassMission(const std::shared_ptr<PktInfoMission::Pass>& missions);
  void RecvAckRewardPass(const std::shared_ptr<PktInfoRwdPassAck>& reward);
  void RecvAckEventRewardReset(const std::shared_ptr<PktInfoEventRewardReset>& reset);
  void RecvAckEventRewardTake(const std::shared_ptr<PktInfoEventRewardTake>& taken);

  // --- Notices
  void RecvNotiUpdateAchieve(const std::shared_ptr<PktInfoAchieve>& achieves);
  void RecvNotiUpdateDailyMission(const std::shared_ptr<PktInfoMission::Daily>& missions);
  // Reset and update bring the same type, so only the method called tells them apart.
  void RecvNotiResetWeekMission(const std::shared_ptr<PktInfoMission::Weekly>& missions);
  void RecvNotiUpdateWeekMission(const std::shared_ptr<PktInfoMission::Weekly>& missions);
  void RecvNotiUpdateGllaMission(const std::shared_ptr<PktInfoMission::Guerrilla>& missions);
  void RecvNotiUpdatePassMission(const std::shared_ptr<PktInfoMission::Pass>& missions);
  // Brings a single piece, so one call stands for one changed pass; events work likewise.
  void RecvNotiUserPassChange(const std::shared_ptr<PktInfoPassChangeList::Piece>& change);
  void RecvNotiUserEventChange(const std::shared_ptr<PktInfoEventChangeList::Piece>& change);

 private:
  void MarkLoginBonusMission(const PktInfoMission::Guerrilla& missions);
  void ApplyEventReward(const PktInfoEventReward::Piece& reward);
};
