#pragma once
// Operations: heroes go out together for a time and bring things home, the more the more of them go. Only so
// many may be on the way at once, over all operations rooms.

#include <cstdint>

#include "economy/operations.h"
#include "state/records/characters.h"
#include "state/records/places.h"

namespace GameSupport {

using economy::Operation;

const Operation* GetOperation(const FacilityData& room);  // what it is about; null without one
const Operation* GetOperation(const FacilityData& room, int32_t participants);  // what so many bring

int32_t GetParticipantCount(const FacilityData& room);
SharedList<CharData> GetFreeParticipants();
int32_t GetFreeParticipantMaxCount();  // of them may go now; 0 or less for nobody

}  // namespace GameSupport
