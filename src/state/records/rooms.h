#pragma once
// Rooms that the player furnishes, and the figures that stand in them.
//
// The account's rooms are never edited in place: whoever edits works on a DeepCopy. Copies share the blocks
// of bytes, and rows of copied functions have to be looked up again.

#include <cstdint>

#include "assets/tables/game_table.h"
#include "net/records/figure_room.h"
#include "net/records/user.h"
#include "state/Persist.h"

// Something in a room that can be switched on and off.
class RoomThemeFuncData : public Persistent<RoomThemeFuncData> {
 public:
  RoomThemeFuncData() = default;
  explicit RoomThemeFuncData(int32_t tableid);

  Shared<RoomThemeFuncData> DeepCopy() const;
  void SetPktData(bool on) { On = on; }
  void Persist(Saved& saved, int32_t room, int32_t n);  // positions of the room and in the room

  int32_t TableID = 0;
  bool On = false;
  const GameTable::RoomFunc::Param* TableData = nullptr;
};

class RoomThemeSlotData : public Persistent<RoomThemeSlotData> {
 public:
  RoomThemeSlotData() = default;
  RoomThemeSlotData(int32_t slot, int32_t tableid);

  void Init() { SlotNum = TableID = -1; }  // no room; the rest stays
  Shared<RoomThemeSlotData> DeepCopy() const;
  void SetPktData(const PktInfoRoomThemeSlot::Piece& piece);
  void Persist(Saved& saved, int32_t n);

  int32_t SlotNum = 0;
  int32_t TableID = 0;
  SharedList<RoomThemeFuncData> RoomThemeFuncList;  // in the order of the table
  const GameTable::RoomTheme::Param* TableData = nullptr;
  Block ArrLightInfo;  // null until one came
};

class RoomThemeFigureSlotData : public Persistent<RoomThemeFigureSlotData> {
 public:
  RoomThemeFigureSlotData() = default;
  explicit RoomThemeFigureSlotData(int32_t tableid);

  Shared<RoomThemeFigureSlotData> DeepCopy() const;
  void SetPktData(const PktInfoRoomFigureSlot::Piece& piece);
  void Persist(Saved& saved, int32_t n);

  int32_t SlotNum = 0;
  int32_t RoomThemeSlotNum = 0;  // of the room it stands in
  int32_t TableID = 0;
  int32_t Action1 = 0;
  Block detailarry;  // its pose
  const GameTable::RoomFigure::Param* TableData = nullptr;
  int32_t CostumeStateFlag = 0;  // bits of eCostumeStateFlag
  int32_t CostumeColor = 0;
};

// Themes of the lobby that an account owns, one bit each.
struct LobbyThemeData {
  LobbyThemeData() = default;
  explicit LobbyThemeData(const PktInfoLobbyTheme& themes)
      : SysFlag(themes.sysFlag_), Flag0(themes.flags_[0]), Flag1(themes.flags_[1]) {}

  uint64_t SysFlag = 0;
  uint64_t Flag0 = 0;
  uint64_t Flag1 = 0;
};
