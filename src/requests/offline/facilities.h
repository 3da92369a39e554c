#pragma once
// IFacilitiesOffline: what the device answers about facilities and the missions that cards are sent on.

#include "core/enums/items.h"
#include "requests/offline/OfflineFamily.h"

class IFacilitiesOffline : public OfflineFamily {
 public:
  virtual void Proc_ReqFacilityOperation(int32_t /*tableid*/, int64_t /*selete*/, int32_t /*itemcnt*/,
                                         const Uids& /*heroes: who go out together*/, const Done&) {}
  virtual void Proc_ReqFacilityTrade(int32_t /*tableid*/, int64_t /*formula*/, const Uids& /*things*/,
                                     eContentsPosKind /*their kind*/, int32_t /*addOn*/, const Done&) {}
  // consumeType: what `speedItemTid`, if it isn't 0, ends the job by: items (eREWARDTYPE) or their price.
  virtual void Proc_ReqFacilityComplete(int32_t /*tableid*/, int32_t /*speedItemTid*/,
                                        uint8_t /*consumeType*/, const Done&) {}
  virtual void Proc_ReqFacilityCancel(int32_t /*tableid*/, const Done&) {}
  virtual void Proc_ReqFacilityUpgrade(int32_t /*tableid*/, const Done&) {}
  virtual void Proc_FacilityItemEquip(int32_t /*tableid*/, int64_t /*itemid*/, int32_t /*itemcnt*/,
                                      const Done&) {}
  virtual void Proc_FacilityItemRemove(int32_t /*tableid*/, const Done&) {}
  virtual void Proc_ReqDispatchOpen(int32_t /*tableid*/, const Done&) {}
  virtual void Proc_ReqDispatchChange(int32_t /*tableid*/, const Done&) {}
  virtual void Proc_ReqDispatchOper(int32_t /*tableid*/, const Uids& /*carduids: by position*/, const Done&) {
  }
  virtual void Proc_ReqDispatchOperConfirm(int32_t /*tableid*/, const Done&) {}
};
