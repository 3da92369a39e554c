#pragma once
// Requests on gems.

#include "requests/Request.h"

Request Send_ReqSellGemList(const Requests::Uids& uidlist, const OnReceiveCallBack& callback);
Request Send_ReqSetLockGemList(const Requests::Uids& gemuidlist, const Requests::Flags& locklist,
                               const OnReceiveCallBack& callback);
Request Send_ReqLvUpGem(int64_t gemuid, const Requests::Uids& matlist, const OnReceiveCallBack& callback);
Request Send_ReqWakeGem(int64_t gemuid, const OnReceiveCallBack& callback);

// --- A new option for a slot: drawn first, then taken or left
Request Send_ReqResetOptGem(int64_t gemuid, int32_t slot, const OnReceiveCallBack& callback);
Request Send_ReqResetOptSelectGem(int64_t gemuid, bool bnew, const OnReceiveCallBack& callback);
