#pragma once
// UIFigureRoomJointLockListSlot: a bone of the posed figure, as a row of a list in which one is selected.

#include "core/widgets/FSlot.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "lobby/room/figure/EditableBone.h"

class UIFigureRoomEditModePanel;

class UIFigureRoomJointLockListSlot : public FSlot {
  CLASS(UIFigureRoomJointLockListSlot, FSlot)

  Ref<Label> lbName;
  Ref<Sprite> sprSel;
  Ref<Button> btnSub;
  FIELDS(lbName, sprSel, btnSub)

  int32_t index = 0;
  Ref<EditableBone> boneData;

  void UpdateSlot(int32_t row, EditableBone* bone, const UIFigureRoomEditModePanel& panel);
  void OnBtnClick() { Select(true); }
  OPERATIONS(OnBtnClick)

 private:
  void Select(bool isSelected);
};
