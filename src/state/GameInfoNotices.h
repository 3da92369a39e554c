#pragma once
// What the server says of itself: errors, new versions, its closing times, new tables. A refused request gets
// no answer but an error, which ends it.

#include "state/GameInfoSession.h"

class GameInfoNotices : public GameInfoSession {
 public:
  void RecvNotiCommonErr(uint64_t errNum);
  void RecvNotiCheckVersionErr(const std::shared_ptr<PktInfoVersion>& server);
  void RecvNotiEmbargoWordErr(const std::shared_ptr<PktInfoStr>& word);
  void RecvNotiCloseServTime(uint32_t leftTime_Sec);
  void RecvNotiSvrReloadTableInfo(const std::shared_ptr<PktInfoUserReflash>& tables);

 private:
  void EndRefused();
};
