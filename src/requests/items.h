#pragma once
// Requests on items: use, sale, exchange, decomposition, and room for more of them.

#include "requests/Request.h"

Request Send_ReqSellItemList(int64_t uid, int32_t count, const OnReceiveCallBack& callback);
// `value` is what the item asks for: the chosen reward or stage, 0 for most; 64 bits name a character.
Request Send_ReqUseItem(int64_t uid, int32_t count, int32_t value, const OnReceiveCallBack& callback);
Request Send_ReqUseItem(int64_t uid, int32_t count, int64_t value, const OnReceiveCallBack& callback);
Request Send_ReqAddItemSlot(int32_t addCount, const OnReceiveCallBack& callback);
Request Send_ReqDecomposition(eContentsPosKind kind, const Requests::Uids& uids,
                              const OnReceiveCallBack& callback);  // cards or weapons
Request Send_ReqItemExchangeCash(int32_t itemTableID, int32_t itemCnt, const OnReceiveCallBack& callback);
Request Send_ReqUnexpectedPackageDailyReward(int32_t tableId, int32_t dayNumber,
                                             const OnReceiveCallBack& callback);
