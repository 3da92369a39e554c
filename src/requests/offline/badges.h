#pragma once
// IBadgesOffline: what the device answers about badges.

#include "core/enums/items.h"
#include "requests/offline/OfflineFamily.h"

class IBadgesOffline : public OfflineFamily {
 public:
  virtual void Proc_ReqApplyPosBadge(int64_t /*badgeUID*/, int32_t /*slotNum*/, eContentsPosKind /*team*/,
                                     const Done&) {}
  virtual void Proc_ReqApplyOutPosBadge(int64_t /*badgeUID*/, const Done&) {}
  virtual void Proc_ReqSellBadge(const Uids&, const Done&) {}
  virtual void Proc_ReqSetLockBadge(const Uids&, const Flags&, const Done&) {}
  virtual void Proc_ReqUpgradeBadge(int64_t /*badgeUID*/, const Done&) {}
  virtual void Proc_ReqResetUpgradeBadge(int64_t /*badgeUID*/, const Done&) {}
};
