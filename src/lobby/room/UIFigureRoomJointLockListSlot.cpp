/*
 * Keeps a row's number and bone, and lights its selection marks when the panel's
 * SelectedJoinHoldSlot has the same number; without such a slot the row stays unmarked.
 */
#include "lobby/room/UIFigureRoomJointLockListSlot.h"

#include "lobby/room/UIFigureRoomEditModePanel.h"

REGISTER_CLASS(UIFigureRoomJointLockListSlot)

void UIFigureRoomJointLockListSlot::UpdateSlot(int32_t row, EditableBone* bone,
                                               const UIFigureRoomEditModePanel& panel) {
  index = row;
  boneData = bone;
  Select(panel.SelectedJoinHoldSlot && panel.SelectedJoinHoldSlot->index == row);
}

void UIFigureRoomJointLockListSlot::Select(bool isSelected) {
  setActive(sprSel, isSelected);
  setActive(btnSub, isSelected);
}
