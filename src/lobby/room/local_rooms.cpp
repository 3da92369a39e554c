/*
 * Keeps furnished rooms in the settings under three keys for a slot: its number, the theme, and
 * the list of figures as text. Save writes them as one batch, and Load puts them together again.
 * The key with the number marks a room as present, so Has and Load go by it.
 */
#include "lobby/room/local_rooms.h"

#include "core/util/TransSerialize.h"
#include "engine/store/settings_file.h"
#include "state/GameInfo.h"

namespace LocalRooms {

namespace {

// Somebody who stands there. The names are those of the first saves.
struct LocalSaveInfo {
  static constexpr std::string_view kStoredName = "UIFigureRoomSaveLoadPanel+LocalSaveInfo";
  int32_t figureTableId = 0;
  int32_t action1 = 0;
  int32_t action2 = 0;  // never used
  std::vector<uint8_t> detailArray;
  FIELDS(figureTableId, action1, action2, detailArray)
};

struct Keys {
  explicit Keys(int32_t slot) : ending(fillIn("{0}{1:D2}", account().UserData->UUID, slot)) {}
  // Must stay the first member, since the others are built from it. UUID 7 and slot 3 give 703,
  // because the slot is padded to two digits.
  std::string ending;
  std::string slot = "RoomThemeSlotData_SlotNum_Local_" + ending;
  std::string theme = "RoomThemeSlotData_TableID_Local_" + ending;
  std::string figures = "RoomThemeSlotData_Local" + ending;
};

}  // namespace

bool Has(int32_t slot) { return settings::has(Keys(slot).slot); }

bool Save(int32_t slot, const Room& room) {
  std::vector<LocalSaveInfo> figures;
  for (const auto& figure : room.figures)
    figures.push_back({figure->TableID, figure->Action1, 0,
                       figure->detailarry ? *figure->detailarry : std::vector<uint8_t>()});
  const Keys keys(slot);
  // The three keys are stored together, and the answer is whether that worked.
  const settings::Batch batch;
  settings::setInt(keys.slot, slot);
  settings::setInt(keys.theme, room.theme);
  settings::setText(keys.figures, TransSerialize::ObjectToStringSerialize(figures));
  return settings::storeBatch();
}

std::optional<Room> Load(int32_t slot) {
  const Keys keys(slot);
  Room room{settings::getInt(keys.theme), {}};
  const auto figures = TransSerialize::Deserialize<LocalSaveInfo>(settings::getText(keys.figures));
  if (!Has(slot) || !figures || !Rows().FindRoomTheme(room.theme)) return std::nullopt;
  for (const LocalSaveInfo& saved : *figures) {
    const auto& figure =
        room.figures.emplace_back(std::make_shared<RoomThemeFigureSlotData>(saved.figureTableId));
    figure->Action1 = saved.action1;
    // Numbered anew by the place in the list, from 0: the third figure gets 2.
    figure->SlotNum = static_cast<int32_t>(room.figures.size()) - 1;
    figure->detailarry = std::make_shared<std::vector<uint8_t>>(saved.detailArray);
  }
  return room;
}

void Erase(int32_t slot) {
  const Keys keys(slot);
  const settings::Batch batch;
  for (const std::string& key : {keys.slot, keys.theme, keys.figures}) settings::erase(key);
}

}  // namespace LocalRooms
