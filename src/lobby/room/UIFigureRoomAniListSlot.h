#pragma once
// UIFigureRoomAniListSlot: a face or a motion that the posed figure can have.

#include "assets/tables/game_table.h"
#include "lobby/room/RoomRow.h"

class UIFigureRoomEditModePanel;

class UIFigureRoomAniListSlot : public RoomRow {
  CLASS(UIFigureRoomAniListSlot, RoomRow)

  Ref<Button> btnSub;  // back to rest
  FIELDS(btnSub)

  void UpdateSlot(const GameTable::RoomAction::Param& action);

  void OnBtnClick();
  void OnBtnSub();
  void OnBtnBuy();
  OPERATIONS(OnBtnClick, OnBtnSub, OnBtnBuy)

 private:
  UIFigureRoomEditModePanel* Panel() const;

  const GameTable::RoomAction::Param* param_ = nullptr;
};
