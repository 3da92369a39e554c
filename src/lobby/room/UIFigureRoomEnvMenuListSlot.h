#pragma once
// UIFigureRoomEnvMenuListSlot: a theme that the room can have, or an effect that can be switched on in it.

#include "lobby/room/RoomRow.h"
#include "state/records/rooms.h"

class UIFigureRoomPanel;

class UIFigureRoomEnvMenuListSlot : public RoomRow {
  CLASS(UIFigureRoomEnvMenuListSlot, RoomRow)

  Ref<Button> btnOff;  // of an effect that is on
  FIELDS(btnOff)

  void UpdateThemeSlot(const GameTable::RoomTheme::Param& theme);
  void UpdateEffectSlot(const Shared<RoomThemeFuncData>& effect);

  void OnBtnClick();
  void OnBtnBuy();
  void OnBtnOff();
  OPERATIONS(OnBtnClick, OnBtnBuy, OnBtnOff)

 private:
  UIFigureRoomPanel* Panel() const;

  int32_t theme_ = 0;                 // 0 for an effect
  Shared<RoomThemeFuncData> effect_;  // of the open room; none for a theme
};
