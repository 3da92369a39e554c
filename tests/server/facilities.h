#pragma once
// What begins and ends in a facility, for the test servers. LobbyFacilities.cpp has a row for each kind of
// them.

#include "server/accounts.h"

struct FacilityWork {
  ServerWorld& world;
  Account& account;
  const GameTable::Facility::Param& row;
  PktInfoFacility::Piece& place;
};

// Whether it can be done: then what it takes is gone, and the answer holds it with all that comes at once.
using BeginFacilityWork = bool(const FacilityWork& work, const PktInfoFacilityOperationReq& wanted,
                               PktInfoFacilityOperationAck& begun);
// What has come of it.
using EndFacilityWork = void(const FacilityWork& work, PktInfoFacilityOperConfirmAck& ended);

BeginFacilityWork BeginCombining, BeginOperation, BeginTrade;
EndFacilityWork EndCombining, EndOperation;
EndFacilityWork StopCombining;  // before its end

bool IsAtWork(const Account& account, const PktInfoCard::Piece& card);  // helps there now, or is on an errand
PktInfoTime EndOfWork(const Account& account, uint32_t facility,
                      int32_t minutes);                                // sooner with a card that helps
PktInfoUIDList FreeParticipants(Account& account, uint32_t facility);  // of an operation, if there is one
