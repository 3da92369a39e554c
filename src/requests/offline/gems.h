#pragma once
// IGemsOffline: what the device answers about gems.

#include "requests/offline/OfflineFamily.h"

class IGemsOffline : public OfflineFamily {
 public:
  virtual void Proc_ReqSellGemList(const Uids&, const Done&) {}
  virtual void Proc_ReqSetLockGemList(const Uids&, const Flags&, const Done&) {}
  virtual void Proc_ReqLvUpGem(int64_t /*gemuid*/, const Uids& /*matlist*/, const Done&) {}
  virtual void Proc_ReqWakeGem(int64_t /*gemuid*/, const Done&) {}
  virtual void Proc_ReqResetOptGem(int64_t /*gemuid*/, int32_t /*slot*/, const Done&) {}
  virtual void Proc_ReqResetOptSelectGem(int64_t /*gemuid*/, bool /*bnew*/, const Done&) {}
};
