#include "rules/operations.h"

#include <algorithm>

#include "core/CurrentGameConfig.h"
#include "state/GameInfo.h"

namespace GameSupport {

static const SharedList<CharData>& characters() { return GameInfo::Instance()->CharList; }

static bool isOf(const FacilityData& room, const Operation& row) {
  return room.TableData && row.GroupID == room.TableData->EffectValue;
}

const Operation* GetOperation(const FacilityData& room) {
  return Rows().FindFacilityOperationRoom([&room](const Operation& row) { return isOf(room, row); });
}

const Operation* GetOperation(const FacilityData& room, int32_t participants) {
  return Rows().FindFacilityOperationRoom([&room, participants](const Operation& row) {
    return isOf(room, row) && row.ParticipantCount == participants;
  });
}

int32_t GetParticipantCount(const FacilityData& room) {
  return static_cast<int32_t>(std::ranges::count(characters(), room.TableID, &CharData::OperationRoomTID));
}

SharedList<CharData> GetFreeParticipants() {
  SharedList<CharData> free;
  std::ranges::copy_if(characters(), std::back_inserter(free),
                       [](const auto& character) { return character->OperationRoomTID < 1; });
  return free;
}

int32_t GetFreeParticipantMaxCount() {
  const auto away = std::ranges::count_if(
      characters(), [](const auto& character) { return character->OperationRoomTID > 0; });
  return CurrentGameConfig().ParticipantMaxCount - static_cast<int32_t>(away);
}

}  // namespace GameSupport
