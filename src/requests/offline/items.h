#pragma once
// IItemsOffline: what the device answers about items.

#include "core/enums/items.h"
#include "requests/offline/OfflineFamily.h"

class IItemsOffline : public OfflineFamily {
 public:
  virtual void Proc_ReqAddItemSlot(const Done&) {}
  virtual void Proc_ReqSellItemList(int64_t /*uid*/, int32_t /*count*/, const Done&) {}
  virtual void Proc_ReqDecomposition(eContentsPosKind, const Uids&, const Done&) {}
  virtual void Proc_ReqItemExchangeCash(int32_t /*itemTableID*/, int32_t /*count*/, const Done&) {}
  virtual void Proc_ReqUseItem(int64_t /*uid*/, int32_t /*count*/, int64_t /*value*/, const Done&) {}
};
