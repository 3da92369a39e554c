#pragma once
// IStoreOffline: what the device answers about the store.

#include "requests/offline/OfflineFamily.h"

class IStoreOffline : public OfflineFamily {
 public:
  virtual void Proc_ReqUserRotationGachaOpen(const Ids& /*rotations*/, const Done&) {}
  virtual void Proc_Purchase(int32_t /*storeid*/, bool /*bfree*/, int32_t /*count*/, const Done&) {}
};
