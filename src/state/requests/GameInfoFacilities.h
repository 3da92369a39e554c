#pragma once
// Requests on facilities and dispatches.
//
// A facility is idle or works on what its job chose. A job ends when its time is up, when the player pays for
// that, or when it is cancelled; how it went stands in FacilityResultData.

#include "state/requests/GameInfoRooms.h"

class GameInfoFacilities : public GameInfoRooms {
 public:
  // --- Jobs of facilities
  // selete: a character, a weapon or a recipe; uids: the characters that work in an operation room.
  Request Send_ReqFacilityOperation(int32_t tableid, int64_t selete, int32_t itemcnt, const Uids& uids,
                                    const OnReceiveCallBack& callback);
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
  Request Send_ReqDispatchOper(uint32_t dispatchTID, const Uids& CUIDs, const OnReceiveCallBack& callback);
  Request Send_ReqDispatchOperConfirm(uint32_t dispatchTID, const OnReceiveCallBack& callback);

  // --- Answers
  void RecvAckFacilityOperation(const std::shared_ptr<PktInfoFacilityOperationAck>& job);
  void RecvAckFacilityOperationConfirm(const std::shared_ptr<PktInfoFacilityOperConfirmAck>& end);
  void RecvAckFacilityUpgrade(const std::shared_ptr<PktInfoFacilityUpgrade>& upgrade);
  void RecvAckDispatchOpen(const std::shared_ptr<PktInfoDispatchOpen>& opened);
  void RecvAckDispatchChange(const std::shared_ptr<PktInfoDispatchChange>& changed);
  void RecvAckDispatchOperation(const std::shared_ptr<PktInfoDispatchOperAck>& sent);
  void RecvAckDispatchOperationConfirm(const std::shared_ptr<PktInfoDispatchOperConfirmAck>& returned);

 private:
  static std::string EffectOf(const FacilityData& facility);
  void SetOperationRoom(const PktInfoUIDList& characters, int32_t facilityTID);
  void NoteJobResult(const FacilityData& facility, const PktInfoFacilityOperConfirmAck& end);
  void NoteTargetResult(const FacilityData& facility, const PktInfoFacilityOperConfirmAck& end);
};
