#pragma once
// Requests on the store and gachas.

#include "requests/Request.h"

// While the tutorial runs, whatever is bought is the tutorial's gacha.
Request Send_ReqStorePurchase(int32_t storeid, bool bfree, int32_t count, const OnReceiveCallBack& callback);
Request Send_ReqUserRotationGachaOpen(const std::vector<uint32_t>& tableIDs,
                                      const OnReceiveCallBack& callback);
