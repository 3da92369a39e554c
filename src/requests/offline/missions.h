#pragma once
// IMissionsOffline: what the device answers about bonuses, missions, passes and events.

#include "requests/offline/OfflineFamily.h"

class IMissionsOffline : public OfflineFamily {
 public:
  virtual void Proc_ReqReflashLoginBonus(const Done&) {}
  virtual void Proc_ReqRewardTakeAchieve(const Ids& /*groups*/, const Done&) {}
  virtual void Proc_ReqRewardWeekMission(const Ids& /*indexlist*/, const Done&) {}
  virtual void Proc_ReqRewardPassMission(const Ids& /*missions*/, const Done&) {}
  virtual void Proc_ReqRewardPass(int32_t /*passid*/, int32_t /*normalEnd: 0 for nothing there*/,
                                  int32_t /*specialEnd*/, const Done&) {}
  virtual void Proc_ReqEventRewardReset(int32_t /*eventID*/, const Done&) {}
  virtual void Proc_ReqEventRewardTake(int32_t /*eventID*/, int32_t /*cnt*/, int32_t /*eventresetstep*/,
                                       int32_t /*idx*/, const Done&) {}
  virtual void Proc_ReqRewardGllaMission(int32_t /*group*/, const Done&) {}
};
