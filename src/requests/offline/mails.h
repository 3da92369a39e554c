#pragma once
// IMailsOffline: what the device answers about mails.

#include "requests/offline/OfflineFamily.h"

class IMailsOffline : public OfflineFamily {
 public:
  virtual void Proc_ReqMailList(int64_t /*reciveStartIDX*/, int32_t /*viewCount*/, const Done&) {}
  virtual void Proc_ReqMailTakeProductList(const Uids&, const Done&) {}
};
