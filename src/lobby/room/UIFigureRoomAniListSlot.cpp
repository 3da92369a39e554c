/*
 * Fills a row with one action and sends its taps to the edit panel, which it reaches through
 * ParentGO; UpdateSlot needs ParentGO set beforehand, or no row is marked as current.
 */
#include "lobby/room/UIFigureRoomAniListSlot.h"

#include "lobby/room/UIFigureRoomEditModePanel.h"
#include "lobby/room/room_ways.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIFigureRoomAniListSlot)

UIFigureRoomEditModePanel* UIFigureRoomAniListSlot::Panel() const {
  return ParentGO ? ParentGO->get<UIFigureRoomEditModePanel>() : nullptr;
}

void UIFigureRoomAniListSlot::UpdateSlot(const GameTable::RoomAction::Param& action) {
  // Only the address is kept, so the table row must outlive this slot's use of it.
  param_ = &action;
  const bool isCurrent = Panel() && Panel()->CurrentAction() == action.ID;
  Show(action.Name, account().IsRoomAction(action.ID), isCurrent, true);
  setActive(btnSub, isCurrent);
}

void UIFigureRoomAniListSlot::OnBtnClick() {
  if (IsOwned() && Panel()) Panel()->ChangeAction(param_->ID);
}
void UIFigureRoomAniListSlot::OnBtnSub() {
  if (Panel()) Panel()->ChangeAction(0);
}
void UIFigureRoomAniListSlot::OnBtnBuy() {
  if (param_ && Panel()) RoomWays::ShowOffer(*Panel(), Rows().FindStoreRoom(param_->StoreRoomID));
}
