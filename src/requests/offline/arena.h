#pragma once
// IArenaOffline: what the device answers about the arena and its tower.

#include "requests/offline/OfflineFamily.h"

class IArenaOffline : public OfflineFamily {
 public:
  virtual void Proc_ReqArenaSeasonPlay(const Done&) {}
  virtual void Proc_ReqSetArenaTeam(const Uids& /*teamCharList*/, int32_t /*cardFormation*/, const Done&) {}
  virtual void Proc_ReqArenaEnemySearch(const Done&) {}
  virtual void Proc_ReqArenaGameStart(const Uids& /*buffItems*/, bool /*hasCoinBuff*/, const Done&) {}
  virtual void Proc_ReqArenaGameEnd(int32_t /*result: an eRESULT*/, const Done&) {}
  virtual void Proc_ReqArenaRankingList(const Done&) {}
  virtual void Proc_ReqSetArenaTowerTeam(const Uids& /*teamCharList*/, int32_t /*cardFormation*/,
                                         const Done&) {}
  virtual void Proc_ReqArenaTowerGameStart(int64_t /*lender: 0 for nobody*/, int32_t /*floor*/, const Done&) {
  }
  virtual void Proc_ReqArenaTowerGameEnd(bool /*isWon*/, const Done&) {}
};
