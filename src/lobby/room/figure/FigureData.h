#pragma once
// FigureData: what a room knows of one of its figures. Copies share nothing.

#include "lobby/room/figure/figure_pose.h"
#include "state/records/rooms.h"

struct FigureActionData {
  int32_t tableId = 0;  // of RoomAction; 0: none
  const GameTable::RoomAction::Param* tableData = nullptr;
};

struct FigureData {
  int32_t tableId = 0;  // of RoomFigure
  const GameTable::RoomFigure::Param* tableData = nullptr;
  bool placement = false;  // it stands in the room
  sSaveData saveData;      // as it was when it was last saved
  FigureActionData actionData;
  int32_t CostumeStateFlag = 0;  // bits of eCostumeStateFlag
  int32_t CostumeColor = 0;

  explicit FigureData(int32_t tableId);
  explicit FigureData(const RoomThemeFigureSlotData& slot);  // that stands there

  void ChangeFigureActionData(int32_t tableId);
  eContentsPosKind Kind() const;  // COSTUME, MONSTER or WEAPON
};
