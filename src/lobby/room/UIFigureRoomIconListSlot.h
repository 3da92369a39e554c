#pragma once
// UIFigureRoomIconListSlot: a figure that the player knows, to be placed in the room, taken out, or bought.
// UIFigureRoomSetIconListSlot: one that stands there; a tap leads to its pose.

#include "core/widgets/FSlot.h"
#include "engine/ui/button.h"
#include "engine/ui/sprite.h"
#include "lobby/room/figure/FigureRoomScene.h"

class UIFigureRoomIconListSlot : public FSlot {
  CLASS(UIFigureRoomIconListSlot, FSlot)

  Ref<Sprite> sprDisable;  // it isn't owned
  Ref<Picture> texIcon;
  Ref<Sprite> sprSet;  // it stands in the room
  Ref<Button> btnBuy, btnSub;
  FIELDS(sprDisable, texIcon, sprSet, btnBuy, btnSub)

  void UpdateSlot(const GameTable::RoomFigure::Param& figure, bool isPlaced);

  void OnBtnClick();
  void OnBtnSub();
  void OnBtnBuy();
  OPERATIONS(OnBtnClick, OnBtnSub, OnBtnBuy)

 private:
  void Place(bool placement);

  int32_t figure_ = 0;
  bool isOwned_ = false;
};

class UIFigureRoomSetIconListSlot : public FSlot {
  CLASS(UIFigureRoomSetIconListSlot, FSlot)

  Ref<Picture> texIcon;
  FIELDS(texIcon)

  void UpdateSlot(const FigureRoomScene::FigureInfo& figure);
  void OnBtnClick();
  OPERATIONS(OnBtnClick)

 private:
  std::weak_ptr<FigureRoomScene::sFigureInfo> figure_;
};
