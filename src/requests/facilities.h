#pragma once
// Requests on facilities and dispatches.
//
// A facility is idle or works on what its job chose. A job ends when its time is up, when the player pays for
// that, or when it is cancelled; how it went stands in FacilityResultData.

#include "requests/Request.h"

// --- Jobs of facilities
// selete: a character, a weapon or a recipe; uids: the characters that work in an operation room.
Request Send_ReqFacilityOperation(int32_t tableid, int64_t selete, int32_t itemcnt,
                                  const Requests::Uids& uids, const OnReceiveCallBack& callback);
// uids: the cards or weapons that are given away, 0 for a free place.
Request Send_ReqFacilityOperation_Trade(int32_t tableid, int64_t selete, int32_t itemcnt,
                                        const std::vector<uint64_t>& uids, eContentsPosKind kind,
                                        int32_t addOnTableId, const OnReceiveCallBack& callback);
// Chooses a weapon or a recipe. With the network on this starts the job; offline the job comes next.
Request Send_FacilityItemEquip(int32_t tableid, int64_t itemid, int32_t itemcnt,
                               const OnReceiveCallBack& callback);
// consumeType: what ends the job early, by PktInfoFacilityOperConfirmReq::TYPE.
Request Send_ReqFacilityComplete(int32_t tableid, int32_t speedItemTid, uint8_t consumeType,
                                 const OnReceiveCallBack& callback);
Request Send_ReqFacilityCancel(int32_t tableid, const OnReceiveCallBack& callback);
Request Send_ReqFacilityUpgrade(int32_t tableid, const OnReceiveCallBack& callback);

// --- Missions that cards are sent on; over a living connection, or answered by the device
Request Send_ReqDispatchOpen(uint32_t tableid, const OnReceiveCallBack& callback);
Request Send_ReqDispatchChange(uint32_t tableid, const OnReceiveCallBack& callback);
Request Send_ReqDispatchOper(uint32_t dispatchTID, const Requests::Uids& CUIDs,
                             const OnReceiveCallBack& callback);
Request Send_ReqDispatchOperConfirm(uint32_t dispatchTID, const OnReceiveCallBack& callback);
