#pragma once
// IStagesOffline: what the device answers about stages and their rankings.

#include "requests/offline/OfflineFamily.h"

class IStagesOffline : public OfflineFamily {
 public:
  // For how many runs it counts, the account says: SelectMultipleIndex, MultibleGCFlag.
  virtual void Proc_ReqStageStart(int32_t /*stageid*/, int64_t /*charuid*/, bool /*isFastQuest*/,
                                  const Done&) {}
  virtual void Proc_ReqStageEnd(int32_t /*stageid*/, int64_t /*charuid*/, int32_t /*clearTime*/,
                                int32_t /*goldCnt*/, int32_t /*box1*/, bool /*mission1*/, bool /*mission2*/,
                                bool /*mission3*/, const Done&) {}
  virtual void Proc_ReqStageEndFail(int32_t /*clearTime*/, const Done&) {}
  virtual void Proc_ReqTimeAtkRankingList(const Done&) {}
  virtual void Proc_ReqTimeAtkRankerDetail(const Done&) {}
};
