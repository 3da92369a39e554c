#pragma once
// Requests on the arena and its tower.
//
// An arena fight is a season entered, an opponent found, a start and an end; the end carries the key that the
// start was answered with.

#include "net/records/arena_user.h"
#include "state/requests/GameInfoStages.h"

class GameInfoMatches : public GameInfoStages {
 public:
  // --- The arena
  Request Send_ReqArenaSeasonPlay(const OnReceiveCallBack& callback);
  Request Send_ReqSetArenaTeam(const Uids& teamCharList, uint32_t arenaCardFrmtID,
                               const OnReceiveCallBack& callback);
  Request Send_ReqArenaEnemySearch(const OnReceiveCallBack& callback);
  Request Send_ReqArenaGameStart(const Uids& buffItemUIDList, int32_t buffBattleCoin,
                                 const OnReceiveCallBack& callback);
  Request Send_ReqArenaGameEnd(uint8_t result, uint32_t playTimeMs, bool isFriendPVP,
                               const OnReceiveCallBack& callback);  // result: by eRESULT
  Request Send_ReqArenaRankingList(int64_t updateTM, const OnReceiveCallBack& callback);
  Request Send_ReqArenaRankerDetail(int64_t rankUID, const OnReceiveCallBack& callback);

  // --- The tower; only over a living connection, but for the end of a floor, which would be lost
  Request Send_ReqSetArenaTowerTeam(const Uids& teamCharList, uint32_t cardFrmtID,
                                    const OnReceiveCallBack& callback);
  Request Send_ReqArenaTowerGameStart(uint64_t uuid, uint32_t stageid, bool charskillbuffFlag,
                                      const OnReceiveCallBack& callback);  // uuid: whose character helps
  Request Send_PktInfoArenaTowerGameEndReq(uint32_t playTimeMs, bool bSuccess,
                                           const OnReceiveCallBack& callback);

  // --- Answers and notices
  void RecvAckArenaSeasonPlay(const std::shared_ptr<PktInfoUserArenaRec>& record);
  void RecvAckSetArenaTeam(const std::shared_ptr<PktInfoUserArenaTeam>& team);
  void RecvAckArenaEnemySearch(const std::shared_ptr<PktInfoArenaSearchEnemyAck>& found);
  void RecvAckArenaGameStart(const std::shared_ptr<PktInfoArenaGameStartAck>& start);
  void RecvAckArenaGameEnd(const std::shared_ptr<PktInfoArenaGameEndAck>& end);
  void RecvAckArenaRankingList(const std::shared_ptr<PktInfoArenaRankList>& ranking);
  void RecvAckArenaRankerDetail(const std::shared_ptr<PktInfoArenaDetail>& ranker);
  void RecvAckSetArenaTowerTeam(const std::shared_ptr<PktInfoUserArenaTeam>& team);
  void RecvAckArenaTowerGameStart(const std::shared_ptr<PktInfoArenaTowerGameStartAck>& start);
  void RecvAckArenaTowerGameEnd(const std::shared_ptr<PktInfoArenaTowerGameEndAck>& end);
  void RecvNotiUpdateArenaTime(const std::shared_ptr<PktInfoArenaSeasonTime>& season);

  std::shared_ptr<const PktInfoArenaGameStartAck> PktArenaGameStart;  // the last start
};
