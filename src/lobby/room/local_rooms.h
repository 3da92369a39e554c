#pragma once
// Furnished rooms that the player keeps on this device, apart from the one that the server knows. Each has a
// slot of its account: its theme, and who stands there in which pose. Clothes, effects and lights aren't
// kept.

#include <cstdint>
#include <optional>

#include "state/records/rooms.h"

namespace LocalRooms {

struct Room {
  int32_t theme = 0;
  SharedList<RoomThemeFigureSlotData> figures;
};

bool Has(int32_t slot);
bool Save(int32_t slot, const Room& room);  // all of it or nothing; false when the disk is full
std::optional<Room> Load(int32_t slot);     // none for an empty slot, a damaged one, or a theme that is gone
void Erase(int32_t slot);

}  // namespace LocalRooms
