/*
 * Tells who is away and who is free from the OperationRoomTID of the account's characters, and
 * finds what a room's operation brings.
 */
#include "rules/operations.h"

#include <algorithm>

#include "state/GameInfo.h"

namespace GameSupport {

static const SharedList<CharData>& characters() { return account().CharList; }

const Operation* GetOperation(const FacilityData& room) { return GetOperation(room, 1); }

const Operation* GetOperation(const FacilityData& room, int32_t participants) {
  return room.TableData ? economy::FindOperation(Rows(), room.TableData->EffectValue, participants) : nullptr;
}

int32_t GetParticipantCount(const FacilityData& room) {
  // The link is kept on the character, so the party is counted anew at each call.
  return static_cast<int32_t>(std::ranges::count(characters(), room.TableID, &CharData::OperationRoomTID));
}

SharedList<CharData> GetFreeParticipants() {
  SharedList<CharData> free;
  // Below 1 means in no room, the exact opposite of the test in GetFreeParticipantMaxCount.
  std::ranges::copy_if(characters(), std::back_inserter(free),
                       [](const auto& character) { return character->OperationRoomTID < 1; });
  return free;
}

int32_t GetFreeParticipantMaxCount() {
  // This counts characters, not rooms: two rooms with three each make 6.
  const auto away = std::ranges::count_if(
      characters(), [](const auto& character) { return character->OperationRoomTID > 0; });
  return economy::PlacesOnTheWay(static_cast<int32_t>(away));
}

}  // namespace GameSupport
