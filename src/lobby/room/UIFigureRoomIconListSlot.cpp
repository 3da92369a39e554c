/*
 * Shows figures in two kinds of row, those that can be placed and those that already stand in the
 * room, and hands taps to the UIFigureRoomPanel found through ParentGO. Rows without a panel
 * ignore their taps. The first kind keeps a table ID, the second a weak reference to the figure
 * itself.
 */
#include "lobby/room/UIFigureRoomIconListSlot.h"

#include "lobby/icons.h"
#include "lobby/room/UIFigureRoomPanel.h"
#include "lobby/room/room_ways.h"
#include "state/GameInfo.h"

REGISTER_CLASS(UIFigureRoomIconListSlot)
REGISTER_CLASS(UIFigureRoomSetIconListSlot)

static UIFigureRoomPanel* panelOf(const FSlot& slot) {
  return slot.ParentGO ? slot.ParentGO->get<UIFigureRoomPanel>() : nullptr;
}

static Texture* iconOf(const GameTable::RoomFigure::Param& figure) {
  // The folder of the icon depends on the kind of content; an unknown kind gets no picture.
  switch (static_cast<eContentsPosKind>(figure.ContentsType)) {
    case eContentsPosKind::COSTUME: return GameSupport::LoadIcon("Char/MainSlot/" + figure.Icon);
    case eContentsPosKind::MONSTER: return GameSupport::LoadIcon("Monster/" + figure.Icon);
    case eContentsPosKind::WEAPON: return GameSupport::LoadIcon("Item/" + figure.Icon);
    default: return nullptr;
  }
}

// --- One that can be placed

void UIFigureRoomIconListSlot::UpdateSlot(const GameTable::RoomFigure::Param& figure, bool isPlaced) {
  figure_ = figure.ID;
  // Remembered for Place, which ignores taps on a figure that isn't owned.
  isOwned_ = account().HasFigure(figure.ID);
  if (texIcon) texIcon->setTexture(iconOf(figure));
  setActive(sprDisable, !isOwned_);
  setActive(btnBuy, !isOwned_);
  setActive(sprSet, isOwned_ && isPlaced);
  setActive(btnSub, isOwned_ && isPlaced);
}

void UIFigureRoomIconListSlot::Place(bool placement) {
  UIFigureRoomPanel* panel = panelOf(*this);
  if (panel && isOwned_) panel->Place(figure_, placement);
}
void UIFigureRoomIconListSlot::OnBtnClick() { Place(true); }
void UIFigureRoomIconListSlot::OnBtnSub() { Place(false); }

void UIFigureRoomIconListSlot::OnBtnBuy() {
  if (UIFigureRoomPanel* panel = panelOf(*this))
    RoomWays::ShowOffer(*panel, RoomWays::OfferOf(eREWARDTYPE::ROOMFIGURE, figure_));
}

// --- One that stands there

void UIFigureRoomSetIconListSlot::UpdateSlot(const FigureRoomScene::FigureInfo& figure) {
  // Held weakly, so the row doesn't keep a figure alive that has left the room.
  figure_ = figure;
  const auto* row = figure->data.tableData;
  if (texIcon) texIcon->setTexture(row ? iconOf(*row) : nullptr);
}
void UIFigureRoomSetIconListSlot::OnBtnClick() {
  // If the figure is gone, lock() gives null, which the panel ignores.
  if (UIFigureRoomPanel* panel = panelOf(*this)) panel->SelectFigureMoveToEditMode(figure_.lock());
}
