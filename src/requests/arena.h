#pragma once
// Requests on the arena and its tower.
//
// An arena fight is a season entered, an opponent found, a start and an end; the end carries the key that the
// start was answered with.

#include "requests/Request.h"

// --- The arena
Request Send_ReqArenaSeasonPlay(const OnReceiveCallBack& callback);
Request Send_ReqSetArenaTeam(const Requests::Uids& teamCharList, uint32_t arenaCardFrmtID,
                             const OnReceiveCallBack& callback);
Request Send_ReqArenaEnemySearch(const OnReceiveCallBack& callback);
Request Send_ReqArenaGameStart(const Requests::Uids& buffItemUIDList, int32_t buffBattleCoin,
                               const OnReceiveCallBack& callback);
Request Send_ReqArenaGameEnd(uint8_t result, uint32_t playTimeMs, bool isFriendPVP,
                             const OnReceiveCallBack& callback);  // result: by eRESULT
Request Send_ReqArenaRankingList(int64_t updateTM, const OnReceiveCallBack& callback);
Request Send_ReqArenaRankerDetail(int64_t rankUID, const OnReceiveCallBack& callback);

// --- The tower; only over a living connection, but for the end of a floor, which would be lost
Request Send_ReqSetArenaTowerTeam(const Requests::Uids& teamCharList, uint32_t cardFrmtID,
                                  const OnReceiveCallBack& callback);
Request Send_ReqArenaTowerGameStart(uint64_t uuid, uint32_t stageid, bool charskillbuffFlag,
                                    const OnReceiveCallBack& callback);  // uuid: whose character helps
Request Send_PktInfoArenaTowerGameEndReq(uint32_t playTimeMs, bool bSuccess,
                                         const OnReceiveCallBack& callback);
