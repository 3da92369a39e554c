#pragma once
// IItemsOffline: what the device answers about items.

#include "requests/offline/OfflineFamily.h"

class IItemsOffline : public OfflineFamily {
 public:
  virtual void Proc_ReqAddItemSlot(const Done&) {}
  virtual void Proc_ReqSellItemList(int64_t /*uid*/, int32_t /*count*/, const Done&) {}
  virtual void Proc_ReqUseItem(int64_t /*uid*/, int32_t /*count*/, int64_t /*value*/, const Done&) {}
};
